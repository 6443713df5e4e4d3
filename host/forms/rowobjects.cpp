// Lists: rows with columns and check marks.
#include "host/forms/rowlist.h"

#include <QtCore/QAbstractTableModel>
#include <QtGui/QKeyEvent>
#include <QtGui/QMouseEvent>
#include <QtWidgets/QHeaderView>
#include <QtWidgets/QTableView>

#include "host/forms/internal/formobject.h"
#include "host/forms/internal/formwindow.h"
#include "host/forms/internal/tableobject.h"
#include "host/foundation/status.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"

using formresource::Element;
using Util::TString;

namespace {

// Rows as the procedure or a CTabList tells them, asked for when they are painted.
class RowModel : public QAbstractTableModel {
public:
    std::function<std::vector<Bucket::Cell>(int row)> cells;
    std::vector<HCol> columns;
    int rows = 0;

    int rowCount(const QModelIndex& = {}) const override { return rows; }
    int columnCount(const QModelIndex& = {}) const override {
        return int(std::max<std::size_t>(columns.size(), 1));
    }

    const Bucket::Cell* Cell(int row, int column) const {
        if (row != keptRow) {
            kept = cells(row);
            keptRow = row;
        }
        return column < int(kept.size()) ? &kept[std::size_t(column)] : nullptr;
    }
    void Forget() { keptRow = kNoRow; }

    QVariant data(const QModelIndex& index, int role) const override {
        const Bucket::Cell* cell = Cell(index.row(), index.column());
        if (!cell) return {};
        if (role == Qt::DisplayRole && !cell->isCheck) return ToQt(cell->text);
        if (role == Qt::CheckStateRole && cell->isCheck) return cell->on ? Qt::Checked : Qt::Unchecked;
        const bool right =
            std::size_t(index.column()) < columns.size() && columns[std::size_t(index.column())].right;
        if (role == Qt::TextAlignmentRole && right) return int(Qt::AlignRight | Qt::AlignVCenter);
        return {};
    }
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override {
        if (orientation != Qt::Horizontal || std::size_t(section) >= columns.size()) return {};
        const HCol& column = columns[std::size_t(section)];
        if (role == Qt::DisplayRole) return ToQt(column.title);
        if (role == Qt::DecorationRole && !column.picture.IsEmpty()) return PixmapOf(column.picture, 1.0);
        return {};
    }
    // Typed letters find a row by its text, also from its check mark.
    QModelIndexList match(const QModelIndex& start, int role, const QVariant& value, int hits,
                          Qt::MatchFlags flags) const override {
        const auto text = std::ranges::find(columns, false, &HCol::check) - columns.begin();
        return QAbstractTableModel::match(start.siblingAtColumn(int(text)), role, value, hits, flags);
    }
    void Reset(int count) {
        beginResetModel();
        Forget();
        rows = count;
        endResetModel();
    }

private:
    mutable std::vector<Bucket::Cell> kept;
    mutable int keptRow = kNoRow;
};

// Check marks change on the press and go on over further rows while the button is held.
class RowView : public QTableView {
public:
    std::function<bool(int row, int column)> isCheck;
    std::function<void(int row, bool first)> check;
    std::function<bool(int row)> activate;            // false: the row has nothing to do
    std::function<bool(char32_t letter)> findLetter;  // false: left to the view

