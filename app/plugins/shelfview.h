// The rows of the report center: a star, a title, where the report belongs, and "Open".
#pragma once
#include <QTreeWidget>

#include "app/plugins/reportshelves.h"

class ShelfView : public QTreeWidget {
public:
    enum Column { kStar, kTitle, kGroup, kOpened, kOpen, kColumns };

    ShelfView();

    struct Look {
        bool withGroups = false;
        bool withTimes = false;
        QString whenEmpty;  // stands in place of the rows
    };
    // Selects the report with that key; when it is not among them, the row of that number or the last one.
    void Show(Shelf reports, const Look& look, const Util::TString& selectedKey, int otherwiseRow);

    std::optional<OfferedReport> Selected() const;
    int SelectedRow() const { return currentIndex().row(); }

    // What the user asks for with the mouse or with Enter and the space bar; always of the selected report.
    std::function<void()> open, toggleFavorite;

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void AddRow(const OfferedReport& report);

    Shelf shown;
    QString whenEmpty;
};
