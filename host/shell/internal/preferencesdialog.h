// The preferences window itself, for tests that work in it.
#pragma once
#include <QtWidgets/QDialog>

std::unique_ptr<QDialog> MakePreferencesDialog(int page, int tab);
