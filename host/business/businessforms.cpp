#include "host/business/businessforms.h"

#include <QComboBox>
#include <QDialog>
#include <QFormLayout>

#include "host/lists/elements.h"
#include "host/shell/application.h"
#include "host/windows/qtbridge.h"

namespace {

constexpr std::int32_t kCustomers = 1;  // view of the names list

std::vector<CName> Customers() {
    std::vector<CName> customers;
    EdListViewIter iter(GetNameListPtr(), kCustomers, EdListHideType::WithoutHidden);
    for (CAbstractEdListElement name = iter.First(); name.IsValid(); name = iter.Next())
        customers.emplace_back(name);
    return customers;
}

// 0: cancelled.
std::int32_t AskForCustomer(const std::vector<CName>& customers, std::int32_t chosen) {
    QDialog dialog;
    dialog.setWindowTitle("Price List");
    auto* form = new QFormLayout(&dialog);
    auto* names = new QComboBox;
    for (const CName& customer : customers)
        names->addItem(QString::fromUtf8(customer.GetQualifiedName().c_str()), customer.GetRecNum());
    names->setCurrentIndex(std::max(0, names->findData(chosen)));
    form->addRow("Customer:&Job", names);
    form->addRow(OkAndCancel(dialog));
    return dialog.exec() == QDialog::Accepted ? names->currentData().toInt() : 0;
}

}  // namespace

std::int32_t RptFinishCreate(TCritEditTag& filter) {
    constexpr std::int32_t kChosen = 51, kCancelled = 52;
    const std::vector<CName> customers = Customers();
    if (customers.empty()) return kCancelled;
    std::int32_t chosen = EdListCritGetOne(filter.critName);
    if (!IsSDKClient())
        chosen = AskForCustomer(customers, chosen);
    else if (chosen == 0)
        chosen = customers.front().GetRecNum();
    if (chosen == 0) return kCancelled;
    EdListCritSetOne(filter.critName, chosen);
    return kChosen;
}
