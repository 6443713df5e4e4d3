// Which member of an editable filter each filter of the Filters page stands for.
#pragma once
#include "host/criteria/memfilters.h"

namespace criteria {

using FilterPtr = std::unique_ptr<CMemorizableFilter>;

struct FilterField {
    std::int32_t number;
    std::function<FilterPtr(const TCritEditTag&)> Read;  // null: the member restricts nothing
    std::function<void(TCritEditTag&, const CMemorizableFilter*)> Write;  // null: back to its first value
};
const std::vector<FilterField>& FilterFields();

struct TimeFilterField {
    std::int32_t number;
    std::function<FilterPtr(const TActCritEditTag&)> Read;
    std::function<void(TActCritEditTag&, const CMemorizableFilter*)> Write;
};
const std::vector<TimeFilterField>& TimeFilterFields();

// Transaction and line custom fields have two runs of filter numbers.
bool IsCustomField(std::int32_t filterNumber);
int CustomFieldIndex(std::int32_t filterNumber);  // -1: another filter
std::int32_t FilterOfCustomField(int index);
// One of the field's choices: "North" does not stand for "Northeast", as the beginning of a text does.
bool IsChoiceOf(int customField, const Util::TString& text);

}  // namespace criteria
