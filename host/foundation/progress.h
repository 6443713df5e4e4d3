// Telling the user that work takes a while, and learning that he does not want to wait for its end.
//
// Begin with DoWorking, call Percent as often as you like, end with EndWorking on every way out (Working does
// both). Calls nest: only the outermost box is seen, an inner one changes its text. The box appears after
// half a second; without a display it is a line on the terminal, if there is one, and nobody cancels.
#pragma once

#include "host/foundation/stringresources.h"

enum ProgressOption { kProgressBar = 1, kProgressCancel = 8, kProgressLongText = 16 };

// total 0: only "busy".
void DoWorking(HINSTANCE module, std::uint32_t total, int block = 0, int entry = 0, int options = 0);
void DoWorking(const Util::TString& title, const Util::TString& text, std::uint32_t total, int options);

// absolute false: forward by steps; true: to that position. Answers false once the user cancelled.
bool Percent(std::uint32_t steps, bool absolute);
void EndWorking();

// Whether the box open now, or the last one, was cancelled. Only a box that allows it can be.
bool UserAborted();

struct Working {
    template <class... A>
    explicit Working(A&&... args) {
        DoWorking(std::forward<A>(args)...);
    }
    ~Working() { EndWorking(); }
    Working(const Working&) = delete;
    Working& operator=(const Working&) = delete;
};

// Words in the status line while a report is made; "" clears them.
void SetWorkingTitle(const Util::TString& title);

// A small box without a bar that is there at once and for as long as the object lives.
struct ProgressMessage {
    explicit ProgressMessage(const Util::TString& text);
    ~ProgressMessage();
    ProgressMessage(const ProgressMessage&) = delete;
    ProgressMessage& operator=(const ProgressMessage&) = delete;
};
void DestroyProgressMessage(ProgressMessage* message);  // null allowed

// What draws the box. While it refreshes it serves nothing but painting and its own Cancel button.
class ProgressDisplay {
public:
    virtual ~ProgressDisplay() = default;
    virtual void Show(const Util::TString& title, const Util::TString& text, bool canCancel) = 0;
    virtual bool Step(double share) = 0;  // 0 to 1, negative = unknown; false: cancelled
    virtual void Hide() = 0;
    virtual void StatusText(const Util::TString& text) = 0;
};
// Answers the one before.
std::unique_ptr<ProgressDisplay> SetProgressDisplay(std::unique_ptr<ProgressDisplay> display);
