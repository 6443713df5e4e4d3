#pragma once
#include "host/foundation/stringresources.h"
// a value. Numbers are never given twice: the handle of a destroyed window stays dead
struct HWND {
    std::uint32_t id = 0;  // 0 = none
    explicit operator bool() const { return id != 0; }
    auto operator<=>(const HWND&) const = default;
};
struct Point {
    int x = 0, y = 0;
    auto operator<=>(const Point&) const = default;
};
// right and bottom lie outside
struct RECT {
    std::int32_t left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const RECT&) const = default;
};
enum WindowsMessageTag : std::uint32_t;  // messages.h
// 0 to 0xFFFF
struct GlueColorTag {
    std::uint16_t red = 0, green = 0, blue = 0;
    bool operator==(const GlueColorTag&) const = default;
};
using COLORREF = std::uint32_t;  // 0x00BBGGRR
using ZarnColor = std::int32_t;  // a colour number: table in drawing.h
enum : ZarnColor {
    kZarnNone = 0,
    kZarnMark = 1,
    kZarnFloor = 2,
    kZarnBackground = 12,
    kZarnText = 13,
    kZarnNegative = 15,
    kZarnScrollStrip = 16,
    kZarnFrame = 27,
    kZarnThemeText = 66,
    kZarnTitleBand = 65533
};
class Picture {  // shared value, sharp at every scale; made by pictures.h
public:
    Picture() = default;
    bool IsEmpty() const;
    int Width() const;
    int Height() const;

private:
    std::shared_ptr<const void> data;
};
