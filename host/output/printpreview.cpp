// The preview: recorded pages, one after the other, at a size that can be chosen.
#include <QComboBox>
#include <QDialog>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QVBoxLayout>

#include "host/output/internal/printchoices.h"
#include "host/output/internal/printunits.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

enum PreviewAnswer { kClose = 0, kPrintNow = 2, kSettings = 3 };

class Preview {
public:
    Preview(const std::vector<QPicture>& itsPages, const QPageLayout& itsPaper, const Util::TString& title)
        : pages(itsPages), paper(itsPaper), dialog(WidgetOf(GetCurrentWindow())) {
        constexpr int kWidth = 900, kHeight = 950;
        constexpr double kShareOfScreen = 0.9;  // at most; its frame needs room, too
        dialog.setWindowTitle(QObject::tr("Preview") + " - " + QString::fromUtf8(title.c_str()));
        const QSize room = dialog.screen()->availableSize() * kShareOfScreen;
        dialog.resize(QSize(kWidth, kHeight).boundedTo(room));
        auto* layout = new QVBoxLayout(&dialog);
        layout->addLayout(Tools());
        auto* area = new QScrollArea;
        area->setWidget(&sheet);
        area->setAlignment(Qt::AlignCenter);
        area->setBackgroundRole(QPalette::Mid);
        layout->addWidget(area);
        Show();
    }
    int Ask() {
        EngineCall call;
        return dialog.exec();
    }

private:
    QHBoxLayout* Tools() {
        auto* tools = new QHBoxLayout;
        AddButton(*tools, QObject::tr("Print"), [this] { dialog.done(kPrintNow); });
        AddButton(*tools, QObject::tr("Settings..."), [this] { dialog.done(kSettings); });
        AddButton(*tools, QObject::tr("Previous"), [this] { Turn(-1); });
        tools->addWidget(&place);
        AddButton(*tools, QObject::tr("Next"), [this] { Turn(1); });
        for (const int percent : {50, 75, 100, 150, 200}) size.addItem(QString("%1%").arg(percent), percent);
        size.setCurrentIndex(2);
        QObject::connect(&size, &QComboBox::currentIndexChanged, &dialog, [this] { Show(); });
        tools->addWidget(&size);
        tools->addStretch();
        AddButton(*tools, QObject::tr("Close"), [this] { dialog.done(kClose); });
        return tools;
    }
    template <class Action>
    void AddButton(QHBoxLayout& tools, const QString& text, Action action) {
        auto* button = new QPushButton(text);
        button->setAutoDefault(false);
        QObject::connect(button, &QPushButton::clicked, &dialog, action);
        tools.addWidget(button);
    }

    void Turn(int by) {
        const int last = int(pages.size()) - 1;
        current = std::clamp(current + by, 0, std::max(0, last));
        Show();
    }

    void Show() {
        const double dotsPerInch = GetScreenDpi() * size.currentData().toInt() / 100.0;
        const QSizeF inches = paper.fullRect(QPageLayout::Inch).size();
        QPixmap shown((inches * dotsPerInch).toSize());
        shown.fill(Qt::white);
        if (!pages.empty()) {
            QPainter painter(&shown);
            painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing);
            painter.scale(dotsPerInch / kDotsPerInch, dotsPerInch / kDotsPerInch);
            painter.drawPicture(0, 0, pages[std::size_t(current)]);
        }
        sheet.setPixmap(shown);
        sheet.adjustSize();
        place.setText(QObject::tr("Page %1 of %2").arg(current + 1).arg(pages.size()));
    }

    const std::vector<QPicture>& pages;
    const QPageLayout& paper;
    int current = 0;
    QDialog dialog;  // comes first, so that it outlives the widgets on it
    QLabel sheet, place;
    QComboBox size;
};

}  // namespace

int ShowPreview(const std::vector<QPicture>& pages, const QPageLayout& paper, const Util::TString& title) {
    return Preview(pages, paper, title).Ask();
}
