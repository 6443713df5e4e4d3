// Pictures and cursors by number.
//
// There are no image files: each picture is drawn by a small function (pictures.cpp), so it is sharp at
// every scale. Engine pictures have numbers of their own; in all host modules a number means the same one.
#pragma once
#include "host/windows/types.h"

enum class PictureKind { Icon, Bitmap, Png };

// Empty when the number or name is unknown.
Picture LoadPicture(HINSTANCE, PictureKind, int id);
Picture LoadPicture(HINSTANCE, std::string_view iconName);

// Barcode of the text (Code 128). Empty for an empty text or one with other than printable ASCII characters.
Picture DictionaryBitmaps(const Util::TString& text, int height);

// Cursor of the window under the pointer, until the next call. Unknown number: arrow.
void GCursorSetCursor(HINSTANCE, int cursor);
void GCursorSetStdCursor(int);  // 1 arrow, 3 wait

// Wait cursor for a scope; nests.
class GCursorLockStdCursor {
public:
    explicit GCursorLockStdCursor(int cursor = 3);
    ~GCursorLockStdCursor();
    GCursorLockStdCursor(const GCursorLockStdCursor&) = delete;
    GCursorLockStdCursor& operator=(const GCursorLockStdCursor&) = delete;
};
