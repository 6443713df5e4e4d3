// Reading the company file so that a failure cannot go unnoticed.
//
// Lists, balances and lines are read one after another and by many hands. Inside a ReadScope all of them show
// one state of the file, and whichever of them fails, the scope ends badly: what was worked out in it must
// then be thrown away, and the user told.
#pragma once
#include "host/foundation/texts.h"

class ReadScope {
public:
    ReadScope();
    ~ReadScope();
    ReadScope(const ReadScope&) = delete;
    ReadScope& operator=(const ReadScope&) = delete;

    // Nothing has failed so far.
    [[nodiscard]] bool IsSound() const;
    // The same, and lets go of the state. Scopes nest: a failure counts for all that are open.
    [[nodiscard]] bool End();

private:
    bool begun;
    bool sound = true;
};

// For what SQL did not notice: the rows are there, but cannot be used.
void NoteReadFailure(const Util::TString& reason);

// Why reading failed since the outermost scope began; empty when it did not, or when somebody has taken the
// reason already to tell the user.
Util::TString TakeReadFailure();
