#pragma once
#include "host/windows/types.h"
enum class PictureKind { Icon, Bitmap, Png };
Picture LoadPicture(HINSTANCE, PictureKind, int id);  // empty when the number is unknown
Picture LoadPicture(HINSTANCE, std::string_view iconName);
// barcode of the text; empty for an empty text or one with other than ASCII characters
Picture DictionaryBitmaps(const Util::TString& text, int height);

// of the window under the pointer, until the next call; unknown number: arrow
void GCursorSetCursor(HINSTANCE, int cursor);
void GCursorSetStdCursor(int);  // 1 arrow, 3 wait
// wait cursor for a scope; nests. Also for BeginWaitCursor, EndWaitCursor
class GCursorLockStdCursor {
public:
    explicit GCursorLockStdCursor(int cursor = 3);
    ~GCursorLockStdCursor();
};
