#include "engine/report/reportkeys.h"

#include "engine/report/rptdef.h"

namespace DDM {
namespace {
std::map<rpt::Type, TypeFacts> types;
std::vector<Keys> keysOf;  // by type: they are asked for with every line
}  // namespace

void DescribeType(rpt::Type type, const TypeFacts& facts) {
    types.insert_or_assign(type, facts);
    if (keysOf.size() <= type) keysOf.resize(type + 1);
    keysOf[type] = facts.keys;
}

const TypeFacts* FactsOf(rpt::Type type) {
    const auto found = types.find(type);
    return found == types.end() ? nullptr : &found->second;
}

const std::map<rpt::Type, TypeFacts>& DescribedTypes() { return types; }

bool HasProperty(rpt::Type type, ReportKeyTag key) { return type < keysOf.size() && keysOf[type].Has(key); }

bool HasProperty(const ReportDefTag* report, ReportKeyTag key) {
    return HasProperty(report->stdReportType, key);
}

}  // namespace DDM
