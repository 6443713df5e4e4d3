#include "app/iconbareditor.h"

#include <QBoxLayout>
#include <QDialog>
#include <QLabel>
#include <QListWidget>

#include "host/shell/companyfile.h"
#include "host/shell/savedactions.h"
#include "host/windows/dialogs.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

void AddRows(QListWidget& list, const std::vector<IconBarEntry>& entries, Qt::CheckState state) {
    for (const IconBarEntry& entry : entries) {
        auto* row = new QListWidgetItem(QString::fromUtf8(entry.name.c_str()), &list);
        row->setToolTip(PlainToolTip(QString::fromUtf8(entry.tip.c_str())));
        row->setCheckState(state);
    }
}

}  // namespace

bool EditIconBar() {
    if (IsHeadless() || !SystemIsOpen()) return false;
    const std::vector<IconBarEntry> present = ReadIconBar(), offered = OfferedForIconBar();

    QDialog dialog(WidgetOf(GetWZFrameWind()));
    dialog.setWindowTitle("Customize Icon Bar");
    auto* list = new QListWidget;
    AddRows(*list, present, Qt::Checked);
    AddRows(*list, offered, Qt::Unchecked);
    auto* layout = new QVBoxLayout(&dialog);
    layout->addWidget(new QLabel("Show on the icon bar:"));
    layout->addWidget(list);
    layout->addWidget(OkAndCancel(dialog));
    if (dialog.exec() != QDialog::Accepted) return false;

    int row = 0;
    const auto nextIsChecked = [&] { return list->item(row++)->checkState() == Qt::Checked; };
    for (const IconBarEntry& entry : present) {
        if (!nextIsChecked()) RemoveIconBarEntry(entry.id);
    }
    for (const IconBarEntry& entry : offered) {
        if (nextIsChecked() && !AddOfferToIconBar(entry.id))
            WarnMsgO(MsgText("%1 could not be added to the icon bar.").Arg(entry.name));
    }
    return true;
}
