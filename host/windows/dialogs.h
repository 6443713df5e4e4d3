// Message boxes, one-time messages, and the dialogs for files and fonts.
//
// What a box says is a MsgText: a number of the message file, an entry of a string block, or finished words.
// Headless no box appears: the text goes to the log and to the MessageCollector, and the answer is the one
// the message file names for unattended runs.
#pragma once
#include "host/foundation/status.h"
#include "host/windows/drawing.h"

class MsgText {
public:
    struct Button {
        int answer;
        Util::TString label;
    };
    static constexpr int kOk = 51;  // its answer

    MsgText(Util::TString finished);
    MsgText(const char* finished);
    // Number of the message file (resources/messages.txt); unknown there: that entry of the main window's
    // string blocks 2000, 2001, 2003.
    MsgText(int hostMessage);
    MsgText(HINSTANCE, int block, int entry);

    // Replaces %1, then %2 ...
    MsgText& Arg(const Util::TString&);

    Util::TString Text() const;
    const Util::TString& Title() const { return title; }  // empty: the program's name
    const std::vector<Button>& Buttons() const { return buttons; }
    int UnattendedAnswer() const { return unattended; }

private:
    Util::TString pattern, title;
    std::vector<Util::TString> args;
    std::vector<Button> buttons;  // none: OK
    int unattended;
};

using CallPlace = const Util::SourceContext&;  // for the log; callers leave it out

// One OK button. All boxes return after the user closed them.
void WarnMsgO(const MsgText&, CallPlace = Util::Here::current());
void WZWarnMsgO(const MsgText&, CallPlace = Util::Here::current());
void WZWarnMsgO3(const MsgText&, CallPlace = Util::Here::current());
void WZInfoMsgO(const MsgText&, CallPlace = Util::Here::current());

// A help id adds a Help button that leaves the box open; "" and "HAP_NO_HAP_ID" add none.
void InfoMsgWithHelpEx0(const MsgText&, const MsgText& title, const Util::TString& helpId,
                        CallPlace = Util::Here::current());

// Answers the number of the chosen button.
int WZActionMessageO(const MsgText&, CallPlace = Util::Here::current());
int WZActionMessageWithHelpO(const MsgText&, const Util::TString& helpId, CallPlace = Util::Here::current());

enum class YNC_Tag { No = 0, Yes = 1, Cancel = 2 };

// Questions that are asked in the name of the place where the object was made. Headless the answer is No.
class MessageContextContainer {
public:
    explicit MessageContextContainer(CallPlace = Util::Here::current());
    void InfoMsgO(const MsgText&, const MsgText& title = "") const;
    void InfoMsgOHTML(const MsgText& title,
                      const Util::TString& html) const;  // callers escape what users typed
    bool YesNoMsgO(const MsgText& title, const MsgText&) const;
    YNC_Tag YesNoCancelMsgO(const MsgText& title, const MsgText&) const;

private:
    Util::SourceContext place;
};

// Messages with a box "Do not show this again". Ticked with any answer but cancel, the answer is kept in the
// settings and given from then on without showing. Headless runs neither show nor keep.
int OneTimeMessage(int message);           // 0 cancel, 1 yes or go on, 2 no
bool OneTimeMessageAsked(int message);     // answered for good
void SetOneTimeMessageAsked(int message);  // without showing it

struct ShownMessage {
    Util::TString title, text;
    int answer = 0;
};

// While one lives, it keeps what boxes said; the innermost one gets it.
class MessageCollector {
public:
    MessageCollector();
    ~MessageCollector();
    MessageCollector(const MessageCollector&) = delete;
    MessageCollector& operator=(const MessageCollector&) = delete;
    const std::vector<ShownMessage>& Messages() const { return messages; }
    void Keep(ShownMessage);

private:
    MessageCollector* outer;
    std::vector<ShownMessage> messages;
};

// --- files. Headless every dialog counts as cancelled

struct FileFilter {
    Util::TString name, patterns;  // "*.WZW;*.WZA", any letter case
};

std::optional<Util::TString> DoFileOpenDlg(HWND owner, const Util::TString& title,
                                           const std::vector<FileFilter>&, const Util::TString& extension,
                                           const Util::TString& helpId);

// Several files at once; empty = cancelled.
std::vector<Util::TString> DoFilesOpenDlg(HWND owner, const Util::TString& title,
                                          const std::vector<FileFilter>&);

// Asks before it replaces a file.
std::optional<Util::TString> DoFileSaveDlg(HWND owner, const Util::TString& title,
                                           const Util::TString& proposedName, const FileFilter&,
                                           const Util::TString& extension);

// False: cancelled, nothing changed. Sizes are in points.
bool ChooseFontDialog(HWND owner, const Util::TString& title, LOGFONTA&, COLORREF&);
