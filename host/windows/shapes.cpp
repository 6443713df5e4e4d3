// Rectangles and hit regions.
#include <QRegion>

#include "host/windows/drawing.h"
#include "host/windows/internal/windowrecord.h"

bool IsRectEmpty(const RECT& r) { return r.right <= r.left || r.bottom <= r.top; }

bool PtInRect(const RECT& r, Point at) {
    return at.x >= r.left && at.x < r.right && at.y >= r.top && at.y < r.bottom;
}

RECT InflateRect(RECT r, int dx, int dy) { return {r.left - dx, r.top - dy, r.right + dx, r.bottom + dy}; }

RECT IntersectRect(const RECT& a, const RECT& b) {
    const RECT common{std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                      std::min(a.bottom, b.bottom)};
    return IsRectEmpty(common) ? RECT{} : common;
}

RECT UnionRect(const RECT& a, const RECT& b) {
    if (IsRectEmpty(a)) return IsRectEmpty(b) ? RECT{} : b;
    if (IsRectEmpty(b)) return a;
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
            std::max(a.bottom, b.bottom)};
}

int MulDiv(int value, int times, int by) {
    if (by == 0) return -1;
    const std::int64_t product = std::int64_t(value) * times;
    const std::int64_t half = std::abs(std::int64_t(by)) / 2;
    const bool negative = (product < 0) != (by < 0);
    const std::int64_t size = (std::abs(product) + half) / std::abs(std::int64_t(by));
    return int(negative ? -size : size);
}

struct Region::Shape {
    QRegion points;
};

Region Region::OfRect(const RECT& r) {
    Region region;
    region.shape = std::make_shared<const Shape>(Shape{QRegion(ToQRect(r))});
    return region;
}

Region Region::OfPolygon(std::span<const Point> corners) {
    QPolygon polygon;
    for (const Point corner : corners) polygon << QPoint(corner.x, corner.y);
    Region region;
    region.shape = std::make_shared<const Shape>(Shape{QRegion(polygon, Qt::WindingFill)});
    return region;
}

bool Region::IsEmpty() const { return !shape || shape->points.isEmpty(); }
bool Region::Contains(Point at) const { return shape && shape->points.contains(QPoint(at.x, at.y)); }

void Region::Unite(const Region& other) {
    if (other.IsEmpty()) return;
    shape =
        IsEmpty() ? other.shape : std::make_shared<const Shape>(Shape{shape->points | other.shape->points});
}
