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

#include "host/foundation/progress.h"
#include "host/output/internal/printchoices.h"
#include "host/output/internal/printunits.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

class PreviewWindow::Pages {
public:
    Pages(const DrawnPages& itsPages, const QPageLayout& itsPaper, const Util::TString& title)
        : pages(itsPages), paper(itsPaper), dialog(WidgetOf(GetCurrentWindow())) {
        constexpr double kShareOfScreen = 0.94;  // its frame needs room, too
        dialog.setWindowTitle(QObject::tr("Preview") + " - " + QString::fromUtf8(title.c_str()));
        dialog.setWindowModality(Qt::ApplicationModal);
        dialog.resize(dialog.screen()->availableSize() * kShareOfScreen);
        auto* layout = new QVBoxLayout(&dialog);
        layout->addLayout(Tools());
        area.setWidget(&sheet);
        area.setAlignment(Qt::AlignCenter);
        area.setBackgroundRole(QPalette::Mid);
        layout->addWidget(&area);
        constexpr int kFar = 1'000'000'000;
        constexpr std::pair<Qt::Key, int> kKeys[] = {
            {Qt::Key_PageUp, -1}, {Qt::Key_PageDown, 1}, {Qt::Key_Home, -kFar}, {Qt::Key_End, kFar}};
        for (const auto& [key, by] : kKeys)
            QObject::connect(new QShortcut(key, &dialog), &QShortcut::activated, &dialog,
                             [this, pagesOn = by] { Turn(pagesOn); });
        QObject::connect(&dialog, &QDialog::finished, &dialog, [this](int chosen) { answer = chosen; });
        area.setFocus();  // the arrow keys move the page
        area.resized = [this] {
            if (size.currentData().toInt() == kWholePage) Show();
        };
        Show();
    }

    // Further pages are there, and more will come.
    void Grow() {
        if (!answer) dialog.show();
        isComplete = false;
        ShowPlace();
    }
    PrintEnd Ask() {
        EngineCall call;
        isComplete = true;
        ShowPlace();
        return PrintEnd(answer ? *answer : dialog.exec());
    }
    bool IsAnswered() const { return answer.has_value(); }

private:
    QHBoxLayout* Tools() {
        auto* tools = new QHBoxLayout;
        AddButton(*tools, QObject::tr("&Print"), [this] { dialog.done(kPrintAgain); });
        AddButton(*tools, QObject::tr("&Settings..."), [this] { dialog.done(kPrintAgainWithDialog); });
        previous = AddButton(*tools, QObject::tr("Pre&vious"), [this] { Turn(-1); });
        tools->addWidget(&place);
        next = AddButton(*tools, QObject::tr("&Next"), [this] { Turn(1); });
        size.addItem(QObject::tr("Whole page"), kWholePage);
        for (const int percent : {50, 75, 100, 150, 200}) size.addItem(QString("%1%").arg(percent), percent);
        QObject::connect(&size, &QComboBox::currentIndexChanged, &dialog, [this] { Show(); });
        tools->addWidget(&size);
        tools->addStretch();
        AddButton(*tools, QObject::tr("&Close"), [this] { dialog.done(kPrintStop); });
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

    double DotsPerInch(QSizeF inches) const {
        const int percent = size.currentData().toInt();
        if (percent != kWholePage) return GetScreenDpi() * percent / 100.0;
        const QSizeF room = area.maximumViewportSize();
        return std::min(room.width() / inches.width(), room.height() / inches.height());
    }

    void Show() {
        const QSizeF inches = paper.fullRect(QPageLayout::Inch).size();
        const double dotsPerInch = DotsPerInch(inches);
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
        ShowPlace();
    }

    void ShowPlace() {
        const QString words = isComplete ? QObject::tr("Page %1 of %2") : QObject::tr("Page %1 of %2 so far");
        place.setText(words.arg(current + 1).arg(pages.Count()));
        previous->setEnabled(current > 0);
        next->setEnabled(current < Last());
    }

    // The window's size decides how large a whole page is.
    class Area : public QScrollArea {
    public:
        std::function<void()> resized;

    protected:
        void resizeEvent(QResizeEvent* event) override {
            QScrollArea::resizeEvent(event);
            if (resized) resized();
        }
    };

    static constexpr int kWholePage = 0;  // in place of a percentage
    const DrawnPages& pages;
    const QPageLayout& paper;
    int current = 0;
    bool isComplete = true;
    std::optional<int> answer;
    QDialog dialog;  // comes first, so that it outlives the widgets on it
    Area area;
    QLabel sheet, place;
    QPushButton *previous = nullptr, *next = nullptr;
    QComboBox size;
};

// Until there is a page, the usual box stays.
class PreviewWindow::Display : public ProgressDisplay {
public:
    explicit Display(PreviewWindow& itsWindow) : window(itsWindow) {}

    void Show(const Util::TString& title, const Util::TString& text, bool canCancel) override {
        if (usual && !window.shown) usual->Show(title, text, canCancel);
    }
    bool Step(double share) override {
        if (window.pages.Count() == 0) return !usual || usual->Step(share);
        if (!window.shown) {
            Hide();
            window.shown = std::make_unique<Pages>(window.pages, window.paper, window.title);
        }
        window.shown->Grow();
        EngineCall call;  // as for the usual box
        QCoreApplication::processEvents();
        return !window.IsAnswered();
    }
    void Hide() override {
        if (usual && !window.shown) usual->Hide();
    }
    void StatusText(const Util::TString& text) override {
        if (usual) usual->StatusText(text);
    }

    std::unique_ptr<ProgressDisplay> usual;

private:
    PreviewWindow& window;
};

PreviewWindow::PreviewWindow(const DrawnPages& itsPages, const QPageLayout& itsPaper,
                             const Util::TString& itsTitle)
    : pages(itsPages), paper(itsPaper), title(itsTitle) {
    auto own = std::make_unique<Display>(*this);
    display = own.get();
    display->usual = SetProgressDisplay(std::move(own));
}

PreviewWindow::~PreviewWindow() { EndMaking(); }

void PreviewWindow::EndMaking() {
    if (display) SetProgressDisplay(std::move(std::exchange(display, nullptr)->usual));
}

bool PreviewWindow::IsAnswered() const { return shown && shown->IsAnswered(); }

PrintEnd PreviewWindow::Ask() {
    EndMaking();
    if (!shown) shown = std::make_unique<Pages>(pages, paper, title);
    return shown->Ask();
}
