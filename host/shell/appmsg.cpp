#include "host/shell/appmsg.h"

#include <deque>

#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"

namespace {

// Never destroyed: messages may be static objects' last wish.
std::deque<AppMsg*>& Queue() {
    static auto& queue = *new std::deque<AppMsg*>;
    return queue;
}

bool sequencedIsRunning = false;
bool sequencedIsAskedFor = false;

bool IsSequenced(const AppMsg* message) { return dynamic_cast<const SequencedAppMsg*>(message) != nullptr; }

// Takes the first message of a kind out of the queue; null: none.
std::unique_ptr<AppMsg> Take(bool sequenced) {
    auto& queue = Queue();
    const auto found =
        std::ranges::find_if(queue, [&](const AppMsg* message) { return IsSequenced(message) == sequenced; });
    if (found == queue.end()) return nullptr;
    std::unique_ptr<AppMsg> message(*found);
    queue.erase(found);
    return message;
}

void Run(AppMsg& message) {
    try {
        message.ProcessMsg();
    } catch (const std::exception& error) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "A message failed: %s", error.what());
    }
}

void RunNextSequenced();

// Only one such task waits, so that what a message posted is delivered before the next message runs.
void AskForNextSequenced() {
    if (!std::exchange(sequencedIsAskedFor, true)) PostTask(RunNextSequenced);
}

void RunNextSequenced() {
    sequencedIsAskedFor = false;
    if (sequencedIsRunning) return;  // inside its own event loop: it asks for the next one when it ends
    const std::unique_ptr<AppMsg> message = Take(true);
    if (!message) return;
    sequencedIsRunning = true;
    Run(*message);
    sequencedIsRunning = false;
    AskForNextSequenced();
}

std::vector<IdleListener*>& IdleListeners() {
    static std::vector<IdleListener*> listeners;
    return listeners;
}

bool AskIdleListeners(std::int32_t count) {
    bool more = false;
    const std::vector<IdleListener*> present = IdleListeners();
    for (IdleListener* listener : present) more = listener->OnIdle(count) || more;
    return more;
}

}  // namespace

AppMsg::AppMsg() {
    Queue().push_back(this);
    PostTask([] {
        ProcessQueue();
        AskForNextSequenced();
    });
}

AppMsg::~AppMsg() { std::erase(Queue(), this); }

void AppMsg::ProcessQueue(void*) {
    while (const std::unique_ptr<AppMsg> message = Take(false)) Run(*message);
}

void AppMsg::DiscardQueue() {
    while (!Queue().empty()) delete Queue().front();  // which takes itself out
}

DelayedWarnMsg::DelayedWarnMsg(HINSTANCE itsModule, std::uint16_t itsBlock, std::uint16_t itsEntry)
    : module(itsModule), block(itsBlock), entry(itsEntry) {}
void DelayedWarnMsg::ProcessMsg() { WarnMsgO(MsgText(module, block, entry)); }

DelayedEdListInUseMsg::DelayedEdListInUseMsg(const Util::TString& itsUser) : userName(itsUser) {}
void DelayedEdListInUseMsg::ProcessMsg() {
    WarnMsgO(MsgText("%1 is changing this list. Try again later.").Arg(userName));
}

void DelayedEdListErrorMsg::ProcessMsg() { WarnMsgO("The list cannot be locked."); }

void TellMeWhenNonModalIdle(IdleListener* listener) {
    if (IdleListeners().empty()) SetIdleHandler(AskIdleListeners);
    IdleListeners().push_back(listener);
}
