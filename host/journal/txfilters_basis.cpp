#include "host/journal/src/reading.h"

namespace journal {
namespace {

#define WAITING_TYPES "(4, 6, 9, 12, 19, 25)"

// Documents that wait for money count when they are settled, each line with its share; without a total they
// count at once. All else counts on its own date.
class CashBasis : public TxBasisFilter {
public:
    bool Read(const Reading& reading, const LineSink& sink) const override {
        const auto mark = [&](TargType& line, const TargExtra& extra) {
            LineReader::SetCashBasis(line);
            sink(line, extra);
        };
        return ReadSelected(reading, " AND l.view NOT IN " WAITING_TYPES, mark) &&
               ReadSelected(reading,
                            " AND l.trans_id IN (SELECT trans_id FROM line WHERE line_no = 0 AND kind = 0"
                            " AND amount = 0 AND view IN " WAITING_TYPES ")",
                            mark) &&
               ReadSelectedShares(reading, "", mark);
    }
};

const CashBasis cashBasis;

}  // namespace
}  // namespace journal

const TxBasisFilter& CashBasisFilterProc = journal::cashBasis;