    void keyboardSearch(const QString& typed) override {
        if (typed.isEmpty() || !findLetter(typed.front().unicode())) QTableView::keyboardSearch(typed);
    }

protected:
    void mousePressEvent(QMouseEvent* event) override {
        const QModelIndex at = indexAt(event->pos());
        QTableView::mousePressEvent(event);
        checking = at.isValid() && isCheck(at.row(), at.column());
        lastChecked = at.row();
        if (checking) check(at.row(), true);
    }
    void mouseMoveEvent(QMouseEvent* event) override {
        const int row = rowAt(event->pos().y());
        if (!checking) return;
        if (row >= 0 && row != lastChecked) check(std::exchange(lastChecked, row) >= 0 ? row : row, false);
    }
    void mouseReleaseEvent(QMouseEvent* event) override {
        checking = false;
        QTableView::mouseReleaseEvent(event);
    }
    void mouseDoubleClickEvent(QMouseEvent* event) override {
        const QModelIndex at = indexAt(event->pos());
        if (!at.isValid()) return;
        if (isCheck(at.row(), at.column())) return mousePressEvent(event);  // the second of two quick clicks
        activate(at.row());
    }
    void keyPressEvent(QKeyEvent* event) override {
        const int row = currentIndex().row();
        if (event->key() == Qt::Key_Space && row >= 0) return check(row, true);
        if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
            return QTableView::keyPressEvent(event);
        if (row < 0 || !activate(row)) event->ignore();  // for the form's default button
    }

private:
    bool checking = false;
    int lastChecked = kNoRow;
};

class ListObject : public FormObjTag {
public:
    ListObject(const Element& itsElement, FormMgrTag& itsManager) : FormObjTag(itsElement, itsManager) {
        view = new RowView;
        model = new RowModel;
        model->setParent(view);
        model->cells = [this](int row) { return CellsOf(row); };
        view->setModel(model);
        view->setSelectionBehavior(QAbstractItemView::SelectRows);
        view->setSelectionMode(QAbstractItemView::SingleSelection);
        view->setShowGrid(false);
        view->setWordWrap(false);
        view->setTabKeyNavigation(false);
        view->verticalHeader()->hide();
        view->verticalHeader()->setDefaultSectionSize(view->fontMetrics().lineSpacing() + 4);
        view->horizontalHeader()->setVisible(!element.Has("noheader"));
        view->horizontalHeader()->setHighlightSections(false);
        view->isCheck = [this](int row, int column) {
            const Bucket::Cell* cell = model->Cell(row, column);
            return cell && cell->isCheck;
        };
        view->check = [this](int row, bool first) { Check(row, first); };
        view->activate = [this](int row) {
            EngineCall call;
            const std::int64_t answer = Send(kListDoubleClick, row);
            if (answer != 0) AfterDoubleClick(answer);
            return answer != 0;
        };
        view->findLetter = [this](char32_t letter) {
            EngineCall call;
            if (server) view->selectRow(int(Send(kListLetter, letter)));
            return server != nullptr;
        };
        SetLeastSize(*view);
        SetWidget(view);
        SetColumns(LoadColumnResource(short(element.Number("columns"))));
        QObject::connect(view->selectionModel(), &QItemSelectionModel::selectionChanged,
                         [this](const QItemSelection& now) {
                             EngineCall call;
                             if (!quiet && !now.isEmpty()) Choose(now.front().top());
                         });
        QObject::connect(view->horizontalHeader(), &QHeaderView::sectionClicked, [this](int column) {
            EngineCall call;
            FormWinTag* form = FormOf(manager);
            if (form && std::size_t(column) < model->columns.size())
                form->Send(kListHeader, this, model->columns[std::size_t(column)].id);
        });
    }
    ~ListObject() override {
        if (server) server->SetFormObj(nullptr);  // it may live longer than the form
    }
    FormObjKind Kind() const override { return FormObjKind::Other; }
    bool TakesRoom() const override { return true; }
    bool HasLabel() const override { return false; }

    void Bound() override {
        if (element.Has("items")) items = PickListIDLoadResource(short(element.Number("items")));
        if (!items) items = field.list;
    }

    void Refresh() override {  // all rows again, then the selected one
        int count = rowsOfServer;
        if (items)
            count = int(items->items.size());
        else if (!server)
            count = int(Send(kListRowCount));
        const int before = selected;
        quiet = true;
        model->Reset(std::max(count, 0));
        quiet = false;
        const auto value = field.binder ? field.binder->GetField() : FieldValue(std::int64_t(before));
        const auto* row = std::get_if<std::int64_t>(&value);
        Select(row ? int(*row) : kNoRow);
    }

    void Select(int row) {  // without an event
        selected = row >= 0 && row < model->rows ? row : kNoRow;
        quiet = true;
        if (selected == kNoRow)
            view->clearSelection();
        else
            view->selectRow(selected);
        quiet = false;
    }
    void SelectAndStore(int row) {
        Select(row);
        if (field.binder) field.binder->SetField(std::int64_t(selected), CBFunctor0());
    }

    bool UserClicks() override {
        if (selected == kNoRow) return false;
        Check(selected, true);
        return true;
    }
    bool UserEnters(const TString& text) override {
        for (int row = 0; row < model->rows; ++row) {
            for (const Bucket::Cell& cell : CellsOf(row)) {
                if (cell.isCheck || GlueCompare(cell.text, text) != 0) continue;
                Select(row);
                Choose(row);
                return true;
            }
        }
        return false;
    }

    void SetColumns(std::vector<HCol> columns) {
        model->columns = std::move(columns);
        model->Reset(model->rows);
        for (std::size_t i = 0; i < model->columns.size(); ++i) {
            const int width = model->columns[i].width;
            if (width > 0)
                view->setColumnWidth(int(i), width * view->fontMetrics().averageCharWidth() + 12);
            else
                view->horizontalHeader()->setSectionResizeMode(int(i), QHeaderView::Stretch);
        }
        if (model->columns.empty()) view->horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);
    }

    int ColumnOf(short id) const {
        for (std::size_t i = 0; i < model->columns.size(); ++i)
            if (model->columns[i].id == id) return int(i);
        return -1;
    }

