#pragma once
#include "host/foundation/stringresources.h"
enum ProgressOption { kProgressBar = 1, kProgressCancel = 8, kProgressLongText = 16 };
// total 0: only "busy"
void DoWorking(HINSTANCE, std::uint32_t total, int block = 0, int entry = 0, int options = 0);
void DoWorking(const Util::TString& title, const Util::TString& text, std::uint32_t total, int options);
// false: forward by steps; true: to that position. Answers false once the user cancelled
bool Percent(std::uint32_t steps, bool absolute);
void EndWorking();   // must follow every DoWorking, on every way out
bool UserAborted();  // the box open now, or the last one, was cancelled
// the pair as a scope
struct Working {
    template <class... A>
    explicit Working(A&&...);
    ~Working();
};
// words in the status line while a report is made; "" clears it
void SetWorkingTitle(const Util::TString&);

// a small box without a bar
struct ProgressMessage {
    explicit ProgressMessage(const Util::TString& text);
    ~ProgressMessage();
};
void DestroyProgressMessage(ProgressMessage*);  // null allowed

class ProgressDisplay {  // drawn by host/windows
public:
    virtual ~ProgressDisplay() = default;
    virtual void Show(const Util::TString& title, const Util::TString& text, bool canCancel) = 0;
    virtual bool Step(double share) = 0;  // 0 to 1, negative = unknown; false: cancelled
    virtual void Hide() = 0;
    virtual void StatusText(const Util::TString&) = 0;
};
void SetProgressDisplay(std::unique_ptr<ProgressDisplay>);  // none: nothing is shown, nobody cancels
