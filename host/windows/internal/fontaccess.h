// The record behind a font, and the Qt font that draws it at a resolution.
#pragma once
#include <QFont>
#include "host/windows/drawing.h"

struct FontAccess {
    static const LOGFONTA* Record(const HFONT&);  // null for an empty font
    static HFONT Make(const LOGFONTA&);
};

// Sized in whole dots of a device with this resolution.
QFont FontAtDpi(const LOGFONTA&, double dotsPerInch);
