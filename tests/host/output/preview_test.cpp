#include <gtest/gtest.h>

#include <QApplication>
#include <QLabel>
#include <QPicture>
#include <QShortcut>
#include <QTimer>

#include "host/output/internal/printchoices.h"

namespace {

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
            const QList<QLabel*> labels = dialog->findChildren<QLabel*>();
            EXPECT_TRUE(std::any_of(labels.begin(), labels.end(), [shown = page](const QLabel* label) {
                return label->text() == shown;
            })) << page;
        }
        dialog->close();
    });
    DrawnPages pages;
    for (int i = 0; i < 3; ++i) pages.Add(QPicture());
    EXPECT_EQ(ShowPreview(pages, QPageLayout(QPageSize(QPageSize::A4), QPageLayout::Portrait, {}), "Test"),
              0);
}

}  // namespace
