// The main window: menus, icon bar and the area of the documents.
#pragma once

// Makes it and tells the modules; shown unless the program runs without a screen.
void OpenMainWindow();

// The commands that need the main window: new, open, tile, exit, about.
void AddMainWindowCommands();

// Whether others may work in the company files that are opened from its menu.
void ShareCompanies(bool multiUser);
