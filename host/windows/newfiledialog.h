// Dialogs for places where nothing is yet, and where dialogs begin. Like all file dialogs they count as
// cancelled headless.
#pragma once
#include "host/windows/dialogs.h"

// Dialogs for files with this ending begin there, until the user chooses one elsewhere. All others begin
// where he was last in any of them.
void SetDialogFolder(const char* ending, const Util::TString& folder);

// As DoFileSaveDlg, for files that never replace another: nobody is asked whether they may.
std::optional<Util::TString> AskForNewFile(HWND owner, const Util::TString& title,
                                           const Util::TString& proposedName, const FileFilter&,
                                           const Util::TString& extension);

// As DoFileSaveDlg, with several kinds of files to choose from. Each has one pattern, which is its ending.
std::optional<Util::TString> AskForFileOf(const std::vector<FileFilter>& kinds, HWND owner,
                                          const Util::TString& title, const Util::TString& proposedName);

// An existing folder; `present` is shown first.
std::optional<Util::TString> AskForFolder(HWND owner, const Util::TString& title,
                                          const Util::TString& present);
