#include "engine/axes/internal/axishelp.h"
#include "host/criteria/txcrit.h"

void SelectElement(EdListCritTag& criterion, const NodeTAG& node, DrillDepth depth) {
    EdListCritSetOne(criterion, node.value.recNum);
    if (node.value.recNum != 0) criterion.flags.thisOnly = depth == kAlone;
}

void SelectNone(EdListCritTag& criterion) { EdListCritSetOne(criterion, 0); }

void SelectPeriod(DateCritTag& criterion, const RVDateRangeTag& period) {
    criterion.range = kCustomRange;
    criterion.from = period.from;
    criterion.to = period.to;
}

void NeedFields(TCritType* criteria, std::initializer_list<LineField> inList,
                std::initializer_list<LineField> inLines) {
    for (const LineField field : inList) criteria->ListNeeds.set(field);
    for (const LineField field : inLines) criteria->TargetNeeds.set(field);
}

void SetAccountHeader(NodeTreeTag* tree) {
    tree->budgetType = kBudgetByAccount;
    tree->listType = EdListTypeType::Accnts;
}
