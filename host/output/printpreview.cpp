// The preview: recorded pages, one after the other, at a size that can be chosen.
#include <QComboBox>
#include <QDialog>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QScreen>
#include <QScrollArea>
#include <QShortcut>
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
    Preview(const DrawnPages& itsPages, const QPageLayout& itsPaper, const Util::TString& title)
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
        const std::pair<Qt::Key, int> keys[] = {
            {Qt::Key_PageUp, -1}, {Qt::Key_PageDown, 1}, {Qt::Key_Home, -Last()}, {Qt::Key_End, Last()}};
        for (const auto& [key, by] : keys)
            QObject::connect(new QShortcut(key, &dialog), &QShortcut::activated, &dialog,
                             [this, pagesOn = by] { Turn(pagesOn); });
        area->setFocus();  // the arrow keys move the page
        Show();
    }
    int Ask() {
        EngineCall call;
        return dialog.exec();
    }

private:
    QHBoxLayout* Tools() {
        auto* tools = new QHBoxLayout;
        AddButton(*tools, QObject::tr("&Print"), [this] { dialog.done(kPrintNow); });
        AddButton(*tools, QObject::tr("&Settings..."), [this] { dialog.done(kSettings); });
        previous = AddButton(*tools, QObject::tr("Pre&vious"), [this] { Turn(-1); });
        tools->addWidget(&place);
        next = AddButton(*tools, QObject::tr("&Next"), [this] { Turn(1); });
        for (const int percent : {50, 75, 100, 150, 200}) size.addItem(QString("%1%").arg(percent), percent);
        size.setCurrentIndex(2);
        QObject::connect(&size, &QComboBox::currentIndexChanged, &dialog, [this] { Show(); });
        tools->addWidget(&size);
        tools->addStretch();
        AddButton(*tools, QObject::tr("&Close"), [this] { dialog.done(kClose); });
        return tools;
    }
    template <class Action>
    QPushButton* AddButton(QHBoxLayout& tools, const QString& text, Action action) {
        auto* button = new QPushButton(text);
        button->setAutoDefault(false);
        QObject::connect(button, &QPushButton::clicked, &dialog, action);
        tools.addWidget(button);
        return button;
    }

    int Last() const { return std::max(0, int(pages.Count()) - 1); }

    void Turn(int by) {
        current = std::clamp(current + by, 0, Last());
        Show();
    }

    void Show() {
        const double dotsPerInch = GetScreenDpi() * size.currentData().toInt() / 100.0;
        const QSizeF inches = paper.fullRect(QPageLayout::Inch).size();
        const double ratio = dialog.devicePixelRatioF();
        QPixmap shown((inches * dotsPerInch * ratio).toSize());
        shown.setDevicePixelRatio(ratio);
        shown.fill(Qt::white);
        if (pages.Count() > 0) {
            QPainter painter(&shown);
            painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing);
            painter.scale(dotsPerInch / kDotsPerInch, dotsPerInch / kDotsPerInch);
            painter.drawPicture(0, 0, pages.At(std::size_t(current)));
        }
        sheet.setPixmap(shown);
        sheet.adjustSize();
        place.setText(QObject::tr("Page %1 of %2").arg(current + 1).arg(pages.Count()));
        previous->setEnabled(current > 0);
        next->setEnabled(current < Last());
    }

    const DrawnPages& pages;
    const QPageLayout& paper;
    int current = 0;
    QDialog dialog;  // comes first, so that it outlives the widgets on it
    QLabel sheet, place;
    QPushButton *previous = nullptr, *next = nullptr;
    QComboBox size;
};

}  // namespace

int ShowPreview(const DrawnPages& pages, const QPageLayout& paper, const Util::TString& title) {
    return Preview(pages, paper, title).Ask();
}
