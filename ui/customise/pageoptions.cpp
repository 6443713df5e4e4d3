#include "ui/customise/pageoptions.h"

#include "engine/axes/dateutils.h"
#include "engine/report/axiskinds.h"

namespace pageoptions {

std::vector<Field> FieldsOf(std::span<const Option> options, CReportProperties& settings) {
    std::vector<Field> fields;
    for (const Option& option : options) {
        for (short object : option.objects) {
            BinderPtr binder = object != 0 ? option.bind(settings) : nullptr;
            if (!binder) continue;
            fields.push_back(
                Field::Bind(object, std::move(binder), option.list ? option.list(settings) : nullptr));
        }
    }
    return fields;
}

BinderPtr BinderOf(std::span<const Option> options, short object, CReportProperties& settings) {
    for (auto option = options.rbegin(); option != options.rend(); ++option) {
        if (option->objects.front() == object) return option->bind(settings);
    }
    return nullptr;
}

bool Revert(std::span<const Option> options, CReportProperties& settings) {
    const CReportProperties* defaults = settings.GetDefaultReportProperties();
    if (!defaults) return false;
    for (const Option& option : options) {
        if (option.revert) option.revert(settings, *defaults);
    }
    return true;
}

PickListPtr DateRangesOf(short listId, const CReportProperties& settings) {
    PickListPtr ranges = RptUtilGetPickIDHandle(listId);
    SetCalendarTypeString(ranges.get(), settings.GetCalendarType());
    return ranges;
}

PickListPtr AllDateRanges(const CReportProperties& settings) {
    constexpr short kAllRanges = 1514;
    return DateRangesOf(kAllRanges, settings);
}

PickListPtr AxesOf(short listId) {
    const PrefsTag& prefs = PrefsTag::Current();
    PickListPtr axes = PickListIDLoadResource(listId);
    std::erase_if(axes->items, [&](const PickItem& item) {
        const auto type = AxisType(item.id);
        if (type == axis::kSites) return !prefs.GetMultiSite();
        if (type == axis::kRealizedGains || type == axis::kUnrealizedGains)
            return !prefs.GetUseMultiCurrency();
        return !RptAxisListFind(type);
    });
    return axes;
}

PickListPtr ColumnAxes(const CReportProperties& settings) {
    return settings.GetColumnAxisPickID() > 0 ? AxesOf(settings.GetColumnAxisPickID()) : nullptr;
}

PickListPtr TotalByAxes(StandardReportType type, ReportTypeTag kind) {
    constexpr short kWithTaxLine = 1550, kPlain = 1561, kWithTaxLineAndCategory = 1663, kWithCategory = 1664;
    const PrefsTag& prefs = PrefsTag::Current();
    const bool taxLine = prefs.GetIncomeTaxForm() != 0;
    const bool category =
        type == rpt::kCustomDetail && prefs.GetActivateCategoriesPrefVal() &&
        PrefsTag::IsItemCategorisationFeatureEnabled("DISABLE_CATEGORY_CUSTOM_TXN_DETAIL_RPT");
    PickListPtr axes = category ? AxesOf(taxLine ? kWithTaxLineAndCategory : kWithCategory)
                                : AxesOf(taxLine ? kWithTaxLine : kPlain);
    // Transactions hold realized gains alone, and balances the others.
    PickListDeleteItemID(*axes, int(kind == RT_TRANS ? axis::kUnrealizedGains : axis::kRealizedGains));
    return axes;
}

}  // namespace pageoptions
