#pragma once
#include "host/foundation/status.h"
#include "host/foundation/stringresources.h"
class AppMsg {  // a thing to do or say after the present event
public:
    AppMsg();  // enters the queue; create with new, the queue deletes it
    virtual ~AppMsg();
    virtual void ProcessMsg() = 0;
    // runs now what waits, oldest first, also what these add; not sequenced messages
    static void ProcessQueue(void* queue = nullptr);
};
// one per turn of the event loop, strictly in order; the next starts after the last one ended
class SequencedAppMsg : public AppMsg {};

class DelayedWarnMsg : public AppMsg {
public:  // warning from a string block
    DelayedWarnMsg(HINSTANCE, std::uint16_t block, std::uint16_t entry);
    void ProcessMsg() override;
};
// "%1 is changing this list. Try again later."
class DelayedEdListInUseMsg : public AppMsg {
public:
    explicit DelayedEdListInUseMsg(const Util::TString& userName);
    void ProcessMsg() override;
};
// "The list cannot be locked."
class DelayedEdListErrorMsg : public AppMsg {
public:
    void ProcessMsg() override;
};

// true: wants more
class IdleListener {
public:
    virtual ~IdleListener() = default;
    virtual bool OnIdle(std::int32_t count) = 0;
};
// not owned, lives as long as the program
void TellMeWhenNonModalIdle(IdleListener*);
class CMainFrame;  // host/windows
// called at once when the frame exists already
void TellMeWhenTheMainFrameIsCreated(void (*proc)(CMainFrame*));
