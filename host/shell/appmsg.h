// Things to do or say after the present event, and what happens when nothing else does.
//
// Messages run from the event loop, so never inside a modal form, a message box or a progress step.
#pragma once

#include "host/foundation/status.h"
#include "host/foundation/stringresources.h"

class AppMsg {
public:
    AppMsg();  // enters the queue; create with new, the queue deletes it
    virtual ~AppMsg();
    AppMsg(const AppMsg&) = delete;
    AppMsg& operator=(const AppMsg&) = delete;
    virtual void ProcessMsg() = 0;

    // Runs now what waits, oldest first, also what these add; sequenced messages stay.
    static void ProcessQueue(void* queue = nullptr);

    // Deletes what waits, sequenced messages too: the company file they speak of is closing.
    static void DiscardQueue();
};

// One for each turn of the event loop, strictly in order; the next starts after the last one ended.
class SequencedAppMsg : public AppMsg {};

class DelayedWarnMsg : public AppMsg {  // a warning from a string block
public:
    DelayedWarnMsg(HINSTANCE module, std::uint16_t block, std::uint16_t entry);
    void ProcessMsg() override;

private:
    HINSTANCE module;
    std::uint16_t block, entry;
};

class DelayedEdListInUseMsg : public AppMsg {  // "%1 is changing this list. Try again later."
public:
    explicit DelayedEdListInUseMsg(const Util::TString& userName);
    void ProcessMsg() override;

private:
    Util::TString userName;
};

class DelayedEdListErrorMsg : public AppMsg {  // "The list cannot be locked."
public:
    void ProcessMsg() override;
};

class IdleListener {
public:
    virtual ~IdleListener() = default;
    // count: 0 for the first call after an event. True: wants to be called again at once.
    virtual bool OnIdle(std::int32_t count) = 0;
};
void TellMeWhenNonModalIdle(IdleListener* listener);  // not owned, lives as long as the program
