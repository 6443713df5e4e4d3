// What the window headers share: handles, places, colours and pictures.
//
// All of them are plain values. A handle names a window for good: numbers are never given twice, so
// the handle of a destroyed window stays dead and every call accepts it without effect.
#pragma once
#include "host/foundation/stringresources.h"

struct HWND {
    std::uint32_t id = 0;  // 0 = none
    explicit operator bool() const { return id != 0; }
    auto operator<=>(const HWND&) const = default;
};

struct Point {
    int x = 0, y = 0;
    auto operator<=>(const Point&) const = default;
};

// Right and bottom lie outside.
struct RECT {
    std::int32_t left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const RECT&) const = default;
};

enum WindowsMessageTag : std::uint32_t;  // messages.h

// Each channel runs from 0 to 0xFFFF.
struct GlueColorTag {
    std::uint16_t red = 0, green = 0, blue = 0;
    bool operator==(const GlueColorTag&) const = default;
};

using COLORREF = std::uint32_t;  // 0x00BBGGRR

// A colour number. Those below 0x01000000 are the fixed palette, whose table stands in colors.cpp;
// a made colour carries its red, green and blue in the number.
using ZarnColor = std::int32_t;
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

// A small picture, sharp at every scale because it is drawn by code. Made by pictures.h.
class Picture {
public:
    Picture() = default;
    bool IsEmpty() const;
    int Width() const;
    int Height() const;

private:
    friend struct PictureAccess;
    std::shared_ptr<const void> data;
};
