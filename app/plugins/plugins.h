// The program's own plug-ins: the windows and calls that the engine reaches by library and entry name.
//
// Each plug-in has a function that adds its entries to the PluginRegistry; RegisterPlugins calls them all.
// Names that nobody adds stay missing, and their windows say that they are not part of this program.
#pragma once
#include "host/windows/types.h"
class CompanyView;  // host/windows/qtbridge.h

// Once at start: the entries, and the commands that launch the windows.
void RegisterPlugins();

// For entries that build a window: `content` fills the room that the entry was given, belongs to it from now
// on and gets the keyboard. Answers what the entry is to answer.
std::int64_t FillPluginWindow(HWND room, CompanyView* content);
