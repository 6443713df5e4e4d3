// Texts on their way to Qt and back, for the sources of the host and the program.
#pragma once
#include <QString>

#include "host/foundation/texts.h"

inline QString ToQt(const Util::TString& text) {
    return QString::fromUtf8(text.c_str(), qsizetype(text.Length()));
}
inline Util::TString FromQt(const QString& text) { return Util::TString(text.toStdString()); }
