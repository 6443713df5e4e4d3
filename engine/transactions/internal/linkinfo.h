// Links and lines of many transactions at once: a detail report asks for them in runs of some hundred, never
// one by one.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/journal/transtypes.h"

struct LinkedLine {
    int sequence{};
    std::uint32_t ownLine{}, transaction{}, line{};  // the latter two: on the other side
    TViewType viewType{};
    LinkTypeType type{};
    bool reverse{}, always{};
    BalType amount;
    DateType32 date;  // on which it counts
    bool isHidden{};  // the user may not see its transaction: it counts, and has no line
};

struct LineFacts {
    std::uint32_t transaction{}, next{};  // next line of the transaction, 0 at the end
    std::int32_t item{}, account{};
    BalType amount;
    bool isSource{};
    TViewType viewType{};
};

class RDLinkInfo {
public:
    // How many transactions or lines one query takes.
    static constexpr std::size_t kBatch = 512;

    // Forgets what it had. False: a query failed.
    bool FetchBatch(const std::vector<std::uint32_t>& transactions);
    // The same for prepayments: where a journal entry used one up, the links lead on to the document it paid.
    bool FetchPrepaymentBatch(const std::vector<std::uint32_t>& transactions);

    // The links alone.
    bool FetchLinks(const std::vector<std::uint32_t>& transactions);

    const std::vector<LinkedLine>& GetLinks(std::uint32_t transaction) const;  // by sequence; may be empty
    const LineFacts* GetLineInfo(std::uint32_t line) const;                    // null: not known
    std::uint32_t GetFirstDetailLine(std::uint32_t transaction) const;         // 0: none
    bool IsLinked(std::uint32_t line) const { return linkedLines_.contains(line); }

private:
    bool FetchLinesOf(const std::vector<std::uint32_t>& transactions);
    bool FetchLines(std::uint32_t keyColumn, const std::vector<std::uint32_t>& keys);
    bool FetchOtherLines();
    bool FollowCreditTransfers();

    std::unordered_map<std::uint32_t, std::vector<LinkedLine>> links_;
    std::unordered_map<std::uint32_t, LineFacts> lines_;
    std::unordered_map<std::uint32_t, std::uint32_t> sourceLines_;
    std::set<std::uint32_t> linkedLines_;
};
