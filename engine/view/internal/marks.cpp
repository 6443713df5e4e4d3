#include "engine/view/internal/marks.h"

#include "host/windows/pictures.h"

namespace {

constexpr int kSize = 10;  // of the triangles
constexpr int kHalf = kSize / 2;

const ZarnColor kBoxColour = CreateZarnColor(ColorRefToGlueColor(0xC9C9C9), MonoColorType::Light);
const ZarnColor kSignColour = CreateZarnColor(ColorRefToGlueColor(0x4A4A4A), MonoColorType::Dark);

int TopOf(const RECT& place) { return place.top + (place.bottom - place.top - kSize) / 2; }

}  // namespace

void DrawCurrentCellMarks(GDrawDeviceType& device, const RECT& cell) {
    const ZarnColor before = device.SetFG(kZarnFrame);
    const int top = TopOf(cell);
    for (int i = 0; i <= kHalf; ++i) {
        device.Line({cell.left - kSize + i, top + i}, {cell.left - kSize + i, top + kSize - i});
        device.Line({cell.right + kSize - i, top + i}, {cell.right + kSize - i, top + kSize - i});
    }
    device.SetFG(before);
}

void DrawCollapseMarker(GDrawDeviceType& device, const RECT& place, bool collapsed) {
    const ZarnColor before = device.SetFG(kZarnMark);
    const int left = place.left, top = TopOf(place);
    for (int i = 0; i <= kHalf; ++i) {
        if (collapsed)
            device.Line({left + i, top + i}, {left + i, top + kSize - i});
        else
            device.Line({left + i, top + 2 + i}, {left + kSize - i, top + 2 + i});
    }
    device.SetFG(before);
}

void DrawCollapseExpandBox(GDrawDeviceType& device, const RECT& box, bool collapsed, bool hasGroupTitles) {
    const int height = box.bottom - box.top;
    device.FillRect(box, kBoxColour);
    const int bar = box.top + (hasGroupTitles ? height * 5 / 6 : height * 3 / 4) - 1;
    device.FillRect({box.left + 5, bar, box.right - 5, bar + 2}, kSignColour);
    if (!collapsed) return;
    const int arm = std::min(4, box.bottom - bar - 2);
    device.FillRect({box.left + 9, bar - arm, box.left + 11, bar + 2 + arm}, kSignColour);
}

void DrawResizeClue(GDrawDeviceType& device, const RECT& title, const char* iconName) {
    device.DrawPicture(LoadPicture(HINSTANCE::Engine, iconName),
                       {title.right, (title.top + title.bottom) / 2});
}
