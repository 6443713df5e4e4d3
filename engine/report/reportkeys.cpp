#include "engine/report/reportkeys.h"

namespace DDM {
namespace {
std::map<rpt::Type, TypeFacts> types;
}

void DescribeType(rpt::Type type, const TypeFacts& facts) { types.insert_or_assign(type, facts); }

const TypeFacts* FactsOf(rpt::Type type) {
    const auto found = types.find(type);
    return found == types.end() ? nullptr : &found->second;
}

const std::map<rpt::Type, TypeFacts>& DescribedTypes() { return types; }

bool HasProperty(rpt::Type type, ReportKeyTag key) {
    const TypeFacts* facts = FactsOf(type);
    return facts && facts->keys.Has(key);
}

}  // namespace DDM
