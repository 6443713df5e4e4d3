#include "host/windows/pictures.h"

#include <QApplication>
#include <QPainter>
#include <QPainterPath>

#include "host/windows/drawing.h"
#include "host/windows/qtbridge.h"

namespace {

using PaintPicture = void (*)(QPainter&);

struct PictureSource {
    int width, height;
    std::function<void(QPainter&)> paint;
};

const QColor kInk(74, 74, 74), kPaper(255, 255, 255), kLines(150, 150, 150), kAccent(51, 102, 204),
    kGreen(60, 160, 80), kYellow(250, 205, 70);

// Where a picture stands on a button or a header: they are dark on a dark desktop.
QColor ButtonInk() { return QApplication::palette().color(QPalette::ButtonText); }

void Stroke(QPainter& p, const QColor& color, double width, std::initializer_list<QPointF> points) {
    p.setPen(QPen(color, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    p.setBrush(Qt::NoBrush);
    p.drawPolyline(std::data(points), int(points.size()));
}

void Solid(QPainter& p, const QColor& color, std::initializer_list<QPointF> corners) {
    p.setPen(Qt::NoPen);
    p.setBrush(color);
    p.drawPolygon(std::data(corners), int(corners.size()));
}

// --- icons

void DropArrow(QPainter& p) { Solid(p, kInk, {{8, 12}, {24, 12}, {16, 22}}); }
void Diamond(QPainter& p) { Solid(p, kInk, {{5, 1}, {9, 5}, {5, 9}, {1, 5}}); }

void Grip(QPainter& p) {
    for (int x : {3, 6}) {
        for (int y : {1, 4, 7}) p.fillRect(x, y, 2, 2, kLines);
    }
}

void ThreeBars(QPainter& p) {
    p.fillRect(2, 8, 3, 6, kAccent);
    p.fillRect(6, 3, 3, 11, kGreen);
    p.fillRect(10, 6, 3, 8, kYellow);
}

void Sheet(QPainter& p) {
    p.setPen(kInk);
    p.setBrush(kPaper);
    p.drawRect(QRectF(2.5, 1.5, 11, 13));
    for (int y : {4, 7, 10}) p.fillRect(5, y, 6, 1, kAccent);
}

void SheetWithStar(QPainter& p) {
    Sheet(p);
    Solid(p, kYellow,
          {{11, 8},
           {12.2, 11},
           {15, 11},
           {12.8, 13},
           {13.6, 16},
           {11, 14},
           {8.4, 16},
           {9.2, 13},
           {7, 11},
           {9.8, 11}});
}

// --- header alignment: a page whose heading stands left, right or centred

void Page(QPainter& p, std::initializer_list<int> headingStarts) {
    p.setPen(kInk);
    p.setBrush(kPaper);
    p.drawRect(QRectF(0.5, 0.5, 95, 63));
    int y = 6;
    for (const int x : headingStarts) {
        p.fillRect(x, y, 30, 3, kInk);
        y += 6;
    }
    for (y = 30; y < 60; y += 6) p.fillRect(8, y, 80, 1, kLines);
}
void PageStandard(QPainter& p) {
    Page(p, {33, 33, 33});
    p.fillRect(8, 6, 14, 2, kLines);
}
void PageLeft(QPainter& p) { Page(p, {8, 8, 8}); }
void PageRight(QPainter& p) { Page(p, {58, 58, 58}); }
void PageCentred(QPainter& p) { Page(p, {33, 33, 33}); }

// --- order marks

void SortMark(QPainter& p, const char* first, const char* second) {
    QFont font("Liberation Sans");
    font.setPixelSize(8);
    p.setFont(font);
    p.setPen(ButtonInk());
    p.drawText(QPointF(1, 7), first);
    p.drawText(QPointF(1, 15), second);
    Stroke(p, kAccent, 1.2, {{11.5, 2}, {11.5, 14}});
    Stroke(p, kAccent, 1.2, {{9, 11}, {11.5, 14}, {14, 11}});
}
void SortUp(QPainter& p) { SortMark(p, "A", "Z"); }
void SortDown(QPainter& p) { SortMark(p, "Z", "A"); }
void NoMark(QPainter&) {}
void HeaderUp(QPainter& p) { Solid(p, ButtonInk(), {{1, 6}, {8, 6}, {4.5, 2}}); }
void HeaderDown(QPainter& p) { Solid(p, ButtonInk(), {{1, 3}, {8, 3}, {4.5, 7}}); }
void HeaderCheck(QPainter& p) { Stroke(p, ButtonInk(), 1.6, {{3, 7}, {5.5, 10}, {10.5, 3}}); }

// --- comments

void ChevronsDown(QPainter& p) {
    Stroke(p, kInk, 1.8, {{6, 6}, {10.5, 10}, {15, 6}});
    Stroke(p, kInk, 1.8, {{6, 12}, {10.5, 16}, {15, 12}});
}
void ChevronsUp(QPainter& p) {
    Stroke(p, kInk, 1.8, {{6, 10}, {10.5, 6}, {15, 10}});
    Stroke(p, kInk, 1.8, {{6, 16}, {10.5, 12}, {15, 16}});
}
void Bubble(QPainter& p, const QColor& line, const QColor& fill) {
    QPainterPath path;
    path.addRoundedRect(QRectF(1, 1, 14, 10), 3, 3);
    QPainterPath tail;
    tail.addPolygon(QPolygonF({{4, 10}, {4, 15}, {9, 10}}));
    p.setPen(line);
    p.setBrush(fill);
    p.drawPath(path.united(tail));
}
void GreenBubble(QPainter& p) { Bubble(p, kGreen, kGreen); }
void OutlinedBubble(QPainter& p) { Bubble(p, kInk, kPaper); }
void YellowBubble(QPainter& p) { Bubble(p, kInk, kYellow); }

// --- budget layouts: accounts or classes down, months, classes or jobs across

void BudgetTable(QPainter& p, const char* down, std::initializer_list<const char*> across) {
    QFont font("Liberation Sans");
    font.setPixelSize(10);
    p.setFont(font);
    p.fillRect(0, 0, 200, 120, kPaper);
    p.fillRect(0, 0, 200, 18, QColor(230, 236, 246));
    p.setPen(kInk);
    int x = 74;
    for (const char* title : across) {
        p.drawText(QPointF(x, 13), title);
        x += 42;
    }
    for (int row = 1; row <= 5; ++row) {
        p.drawText(QPointF(6, 13 + row * 18), QString("%1 %2").arg(down).arg(row));
        p.fillRect(0, 18 * row, 200, 1, kLines);
    }
    for (int line = 68; line < 200; line += 42) p.fillRect(line, 0, 1, 120, kLines);
    p.setPen(kLines);
    p.drawRect(QRectF(0.5, 0.5, 199, 119));
}
void AccountsByMonth(QPainter& p) { BudgetTable(p, "Account", {"Jan", "Feb", "Mar"}); }
void AccountsByClass(QPainter& p) { BudgetTable(p, "Account", {"Class A", "Class B", "Class C"}); }
void AccountsByJob(QPainter& p) { BudgetTable(p, "Account", {"Job 1", "Job 2", "Job 3"}); }
void ClassesByMonth(QPainter& p) { BudgetTable(p, "Class", {"Jan", "Feb", "Mar"}); }
void JobsByMonth(QPainter& p) { BudgetTable(p, "Job", {"Jan", "Feb", "Mar"}); }

struct NumberedPicture {
    bool engine;
    PictureKind kind;
    int number, width, height;
    PaintPicture paint;
};
constexpr auto kIcon = PictureKind::Icon;
constexpr auto kBitmap = PictureKind::Bitmap;
constexpr auto kPng = PictureKind::Png;
constexpr NumberedPicture kNumbered[] = {
    {true, kIcon, 10064, 16, 16, ThreeBars},
    {true, kBitmap, 1006, 96, 64, PageStandard},
    {true, kBitmap, 1008, 96, 64, PageLeft},
    {true, kBitmap, 1010, 96, 64, PageRight},
    {true, kBitmap, 1012, 96, 64, PageCentred},
    {true, kBitmap, 3300, 16, 16, SortUp},
    {true, kBitmap, 3302, 16, 16, SortDown},
    {true, kBitmap, 5229, 21, 23, ChevronsDown},
    {true, kBitmap, 5230, 21, 23, ChevronsUp},
    {true, kBitmap, 5231, 16, 17, GreenBubble},
    {true, kPng, 5233, 16, 17, OutlinedBubble},
    {true, kPng, 5234, 16, 17, YellowBubble},
    {false, kIcon, 1128, 16, 16, Sheet},
    {false, kIcon, 10135, 16, 16, SheetWithStar},
    {false, kIcon, 10152, 16, 16, SheetWithStar},
    {false, kIcon, 10175, 16, 16, Sheet},
    {false, kIcon, 10176, 16, 16, Sheet},
    {false, kIcon, 10182, 16, 16, Sheet},
    {false, kIcon, 10185, 16, 16, Sheet},
    {false, kIcon, 10232, 16, 16, Sheet},
    {false, kBitmap, 1344, 9, 9, NoMark},
    {false, kBitmap, 1108, 9, 9, HeaderUp},
    {false, kBitmap, 1110, 9, 9, HeaderDown},
    {false, kBitmap, 2011, 13, 13, HeaderCheck},
    {false, kBitmap, 12160, 200, 120, AccountsByMonth},
    {false, kBitmap, 12161, 200, 120, AccountsByClass},
    {false, kBitmap, 12162, 200, 120, ClassesByMonth},
    {false, kBitmap, 12163, 200, 120, AccountsByJob},
    {false, kBitmap, 12164, 200, 120, JobsByMonth},
};

struct NamedPicture {
    std::string_view name;
    int width, height;
    PaintPicture paint;
};
constexpr NamedPicture kNamed[] = {
    {"DWNARROW", 32, 32, DropArrow},
    {"SIZECLUE", 10, 10, Diamond},
    {"GRIPPER", 10, 10, Grip},
};

}  // namespace

struct PictureAccess {
    static Picture Make(PictureSource source) {
        Picture picture;
        picture.data = std::make_shared<const PictureSource>(std::move(source));
        return picture;
    }
    static const PictureSource* Source(const Picture& picture) {
        return static_cast<const PictureSource*>(picture.data.get());
    }
};

bool Picture::IsEmpty() const { return data == nullptr; }
int Picture::Width() const { return IsEmpty() ? 0 : PictureAccess::Source(*this)->width; }
int Picture::Height() const { return IsEmpty() ? 0 : PictureAccess::Source(*this)->height; }

Picture LoadPicture(HINSTANCE module, PictureKind kind, int id) {
    for (const NumberedPicture& picture : kNumbered) {
        if (picture.engine == (module == HINSTANCE::Engine) && picture.kind == kind && picture.number == id) {
            return PictureAccess::Make({picture.width, picture.height, picture.paint});
        }
    }
    return {};
}

Picture LoadPicture(HINSTANCE, std::string_view iconName) {
    for (const NamedPicture& picture : kNamed) {
        if (picture.name == iconName)
            return PictureAccess::Make({picture.width, picture.height, picture.paint});
    }
    return {};
}

QPixmap PixmapOf(const Picture& picture, double scale) {
    const PictureSource* source = PictureAccess::Source(picture);
    if (!source) return {};
    QPixmap pixmap((QSizeF(source->width, source->height) * scale).toSize().expandedTo({1, 1}));
    pixmap.setDevicePixelRatio(scale);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.setRenderHint(QPainter::Antialiasing);
    source->paint(painter);
    return pixmap;
}

// --- barcodes

namespace {

// Code 128: widths of bars and spaces in turn, for the values 0 to 105; the stop sign has one bar more.
constexpr std::string_view kCode128[] = {
    "212222", "222122", "222221", "121223", "121322", "131222", "122213", "122312", "132212", "221213",
    "221312", "231212", "112232", "122132", "122231", "113222", "123122", "123221", "223211", "221132",
    "221231", "213212", "223112", "312131", "311222", "321122", "321221", "312212", "322112", "322211",
    "212123", "212321", "232121", "111323", "131123", "131321", "112313", "132113", "132311", "211313",
    "231113", "231311", "112133", "112331", "132131", "113123", "113321", "133121", "313121", "211331",
    "231131", "213113", "213311", "213131", "311123", "311321", "331121", "312113", "312311", "332111",
    "314111", "221411", "431111", "111224", "111422", "121124", "121421", "141122", "141221", "112214",
    "112412", "122114", "122411", "142112", "142211", "241211", "221114", "413111", "241112", "134111",
    "111242", "121142", "121241", "114212", "124112", "124211", "411212", "421112", "421211", "212141",
    "214121", "412121", "111143", "111341", "131141", "114113", "114311", "411113", "411311", "113141",
    "114131", "311141", "411131", "211412", "211214", "211232"};
constexpr std::string_view kStopSign = "2331112";
constexpr int kStartB = 104, kCheckModulo = 103, kQuietZone = 10;

// Bars and spaces of the whole sign, one width each. Empty when a character cannot be written.
std::string BarWidths(std::string_view text) {
    int check = kStartB, place = 0;
    std::string widths(kCode128[kStartB]);
    for (const char c : text) {
        if (c < 32 || c > 126) return {};
        const int value = c - 32;
        check += ++place * value;
        widths += kCode128[value];
    }
    return widths.append(kCode128[check % kCheckModulo]).append(kStopSign);
}

}  // namespace

Picture DictionaryBitmaps(const Util::TString& text, int height) {
    const std::string widths = text.IsEmpty() ? std::string() : BarWidths(text);
    if (widths.empty() || height <= 0) return {};
    int modules = 2 * kQuietZone;
    for (const char width : widths) modules += width - '0';
    const auto paint = [widths, height](QPainter& p) {
        p.setRenderHint(QPainter::Antialiasing, false);
        int x = kQuietZone;
        bool bar = true;
        for (const char width : widths) {
            if (bar) p.fillRect(x, 0, width - '0', height, Qt::black);
            x += width - '0';
            bar = !bar;
        }
    };
    return PictureAccess::Make({modules, height, paint});
}
