// A field for a folder: typed, or chosen with the button beside it.
#pragma once
#include <QWidget>

#include "host/foundation/texts.h"
class QLineEdit;

class FolderField : public QWidget {
public:
    FolderField();
    Util::TString Folder() const;                 // a full path
    void SetFolder(const Util::TString& folder);  // empty: the user's documents
    bool CheckExists();                           // false: the user is told

private:
    QLineEdit* typed;
};
