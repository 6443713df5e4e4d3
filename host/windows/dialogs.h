#pragma once
#include "host/foundation/status.h"
#include "host/windows/drawing.h"
class MsgText {  // what a box says
public:
    MsgText(Util::TString finished);
    MsgText(const char* finished);
    // number of the table below; unknown there: that entry of host string blocks 2000, 2001, 2003
    MsgText(int hostMessage);
    MsgText(HINSTANCE, int block, int entry);  // string block entry
    MsgText& Arg(const Util::TString&);        // replaces %1, then %2 ...
};
using CallPlace = const Util::SourceContext&;  // for the log; callers leave it out
// one OK button; returns after the user closed it, like all boxes
void WarnMsgO(const MsgText&, CallPlace = Util::Here::current());
void WZWarnMsgO(const MsgText&, CallPlace = Util::Here::current());  // the same; so are:
void WZWarnMsgO3(const MsgText&, CallPlace = Util::Here::current());
void WarnMsgNativeO(int hostBlock, int entry, CallPlace = Util::Here::current());
void WZInfoMsgO(const MsgText&, CallPlace = Util::Here::current());
void InfoMsgWithHelpEx0(const MsgText&, const MsgText& title, const Util::TString& helpId,
                        CallPlace = Util::Here::current());
// number of the chosen button
int WZActionMessageO(const MsgText&, CallPlace = Util::Here::current());
int WZActionMessageWithHelpO(const MsgText&, const Util::TString& helpId, CallPlace = Util::Here::current());
enum class YNC_Tag { No = 0, Yes = 1, Cancel = 2 };
class MessageContextContainer {
public:
    explicit MessageContextContainer(CallPlace = Util::Here::current());
    void InfoMsgO(const MsgText&, const MsgText& title = "") const;
    // callers escape what users typed
    void InfoMsgOHTML(const MsgText& title, const Util::TString& html) const;
    bool YesNoMsgO(const MsgText& title, const MsgText&) const;
    YNC_Tag YesNoCancelMsgO(const MsgText& title, const MsgText&) const;
};
int OneTimeMessage(int message);           // 0 cancel, 1 yes or go on, 2 no
bool OneTimeMessageAsked(int message);     // answered for good
void SetOneTimeMessageAsked(int message);  // without showing it

struct ShownMessage {
    Util::TString title, text;
    int answer = 0;
};
// while one lives, it keeps what boxes said; the innermost one gets it
class MessageCollector {
public:
    MessageCollector();
    ~MessageCollector();
    const std::vector<ShownMessage>& Messages() const;
};

// patterns "*.WZW;*.WZA", any letter case
struct FileFilter {
    Util::TString name, patterns;
};
std::optional<Util::TString> DoFileOpenDlg(HWND owner, const Util::TString& title,
                                           const std::vector<FileFilter>&, const Util::TString& extension,
                                           const Util::TString& helpId);
// CFileOpenDlgExtBase; empty = cancelled
std::vector<Util::TString> DoFilesOpenDlg(HWND owner, const Util::TString& title,
                                          const std::vector<FileFilter>&);
std::optional<Util::TString> DoFileSaveDlg(HWND owner, const Util::TString& title,
                                           const Util::TString& proposedName, const FileFilter&,
                                           const Util::TString& extension);
// proposes the window's title as name
std::optional<Util::TString> DoSaveAsPDFFileDialog(HWND window);
// behind WprChooseFont; false: cancelled, nothing changed
bool ChooseFontDialog(HWND owner, const Util::TString& title, LOGFONTA&, COLORREF&);
