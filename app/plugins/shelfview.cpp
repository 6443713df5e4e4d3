#include "app/plugins/shelfview.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <cmath>
#include <numbers>

#include "host/foundation/dates.h"
#include "host/foundation/qttexts.h"

namespace {

constexpr int kRowPadding = 12;
constexpr int kFavoriteRole = Qt::UserRole;
const QColor kGold(0xE8, 0xA3, 0x17);

QPolygonF Star(QPointF middle, double radius) {
    constexpr int kCorners = 10;
    constexpr double kInnerShare = 0.45;
    QPolygonF star;
    for (int corner = 0; corner < kCorners; ++corner) {
        const double angle = 2 * std::numbers::pi * corner / kCorners;
        const double reach = corner % 2 == 0 ? radius : radius * kInnerShare;
        star << middle + QPointF(reach * std::sin(angle), -reach * std::cos(angle));
    }
    return star;
}

// Roomy rows, and stars that need no font.
class RowPainter : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
        const int height = option.fontMetrics.height() + kRowPadding;
        if (index.column() == ShelfView::kStar) return {height, height};
        return {QStyledItemDelegate::sizeHint(option, index).width() + kRowPadding, height};
    }

    void paint(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override {
        QStyledItemDelegate::paint(painter, option, index);
        if (index.column() != ShelfView::kStar) return;
        const bool favorite = index.data(kFavoriteRole).toBool();
        const bool selected = option.state.testFlag(QStyle::State_Selected);
        const QColor outline = option.palette.color(selected ? QPalette::HighlightedText : QPalette::Mid);
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setPen(favorite && !selected ? kGold.darker(115) : outline);
        painter->setBrush(favorite ? QBrush(kGold) : QBrush());
        painter->drawPolygon(Star(QRectF(option.rect).center(), option.fontMetrics.height() * 0.48));
        painter->restore();
    }
};

QString WhenText(std::uint32_t time) {
    if (time == 0) return {};
    int hour = 0, minute = 0, second = 0;
    DateTimeToHMS(time, hour, minute, second);
    return ToQt(
        Util::FormatText("%s %02d:%02d", FormatDate(DateAndTimeToDate(time), kDateMon), hour, minute));
}

}  // namespace

ShelfView::ShelfView() {
    setAccessibleName("Reports");
    setColumnCount(kColumns);
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setUniformRowHeights(true);
    setAlternatingRowColors(true);
    setAllColumnsShowFocus(true);
    setItemDelegate(new RowPainter(this));
    header()->setStretchLastSection(false);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    header()->setSectionResizeMode(kTitle, QHeaderView::Stretch);

    connect(this, &QAbstractItemView::clicked, this, [this](const QModelIndex& cell) {
        if (cell.column() == kStar)
            toggleFavorite();
        else if (cell.column() == kOpen)
            open();
    });
    connect(this, &QAbstractItemView::doubleClicked, this, [this](const QModelIndex& cell) {
        if (cell.column() != kStar && cell.column() != kOpen) open();
    });
}

void ShelfView::AddRow(const OfferedReport& report) {
    auto* row = new QTreeWidgetItem(this, {QString(), ToQt(report.title), ToQt(report.group),
                                           WhenText(report.openedAt), QString("Open")});
    row->setData(kStar, kFavoriteRole, report.favorite);
    row->setData(kStar, Qt::AccessibleTextRole, report.favorite ? "Favorite" : "No favorite");
    row->setToolTip(kStar, report.favorite ? "Remove from Favorites" : "Add to Favorites");
    row->setForeground(kGroup, palette().placeholderText());
    row->setForeground(kOpened, palette().placeholderText());
    row->setForeground(kOpen, palette().link());
}

void ShelfView::Show(Shelf reports, const Look& look, const Util::TString& selectedKey, int otherwiseRow) {
    const auto isSameReport = [](const OfferedReport& a, const OfferedReport& b) {
        return a.Key() == b.Key();
    };
    const int scrolled = std::ranges::equal(reports, shown, isSameReport) ? verticalScrollBar()->value() : 0;
    clear();
    shown = std::move(reports);
    whenEmpty = look.whenEmpty;
    setColumnHidden(kGroup, !look.withGroups);
    setColumnHidden(kOpened, !look.withTimes);
    for (const OfferedReport& report : shown) AddRow(report);
    doItemsLayout();
    verticalScrollBar()->setValue(scrolled);

    const auto wanted = std::ranges::find(shown, selectedKey, &OfferedReport::Key);
    const int last = int(shown.size()) - 1;
    const int row =
        wanted != shown.end() ? int(wanted - shown.begin()) : std::min(std::max(otherwiseRow, 0), last);
    setCurrentItem(topLevelItem(row), kTitle);
    viewport()->update();
}

std::optional<OfferedReport> ShelfView::Selected() const {
    const int row = SelectedRow();
    return row >= 0 && row < std::ssize(shown) ? std::optional(shown[std::size_t(row)]) : std::nullopt;
}

void ShelfView::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) return open();
    if (event->key() == Qt::Key_Space) return toggleFavorite();
    QTreeWidget::keyPressEvent(event);
}

void ShelfView::paintEvent(QPaintEvent* event) {
    QTreeWidget::paintEvent(event);
    if (!shown.empty()) return;
    constexpr int kMargin = 40;
    QPainter painter(viewport());
    painter.setPen(palette().placeholderText().color());
    painter.drawText(viewport()->rect().adjusted(kMargin, 0, -kMargin, 0), Qt::AlignCenter | Qt::TextWordWrap,
                     whenEmpty);
}
