#include "ui/customise/internal/severaltypes.h"

#include "host/forms/rowlist.h"
#include "host/foundation/stringresources.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"

namespace {

class SeveralTypesForm : public CFormIF {
public:
    SeveralTypesForm(const PickListTag& choices, const TViewBitset& ticked) {
        const auto heading = std::ranges::find(choices.items, kPickHeading, &PickItem::id);
        if (heading != choices.items.end()) rows_.assign(heading + 1, choices.items.end());
        for (const PickItem& row : rows_) ticked_.set(std::size_t(row.id), ticked.test(std::size_t(row.id)));
    }

    std::optional<TViewBitset> Ask(HWND parent) {
        constexpr short kForm = 6200;
        short result = 0;
        FormOptions options;
        options.proc = CFormIF::Proc;
        options.refCon = static_cast<CFormIF*>(this);
        options.parent = parent;
        options.result = &result;
        FormWinCreate(GetWZWinInstance(), kForm, std::move(options));
        return result == kFormOk ? std::optional(ticked_) : std::nullopt;
    }

private:
    bool OnCreate(FormWinTag* form) override {
        constexpr int kTexts = 1000, kTitle = 190, kAdvice = 191;
        constexpr short kLabel = 6201;
        FormWinSetTitle(form, GetWZWinString(kTexts, kTitle));
        FormWinSetObjTitle(form, kLabel, GetWZWinString(kTexts, kAdvice));
        return true;
    }

    std::int64_t OnFormEvent(FormEventType event, short, std::int64_t p1, std::int64_t p2) override {
        switch (event) {
            case kListRowCount:
                return std::ssize(rows_);
            case kListRow:
                FillRow(*ParamRecord<ListRowRequest>(p1));
                return 0;
            case kListCheck:
                Tick(std::size_t(rows_[std::size_t(p1)].id), p2 != 0);
                return 1;
            case kFormValidate:
                if (ticked_.none()) WarnMsgO("Tick at least one entry.");
                return ticked_.none();
            default:
                return 0;
        }
    }

    void FillRow(ListRowRequest& request) const {
        constexpr short kTextCell = 1, kCheckCell = 3;
        const PickItem& row = rows_[std::size_t(request.row)];
        request.bucket.AppendObject(kCheckCell, std::int32_t(ticked_.test(std::size_t(row.id))));
        request.bucket.AppendObject(kTextCell, row.text);
    }

    // Rows that the mouse is dragged over become as the one where it was pressed.
    void Tick(std::size_t type, bool isPress) {
        if (isPress) ticking_ = !ticked_.test(type);
        ticked_.set(type, ticking_);
    }

    std::vector<PickItem> rows_;
    TViewBitset ticked_;
    bool ticking_ = false;
};

}  // namespace

std::optional<TViewBitset> AskForSeveralTypes(HWND parent, const PickListTag& choices,
                                              const TViewBitset& ticked) {
    return SeveralTypesForm(choices, ticked).Ask(parent);
}
