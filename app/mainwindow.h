// The main window: menus, icon bar and the area of the documents.
#pragma once

#include "host/foundation/texts.h"

// Makes it and tells the modules; shown unless the program runs without a screen.
void OpenMainWindow();

// The commands that need the main window: new, open, tile, exit, about.
void AddMainWindowCommands();

// The user who opens company files from its menu. Empty: the owner of each.
void OpenCompaniesAs(const Util::TString& user, bool multiUser);
