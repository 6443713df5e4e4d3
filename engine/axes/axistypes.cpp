// The axis types, one row each, and their registry.
#include "engine/axes/axisfuncs.h"

namespace {

// clang-format off
constexpr AxisFuncTag kAxisTypes[] = {
    {axis::kSummary,                CreateSummaryAxis,        FindTxInSummaryAxis, SetKZDateAxis,  nullptr},
    {axis::kDays,                   CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kWeeks,                  CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kTwoWeeks,               CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kFourWeeks,              CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kHalfMonths,             CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kMonths,                 CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kQuarters,               CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kYears,                  CreateDateFuncAxis,       FindTxInDateAxis,    SetKZDateAxis,  SetTCritDateAxis},
    {axis::kBalanceSheet,           CreateBalSheetAxis,       FindTxInAccntAxis,   SetKZAccntAxis, SetTCritBalSheetAxis},
    {axis::kSummaryBalanceSheet,    CreateSmryBalAxis,        FindTxInAccntAxis,   SetKZAccntAxis, SetTCritBalSheetAxis},
    {axis::kIncomeExpense,          CreateIncExpAxis,         FindTxInAccntAxis,   SetKZAccntAxis, SetTCritIncExpAxis},
    {axis::kAccounts,               CreateAccntAxis,          FindTxInAccntAxis,   SetKZAccntAxis, SetTCritAccntAxis},
    {axis::kPurchaseOrderAccounts,  CreatePOAccntAxis,        FindTxInAccntAxis,   SetKZAccntAxis, SetTCritBalSheetAxis},
    {axis::kRealizedGains,          CreateRealGALAccntAxis,   FindTxInAccntAxis,   SetKZAccntAxis, SetTCritAccntAxis},
    {axis::kUnrealizedGains,        CreateUnrealGALAccntAxis, FindTxInAccntAxis,   SetKZAccntAxis, SetTCritAccntAxis},
    {axis::kUnrealizedGainColumns,  CreateUnrealGALColAxis,   FindTxInSummaryAxis, SetKZDateAxis,  SetTCritAccntAxis},
};
// clang-format on

std::vector<AxisFuncTag> axisTypes;

}  // namespace

NodeCount RptAxisListAdd(const AxisFuncTag& type) {
    axisTypes.push_back(type);
    return NodeCount(axisTypes.size() - 1);
}

const AxisFuncTag* RptAxisListFind(AxisType axisID) {
    const auto found = std::ranges::find(axisTypes, axisID, &AxisFuncTag::axisID);
    return found == axisTypes.end() ? nullptr : &*found;
}

void RptAxisListFree() { axisTypes.clear(); }

void RegisterAxisFuncs() {
    for (const AxisFuncTag& type : kAxisTypes) RptAxisListAdd(type);
}
