#include "host/windows/accessibletable.h"

#include <QAccessibleWidget>

#include "host/foundation/qttexts.h"
#include "host/windows/internal/windowrecord.h"

namespace {

using Cell = AccessibleTable::Cell;

constexpr int kTitleRow = AccessibleTable::kTitleRow;

class TableInterface;

class CellInterface : public QAccessibleInterface, public QAccessibleTableCellInterface {
public:
    CellInterface(TableInterface& itsTable, Cell itsCell) : owner(itsTable), cell(itsCell) {}

    const Cell& Where() const { return cell; }

    bool isValid() const override;
    QObject* object() const override { return nullptr; }
    QWindow* window() const override;
    QAccessibleInterface* parent() const override;
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }
    QString text(QAccessible::Text) const override;
    void setText(QAccessible::Text, const QString&) override {}
    QRect rect() const override;
    QAccessible::Role role() const override {
        return cell.row == kTitleRow ? QAccessible::ColumnHeader
               : cell.column == 0    ? QAccessible::RowHeader
                                     : QAccessible::Cell;
    }
    QAccessible::State state() const override;
    void* interface_cast(QAccessible::InterfaceType type) override {
        return type == QAccessible::TableCellInterface ? static_cast<QAccessibleTableCellInterface*>(this)
                                                       : nullptr;
    }

    bool isSelected() const override;
    QList<QAccessibleInterface*> columnHeaderCells() const override;
    QList<QAccessibleInterface*> rowHeaderCells() const override;
    int columnIndex() const override { return cell.column; }
    int rowIndex() const override { return cell.row; }
    int columnExtent() const override { return 1; }
    int rowExtent() const override { return 1; }
    QAccessibleInterface* table() const override { return parent(); }

private:
    TableInterface& owner;
    Cell cell;
};

// Its children are the cells, row after row, the titles of the columns first.
class TableInterface : public QAccessibleInterface, public QAccessibleTableInterface {
public:
    explicit TableInterface(QWidget* itsSurface) : surface(itsSurface) {}
    ~TableInterface() override {
        for (const auto& [place, id] : cells) QAccessible::deleteAccessibleInterface(id);
    }

    QWidget* Surface() const { return surface; }

    const AccessibleTable* Table() const {
        const WindowRecord* record = FindRecordOf(surface);
        return record && !record->dying ? record->table.get() : nullptr;
    }

    bool Has(Cell cell) const {
        return cell.row >= kTitleRow && cell.row < rowCount() && cell.column >= 0 &&
               cell.column < columnCount();
    }

    QAccessibleInterface* At(Cell cell) const {
        if (!Has(cell)) return nullptr;
        const auto [found, isNew] = cells.try_emplace({cell.row, cell.column}, 0);
        if (isNew) {
            auto& self = const_cast<TableInterface&>(*this);
            found->second = QAccessible::registerAccessibleInterface(new CellInterface(self, cell));
        }
        return QAccessible::accessibleInterface(found->second);
    }

    Cell Selected() const { return Table() ? Table()->Selected() : Cell(); }
    QAccessibleInterface* SelectedCell() const {
        return Selected().row == kTitleRow ? nullptr : At(Selected());
    }

    bool isValid() const override { return Table() != nullptr; }
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return surface ? surface->window()->windowHandle() : nullptr; }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(surface); }
    QAccessibleInterface* focusChild() const override { return SelectedCell(); }
    int childCount() const override { return (rowCount() + 1) * columnCount(); }
    QAccessibleInterface* child(int index) const override {
        const int columns = columnCount();
        return index < 0 || columns == 0 ? nullptr : At({index / columns + kTitleRow, index % columns});
    }
    int indexOfChild(const QAccessibleInterface* child) const override {
        const auto* cell = dynamic_cast<const CellInterface*>(child);
        return cell ? (cell->Where().row - kTitleRow) * columnCount() + cell->Where().column : -1;
    }
    QAccessibleInterface* childAt(int x, int y) const override {
        const QPoint at = surface->mapFromGlobal(QPoint(x, y));
        const Cell cell = Table() ? Table()->CellAt({at.x(), at.y()}) : Cell();
        return cell.row == kTitleRow ? nullptr : At(cell);
    }
    QString text(QAccessible::Text which) const override {
        return which == QAccessible::Name && Table() ? ToQt(Table()->Title()) : QString();
    }
    void setText(QAccessible::Text, const QString&) override {}
    QRect rect() const override { return {surface->mapToGlobal(QPoint(0, 0)), surface->size()}; }
    QAccessible::Role role() const override { return QAccessible::Table; }
    QAccessible::State state() const override {
        QAccessible::State state;
        state.readOnly = true;
        state.invisible = !surface->isVisible();
        return state;
    }
    void* interface_cast(QAccessible::InterfaceType type) override {
        return type == QAccessible::TableInterface ? static_cast<QAccessibleTableInterface*>(this) : nullptr;
    }

    QAccessibleInterface* caption() const override { return nullptr; }
    QAccessibleInterface* summary() const override { return nullptr; }
    QAccessibleInterface* cellAt(int row, int column) const override {
        return row < 0 ? nullptr : At({row, column});
    }
    int rowCount() const override { return Table() ? Table()->RowCount() : 0; }
    int columnCount() const override { return Table() ? Table()->ColumnCount() : 0; }
    QString columnDescription(int column) const override { return TextOf({kTitleRow, column}); }
    QString rowDescription(int row) const override { return TextOf({row, 0}); }

    // One cell is selected, or none; the program alone moves it.
    int selectedCellCount() const override { return SelectedCell() ? 1 : 0; }
    QList<QAccessibleInterface*> selectedCells() const override {
        QAccessibleInterface* cell = SelectedCell();
        return cell ? QList{cell} : QList<QAccessibleInterface*>();
    }
    int selectedColumnCount() const override { return 0; }
    int selectedRowCount() const override { return 0; }
    QList<int> selectedColumns() const override { return {}; }
    QList<int> selectedRows() const override { return {}; }
    bool isColumnSelected(int) const override { return false; }
    bool isRowSelected(int) const override { return false; }
    bool selectRow(int) override { return false; }
    bool selectColumn(int) override { return false; }
    bool unselectRow(int) override { return false; }
    bool unselectColumn(int) override { return false; }
    void modelChange(QAccessibleTableModelChangeEvent*) override {}

