// Filters of mileage reports: how two are combined and compared, which trips pass, and how one is stored.
#include "host/business/mileage.h"

namespace {

using Crit = CTripCriteria;
constexpr std::int8_t kAll = 0;

struct ListMember {
    std::int16_t tag;    // in the stored form
    std::int32_t field;  // of the Filters page
    EdListCritTag Crit::*list;
};
constexpr ListMember kLists[] = {{2, 7, &Crit::customerCrit},
                                 {3, 140, &Crit::vehicleCrit},
                                 {4, 15, &Crit::billingItemCrit},
                                 {5, 11, &Crit::classCrit}};
constexpr std::int32_t kDateField = 4, kBillingField = 54;
constexpr std::int16_t kOwnTag = 1, kVersion = 1;

}  // namespace

bool CTripCriteria::operator==(const CTripCriteria& other) const {
    return dateCrit == other.dateCrit && billing == other.billing &&
           std::ranges::all_of(kLists, [&](const ListMember& member) {
               return EdListCritCompare(this->*member.list, other.*member.list);
           });
}

void CTripCriteria::CopyFromEditedCrit(const CTripCriteria& edited) {
    *this = edited;
    ExpandDateCrit(&dateCrit);
}

void CTripCriteria::AndTheCrit(const CTripCriteria& other) {
    for (const ListMember& member : kLists)
        this->*member.list = EdListCritAnd(this->*member.list, other.*member.list);
    if (billing == 0) billing = other.billing;
    if (other.dateCrit.range == kAll) return;
    DateCritTag dates = other.dateCrit;
    ExpandDateCrit(&dates);
    if (dateCrit.range != kAll) {
        ExpandDateCrit(&dateCrit);
        dates.from = std::max(dates.from, dateCrit.from);
        if (dates.to.IsZero() || (!dateCrit.to.IsZero() && dateCrit.to < dates.to)) dates.to = dateCrit.to;
    }
    dates.range = kCustomRange;
    dateCrit = dates;
}

bool CTripCriteria::IsAMatch(const CTripRecord& trip) const {
    const bool isInRange = dateCrit.range == kAll || (trip.f.end >= dateCrit.from &&
                                                      (dateCrit.to.IsZero() || trip.f.end <= dateCrit.to));
    return isInRange && (billing == 0 || billing == trip.f.billing) &&
           DoesELCritMatch(customerCrit, trip.f.customer) && DoesELCritMatch(vehicleCrit, trip.f.vehicle) &&
           DoesELCritMatch(billingItemCrit, trip.f.item) && DoesELCritMatch(classCrit, trip.f.clas);
}

bool CTripCriteria::WriteToTagBuf(UTagBufWriter& out) const {
    out.Begin(kOwnTag, kVersion);
    out.Fields() << dateCrit << billing;
    out.End();
    for (const ListMember& member : kLists) {
        const EdListCritRecordBuffer stored(this->*member.list);
        out.Begin(member.tag, kVersion);
        out.Fields().WriteBytes(
            {reinterpret_cast<const std::byte*>(stored.GetBytes()), std::size_t(stored.GetSize())});
        out.End();
    }
    return true;
}

bool CTripCriteria::ReadFromTagBuf(UTagBufReader& in) {
    CTripCriteria read;
    std::int16_t tag = 0, version = 0;
    while (in.Next(tag, version)) {
        SerializedRecordBuffer& fields = in.Fields();
        if (tag == kOwnTag) fields >> read.dateCrit >> read.billing;
        for (const ListMember& member : kLists) {
            if (member.tag != tag) continue;
            const std::vector<std::byte> bytes = fields.ReadBytes(fields.Remaining());
            if (!EdListCritRecordBuffer::MakeEdListCrit(reinterpret_cast<const std::uint8_t*>(bytes.data()),
                                                        bytes.size(), read.*member.list))
                return false;
        }
        if (!fields.Good()) return false;
        in.Leave();
    }
    if (in.Damaged()) return false;
    *this = read;
    return true;
}

void CTripCriteria::WriteToFilterBag(CMemorizableFilterBag& bag) const {
    const ComponentType own = ComponentType::Own;
    if (dateCrit.range != kAll) bag.Add(std::make_unique<CDateMemorizableFilter>(own, kDateField, dateCrit));
    if (billing != 0)
        bag.Add(std::make_unique<CCharMemorizableFilter>(own, kBillingField, std::int8_t(billing)));
    for (const ListMember& member : kLists) {
        const EdListCritTag& list = this->*member.list;
        if (EdListCritIsActive(list)) {
            bag.Add(std::make_unique<CEdListMemorizableFilter>(own, member.field, list.listType,
                                                               list.listOption, list));
        }
    }
}

void CTripCriteria::ReadFromFilterBag(const CMemorizableFilterBag& bag) {
    const auto find = [&](std::int32_t field) { return bag.GetMemFilter(ComponentType::Own, field); };
    const auto* dates = dynamic_cast<const CDateMemorizableFilter*>(find(kDateField));
    const auto* status = dynamic_cast<const CCharMemorizableFilter*>(find(kBillingField));
    dateCrit = dates ? dates->first : DateCritTag{kAll, dateCrit.calendar, {}, {}};
    billing = status ? std::uint8_t(status->first) : 0;
    for (const ListMember& member : kLists) {
        EdListCritClear(this->*member.list);
        if (const auto* list = dynamic_cast<const CEdListMemorizableFilter*>(find(member.field)))
            this->*member.list = list->crit;
    }
}
