// Access letters: the underlined ones with which the keyboard reaches menu items and buttons.
#pragma once
#include <QString>
#include <vector>

// Marks a letter in each text that has none or one that an earlier text has taken: the first of a word if one
// is free. No letter stands twice; a text without a free one is left unmarked.
void GiveAccessLetters(std::vector<QString>& texts);