private:
    QString TextOf(Cell cell) const { return Has(cell) ? ToQt(Table()->Text(cell)) : QString(); }

    QPointer<QWidget> surface;
    mutable std::map<std::pair<int, int>, QAccessible::Id> cells;  // that somebody has asked for
};

bool CellInterface::isValid() const { return owner.Has(cell); }
QWindow* CellInterface::window() const { return owner.window(); }
QAccessibleInterface* CellInterface::parent() const { return &owner; }

QString CellInterface::text(QAccessible::Text which) const {
    if (which != QAccessible::Name || !isValid()) return {};
    const Util::TString own = owner.Table()->Text(cell);
    return ToQt(own.IsEmpty() && isSelected() ? owner.Table()->SelectionText() : own);
}

QRect CellInterface::rect() const {
    if (!isValid()) return {};
    const QRect place = ToQRect(owner.Table()->Place(cell));
    return place.isEmpty() ? QRect() : QRect(owner.Surface()->mapToGlobal(place.topLeft()), place.size());
}

QAccessible::State CellInterface::state() const {
    QAccessible::State state;
    state.invalid = !isValid();
    if (state.invalid) return state;
    state.readOnly = state.focusable = state.selectable = true;
    state.selected = isSelected();
    state.focused = state.selected && owner.Surface()->hasFocus();
    state.offscreen = !rect().intersects(owner.rect());
    return state;
}

bool CellInterface::isSelected() const { return cell.row != kTitleRow && owner.Selected() == cell; }

QList<QAccessibleInterface*> CellInterface::columnHeaderCells() const {
    return cell.row == kTitleRow || !isValid() ? QList<QAccessibleInterface*>()
                                               : QList{owner.At({kTitleRow, cell.column})};
}
// Qt asks the first cell of a row for the row's title.
QList<QAccessibleInterface*> CellInterface::rowHeaderCells() const {
    return isValid() ? QList{owner.At({cell.row, 0})} : QList<QAccessibleInterface*>();
}

// The widgets on the surface, then its table.
class SurfaceInterface : public QAccessibleWidget {
public:
    explicit SurfaceInterface(QWidget* surface)
        : QAccessibleWidget(surface, QAccessible::Pane),
          table(new TableInterface(surface)),
          tableId(QAccessible::registerAccessibleInterface(table)) {}
    ~SurfaceInterface() override { QAccessible::deleteAccessibleInterface(tableId); }

    int childCount() const override { return QAccessibleWidget::childCount() + (table->isValid() ? 1 : 0); }
    QAccessibleInterface* child(int index) const override {
        const bool isTable = table->isValid() && index == QAccessibleWidget::childCount();
        return isTable ? table : QAccessibleWidget::child(index);
    }
    int indexOfChild(const QAccessibleInterface* child) const override {
        return child == table ? QAccessibleWidget::childCount() : QAccessibleWidget::indexOfChild(child);
    }
    QAccessibleInterface* childAt(int x, int y) const override {
        QAccessibleInterface* above = QAccessibleWidget::childAt(x, y);
        return above || !table->isValid() || !rect().contains(x, y) ? above : table;
    }
    QAccessibleInterface* focusChild() const override {
        QAccessibleInterface* cell = widget()->hasFocus() ? table->SelectedCell() : nullptr;
        return cell ? cell : QAccessibleWidget::focusChild();
    }

private:
    TableInterface* table;  // Qt's list of interfaces owns it
    QAccessible::Id tableId;
};

}  // namespace

QAccessibleInterface* MakeAccessibleSurface(QWidget* surface) { return new SurfaceInterface(surface); }

void SetAccessibleTable(HWND window, std::unique_ptr<AccessibleTable> table) {
    if (WindowRecord* record = FindRecord(window)) record->table = std::move(table);
}

void NoteSelectedCell(HWND window) {
    const WindowRecord* record = FindRecord(window);
    if (!QAccessible::isActive() || !record || !record->table || !record->surface->hasFocus()) return;
    QAccessibleInterface* surface = QAccessible::queryAccessibleInterface(record->surface);
    QAccessibleInterface* cell = surface ? surface->focusChild() : nullptr;
    if (!cell || cell == surface) return;
    QAccessibleEvent reached(cell, QAccessible::Focus);
    QAccessible::updateAccessibility(&reached);
}
