#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QLabel>
#include <QPicture>
#include <QShortcut>
#include <QTimer>

#include "host/foundation/progress.h"
#include "host/output/internal/printchoices.h"

namespace {

const QPageLayout kPaper(QPageSize(QPageSize::A4), QPageLayout::Portrait, {});

bool Shows(const QWidget& dialog, const char* words) {
    const QList<QLabel*> labels = dialog.findChildren<QLabel*>();
    return std::ranges::any_of(labels, [=](const QLabel* label) { return label->text() == words; });
}

TEST(Preview, TurnsItsPagesByKeys) {
    const std::pair<Qt::Key, const char*> steps[] = {
        {Qt::Key_PageDown, "Page 2 of 3"}, {Qt::Key_End, "Page 3 of 3"},  {Qt::Key_PageDown, "Page 3 of 3"},
        {Qt::Key_PageUp, "Page 2 of 3"},   {Qt::Key_Home, "Page 1 of 3"}, {Qt::Key_PageUp, "Page 1 of 3"},
    };
    QTimer::singleShot(0, [&] {
        QWidget* dialog = QApplication::activeModalWidget();
        for (const auto& [key, page] : steps) {
            for (QShortcut* shortcut : dialog->findChildren<QShortcut*>())
                if (shortcut->key() == QKeySequence(key)) Q_EMIT shortcut->activated();
            EXPECT_TRUE(Shows(*dialog, page)) << page;
        }
        dialog->close();
    });
    DrawnPages pages;
    for (int i = 0; i < 3; ++i) pages.Add(QPicture());
    EXPECT_EQ(PreviewWindow(pages, kPaper, "Test").Ask(), 0);
}

TEST(Preview, ShowsTheFirstPagesWhileTheOthersAreMade) {
    constexpr int kPrint = 2;
    DrawnPages pages;
    PreviewWindow window(pages, kPaper, "Test");
    const Working making(Util::TString(), Util::TString(), 0u, int(kProgressCancel));
    { const ProgressMessage atOnce("."); }
    EXPECT_FALSE(QApplication::activeModalWidget());  // there is nothing to look at yet
    for (int i = 0; i < 2; ++i) pages.Add(QPicture());
    { const ProgressMessage atOnce("."); }
    QWidget* dialog = QApplication::activeModalWidget();
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(Shows(*dialog, "Page 1 of 2 so far"));
    EXPECT_FALSE(UserAborted());
    static_cast<QDialog*>(dialog)->done(kPrint);
    { const ProgressMessage atOnce("."); }
    EXPECT_TRUE(UserAborted());  // nobody waits for the rest
    EXPECT_EQ(window.Ask(), kPrint);
}

}  // namespace