    RowView* view;
    RowModel* model;
    PickListPtr items;
    CTabList* server = nullptr;  // fills the list in place of the procedure
    int rowsOfServer = 0;
    int selected = kNoRow;

private:
    std::vector<Bucket::Cell> CellsOf(int row) {
        std::vector<Bucket::Cell> cells;
        if (items) return {{items->items[std::size_t(row)].text}};
        if (server) {
            for (int i = 0; i < model->columnCount(); ++i) cells.push_back({server->GetColText(row, i)});
            return cells;
        }
        ListRowRequest request;
        request.row = row;
        Send(kListRow, RecordParam(&request));
        return request.bucket.Cells();
    }

    void Choose(int row) {
        const std::int64_t value = selected = row;
        const std::shared_ptr<bool> alive = manager->alive;
        if (field.binder) field.binder->SetField(value, CBFunctor0());
        if (*alive) Send(kObjChanged, row);
    }

    void Check(int row, bool first) {
        EngineCall call;
        const std::shared_ptr<bool> alive = manager->alive;
        if (Send(kListCheck, row, first) == 0 || !*alive) return;
        model->Forget();
        view->viewport()->update();
    }

    void AfterDoubleClick(std::int64_t answer) {
        FormWinTag* form = FormOf(manager);
        const auto action = static_cast<std::int16_t>(answer & 0xFFFF);
        if (!form) return;
        if (action == kClickAccept || action == kClickDiscard)
            form->Close(action == kClickAccept, short(answer >> 16));
        else if (action > 0)
            FormUserClicks(&form->manager, action);
    }

    bool quiet = false;  // the selection changes by program
};

ListObject* AsList(FormObjTag* object) { return dynamic_cast<ListObject*>(object); }

}  // namespace

std::unique_ptr<FormObjTag> MakeRowsObject(const Element& element, FormMgrTag& manager) {
    if (element.kind == "list") return std::make_unique<ListObject>(element, manager);
    return element.kind == "table" ? MakeTableObject(element, manager) : nullptr;
}

std::vector<HCol> LoadColumnResource(short id) {
    std::vector<HCol> columns;
    const std::vector<Element>* resource = id == 0 ? nullptr : formresource::FindColumns(id);
    if (!resource && id != 0)
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Columns %d are missing", id);
    for (const Element& each : resource ? *resource : std::vector<Element>()) {
        HCol column;
        column.id = each.id;
        column.title = each.title;
        column.width = each.Number("width");
        column.check = each.Has("check");
        column.fixed = each.Has("text");
        column.right = each.Has("right") || each.Has("amount") || each.Has("number");
        columns.push_back(std::move(column));
    }
    return columns;
}

void Bucket::AppendObject(short, const TString& text) { cells.push_back({text}); }
void Bucket::AppendObject(short, std::int32_t state) { cells.push_back({{}, true, state != 0}); }

void FOListSetHCols(FormObjTag* object, const std::vector<HCol>& columns) {
    if (ListObject* list = AsList(object)) list->SetColumns(columns);
}
void FOListSelectRow(FormObjTag* object, std::int32_t row) {
    if (ListObject* list = AsList(object)) list->SelectAndStore(row);
}
void FOListSetSort(FormObjTag* object, short column, bool ascending) {
    ListObject* list = AsList(object);
    if (!list || list->ColumnOf(column) < 0) return;
    list->view->horizontalHeader()->setSortIndicatorShown(true);
    list->view->horizontalHeader()->setSortIndicator(list->ColumnOf(column),
                                                     ascending ? Qt::AscendingOrder : Qt::DescendingOrder);
}

CTabList::~CTabList() { SetFormObj(nullptr); }

void CTabList::SetFormObj(FormObjTag* newList) {
    if (ListObject* former = AsList(list); former && former->server == this) former->server = nullptr;
    list = newList;
    if (ListObject* own = AsList(list)) own->server = this;
    SetRowCount(rowCount);
}
void CTabList::LoadResource(short columnsId) { FOListSetHCols(list, LoadColumnResource(columnsId)); }
void CTabList::SetRowCount(std::int32_t count) {
    rowCount = count;
    if (ListObject* own = AsList(list)) {
        own->rowsOfServer = count;
        own->Refresh();
    }
}
void CTabList::Invalidate() {
    if (ListObject* own = AsList(list)) {
        own->model->Forget();
        own->view->viewport()->update();
    }
}
std::int32_t CTabList::GetSelRow() const {
    const ListObject* own = AsList(list);
    return own ? own->selected : kNoRow;
}
void CTabList::SelectRow(std::int32_t row) { FOListSelectRow(list, row); }
std::int64_t CTabList::FormMsgHandler(FormEventType event, std::int64_t, std::int64_t) {
    return event == kListLetter ? GetSelRow() : 0;
}
