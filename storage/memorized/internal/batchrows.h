// The memorized reports as rows of the form that processes several reports at once.
//
// A row knows the dates its report was memorized with, as they are today. The user may change them for one
// run; nothing of that is stored.
#pragma once
#include "host/forms/binder.h"
#include "storage/memorized/rptmem.h"

// In place of a group's record number.
inline constexpr std::uint32_t kAllReports = 0, kUngroupedReports = 2147482649;

class CProcessMemorizedReports {
public:
    class CTableRow : public CMemRpt {
    public:
        CTableRow(const CMemRpt& element, bool fullName);

        // Check box, name, date range, from, to. The row must outlive them.
        std::vector<std::unique_ptr<FOBinderVoidStar>> Binders();

        bool hasDates = false;
        bool chosen = false;
        TString name, dateRangeText;
        DateCritTag dates;

    private:
        friend class CProcessMemorizedReports;
        // False: the report can no longer be opened and gets no row.
        bool ReadRecord(bool warn);
        void NameDateRange();

        template <class T, T CTableRow::*member>
        T Get() const {
            return this->*member;
        }
        template <DateType32 DateCritTag::*end>
        DateType32 GetDate() const {
            return dates.*end;
        }
        template <DateType32 DateCritTag::*end>
        std::int32_t SetDate(const DateType32& date, CBFunctor0 caller);
    };

    // The reports of a group are all chosen. Those that can no longer be opened are named to the user.
    explicit CProcessMemorizedReports(std::uint32_t group) { Fill(group, true); }
    void SetGroup(std::uint32_t group) { Fill(group, false); }

    std::vector<std::unique_ptr<CTableRow>> rows;

private:
    void Fill(std::uint32_t group, bool warn);
};
