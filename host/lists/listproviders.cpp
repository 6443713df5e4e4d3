#include "host/lists/internal/liststore.h"

namespace {

ListFeatures& Current() {
    static ListFeatures features;
    return features;
}

ElementFigures*& CurrentFigures() {
    static ElementFigures* figures = nullptr;
    return figures;
}

}  // namespace

const ListFeatures& lists::Features() { return Current(); }
ElementFigures* lists::Figures() { return CurrentFigures(); }

void SetElementFigures(ElementFigures* figures) { CurrentFigures() = figures; }

FiguresOnDay::FiguresOnDay(DateType32 day) {
    if (CurrentFigures()) outer = std::exchange(CurrentFigures()->day, day);
}
FiguresOnDay::~FiguresOnDay() {
    if (CurrentFigures()) CurrentFigures()->day = outer;
}

void SetListFeatures(const ListFeatures& features) {
    const ListFeatures before = std::exchange(Current(), features);
    if (before.accountNumbers != features.accountNumbers) {
        lists::StoreOf(EdListTypeType::Accnts)->DropIndex();
        lists::TellAboutList(EdListTypeType::Accnts, EdListAction::Redisplayed);
    }
    if (before.taxForm != features.taxForm) {
        CNotify<CNotifyTaxFormChanged>::NotifyAll(CNotifyTaxFormChanged{});
    }
}
