/*
 * Shows the program's message boxes and finds an answer when there is no user to ask. The public
 * functions turn a message into a Box and pass it to Show, which logs it, then asks through Qt or
 * takes the answer of the driver or the box, and hands the result to the innermost collector.
 * One-time messages look for a kept answer in the settings first and may store a new one. The
 * driver, the collector chain and the count of unattended scopes are shared by all boxes and
 * changed without a lock.
 */
#include "host/windows/dialogs.h"

#include <QApplication>
#include <QCheckBox>
#include <QGridLayout>
#include <QMessageBox>
#include <QPushButton>
#include <ranges>

#include "host/foundation/helppages.h"
#include "host/foundation/qttexts.h"
#include "host/foundation/settings.h"
#include "host/windows/internal/accessletters.h"
#include "host/windows/keptchoices.h"
#include "host/windows/menus.h"
#include "host/windows/messagedriver.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/unattended.h"
#include "host/windows/window.h"

namespace {

constexpr const char* kOneTimeSection = "OneTimeMessages";
MessageCollector* innermost = nullptr;
int unattended = 0;  // how many are at work
MessageDriver driver;

// Everything that Show needs to know of one box. The pointer notAgain leads to a variable of the
// caller, which has to outlive the call.
struct Box {
    Util::TString title, text, helpId;
    std::vector<MsgText::Button> buttons;
    int unattended = MsgText::kOk;
    bool isWarning = false;
    bool html = false;
    bool* notAgain = nullptr;  // offers "Do not show this again" and gets the answer
    int byEnter = -1;          // none: the first button
};

void WriteToLog(const Box& box, CallPlace place) {
    // The text is passed as an argument and not as the format, so a percent sign in a message is
    // not taken for a placeholder.
    Util::LogText format("%s");
    format.where = place;
    const int level = box.isWarning ? Util::Ops::kWarning : Util::Ops::kInfo;
    Util::Ops::Log(level, Util::Ops::kOrdinary, format, box.text);
}

void AddHelp(QMessageBox& shown, const Util::TString& helpId) {
    if (helpId.IsEmpty() || helpId == "HAP_NO_HAP_ID" || !HasHelpPages()) return;
    QPushButton* help = shown.addButton(QMessageBox::Help);
    help->disconnect();  // the box stays open
    QObject::connect(help, &QPushButton::clicked, [helpId] {
        RunMenuText("wzw:wzhelp?action=show&hapid=" + Util::EncodeURIComponent(helpId) +
                    "&scope=topic&mode=default");
    });
}

// Over the dialog that the user is in, which would else sink behind the main window.
QWidget* ParentOfBox() {
    QWidget* dialog = QApplication::activeModalWidget();
    return dialog && !qobject_cast<QMessageBox*>(dialog) ? dialog : WidgetOf(GetCurrentWindow());
}

// The buttons of a higher box would lie below the screen. How it ends says what is asked.
QString LinesThatFit(const QString& text) {
    constexpr qsizetype kFirstRows = 20, kLastRows = 8, kLettersInRow = 60, kLongest = 1000;
    QStringList lines = text.split('\n');
    for (QString& line : lines)
        if (line.size() > kLongest) line = line.first(kLongest) + "...";
    const auto rowsOf = [](const QString& line) { return 1 + line.size() / kLettersInRow; };
    qsizetype first = 0, last = lines.size();
    for (qsizetype rows = 0; first < last && (rows += rowsOf(lines[first])) <= kFirstRows;) ++first;
    // Stops at the end of the first part, so no line is shown twice.
    for (qsizetype rows = 0; last > first && (rows += rowsOf(lines[last - 1])) <= kLastRows;) --last;
    if (first < last) lines = lines.first(first) + QStringList("...") + lines.mid(last);
    return lines.join('\n');
}

// A box is as wide as its text, and a short one would cut the program's name in its title.
void WidenToTitle(QMessageBox& shown) {
    constexpr int kLeastWidth = 320;
    // Qt lays its box out in a grid; if the layout were of another kind, the box would just keep
    // its usual width.
    auto* layout = qobject_cast<QGridLayout*>(shown.layout());
    if (layout)
        layout->addItem(new QSpacerItem(kLeastWidth, 0), layout->rowCount(), 0, 1, layout->columnCount());
}

// Cancel or No: the last button but Yes. A question that has neither stays open, as where nobody can be
// asked.
int AnswerOfEscape(const Box& box) {
    constexpr int kNo = 0, kYes = 1, kCancel = 52;
    const auto declines = [](const MsgText::Button& b) { return b.answer == kNo || b.answer == kCancel; };
    if (std::ranges::none_of(box.buttons, declines)) return box.unattended;
    const auto agrees = [](const MsgText::Button& b) { return b.answer == kYes; };
    // The check above makes sure that a button other than Yes exists, so the search cannot run off
    // the end. For Yes and No it gives the answer of No.
    return std::ranges::find_if_not(box.buttons | std::views::reverse, agrees)->answer;
}

int Ask(const Box& box) {
    QMessageBox shown(ParentOfBox());
    shown.setWindowTitle(box.title.IsEmpty() ? QCoreApplication::applicationName() : ToQt(box.title));
    // Unless HTML is asked for, the text is shown as plain letters, so angle brackets in a message
    // are not read as markup.
    shown.setTextFormat(box.html ? Qt::RichText : Qt::PlainText);
    shown.setText(box.html ? ToQt(box.text) : LinesThatFit(ToQt(box.text)));
    shown.setIcon(box.isWarning            ? QMessageBox::Warning
                  : box.buttons.size() > 1 ? QMessageBox::Question
                                           : QMessageBox::Information);
    std::vector<QString> labels;
    for (const MsgText::Button& button : box.buttons) labels.push_back(ToQt(button.label));
    labels.push_back(QObject::tr("Do not show this again"));
    // The check box's label goes through together with those of the buttons so that the letters
    // are given out in one go. It stays last, which keeps labels[i] in step with buttons[i].
    GiveAccessLetters(labels);  // the box takes them without Alt, too
    std::map<const QAbstractButton*, int> answers;
    for (std::size_t i = 0; i < box.buttons.size(); ++i) {
        QPushButton* button = shown.addButton(labels[i], QMessageBox::AcceptRole);
        answers[button] = box.buttons[i].answer;
        if (box.buttons[i].answer == box.byEnter) shown.setDefaultButton(button);
        if (box.buttons[i].answer == AnswerOfEscape(box)) shown.setEscapeButton(button);
    }
    if (box.buttons.empty()) answers[shown.addButton(QMessageBox::Ok)] = MsgText::kOk;
    WidenToTitle(shown);
    AddHelp(shown, box.helpId);
    QCheckBox notAgain(labels.back());
    if (box.notAgain) shown.setCheckBox(&notAgain);

    EngineCall call;
    shown.exec();
    if (box.notAgain) *box.notAgain = notAgain.isChecked();
    // The check box is a local of this function, so the box has to let go of it before both end.
    shown.setCheckBox(nullptr);
    const auto chosen = answers.find(shown.clickedButton());
    // A box closed in some other way than by one of its answer buttons counts as Escape.
    return chosen != answers.end() ? chosen->second : AnswerOfEscape(box);
}

// The one road of every box: shown, or answered without a user.
int Show(const Box& box, CallPlace place) {
    // Logged before the box opens, so the message is in the log while the user is still thinking,
    // and also when nobody is asked.
    WriteToLog(box, place);
    const bool isAsked = !Unattended::IsAtWork();
    // A driver is asked just when the box is not shown; without one the box's own unattended
    // answer counts.
    const int answer = isAsked ? Ask(box) : driver ? driver(box.text, box.unattended) : box.unattended;
    if (innermost) innermost->Keep({box.title, box.text, answer});
    return answer;
}

Box BoxOf(const MsgText& message) {
    Box box;
    box.title = message.Title();
    box.text = message.Text();
    box.buttons = message.Buttons();
    box.unattended = message.UnattendedAnswer();
    return box;
}

Util::TString SettingOf(int message) { return Util::FormatText("%d", message); }

int KeptAnswer(int message) {
    // The -1 stands for no entry, so each answer from 0 upwards counts as kept.
    return UtilGetPrivateProfileInt(kOneTimeSection, SettingOf(message).c_str(), -1);
}

}  // namespace

void WarnMsgO(const MsgText& message, CallPlace place) {
    Box box = BoxOf(message);
    box.isWarning = true;
    Show(box, place);
}
void WZWarnMsgO(const MsgText& message, CallPlace place) { WarnMsgO(message, place); }
void WZWarnMsgO3(const MsgText& message, CallPlace place) { WarnMsgO(message, place); }
void WZInfoMsgO(const MsgText& message, CallPlace place) { Show(BoxOf(message), place); }

void RefuseField(QWidget* field, const MsgText& reason, CallPlace place) {
    // The box has to close first: then the focus goes back to the field with its text selected,
    // and typing replaces it.
    WarnMsgO(reason, place);
    field->setFocus();
    SelectTextOf(field);
}

void InfoMsgWithHelpEx0(const MsgText& message, const MsgText& title, const Util::TString& helpId,
                        CallPlace place) {
    Box box = BoxOf(message);
    box.title = title.Text();
    box.helpId = helpId;
    Show(box, place);
}

int WZActionMessageO(const MsgText& message, CallPlace place) { return Show(BoxOf(message), place); }

int WZActionMessageWithHelpO(const MsgText& message, const Util::TString& helpId, CallPlace place) {
    Box box = BoxOf(message);
    box.helpId = helpId;
    return Show(box, place);
}

// --- questions with fixed answers

MessageContextContainer::MessageContextContainer(CallPlace where) : place(where) {}

void MessageContextContainer::InfoMsgO(const MsgText& message, const MsgText& title) const {
    InfoMsgWithHelpEx0(message, title, "", place);
}

void MessageContextContainer::InfoMsgOHTML(const MsgText& title, const Util::TString& html) const {
    Box box = BoxOf(MsgText(html));
    box.title = title.Text();
    box.html = true;
    Show(box, place);
}

static Box Question(const MsgText& title, const MsgText& message, std::vector<MsgText::Button> buttons) {
    Box box = BoxOf(message);
    box.title = title.Text();
    box.buttons = std::move(buttons);
    // Where nobody can be asked, a question is answered No, also one that offers Cancel.
    box.unattended = int(YNC_Tag::No);
    return box;
}

bool MessageContextContainer::YesNoMsgO(const MsgText& title, const MsgText& message) const {
    const Box box = Question(title, message, {{int(YNC_Tag::Yes), "Yes"}, {int(YNC_Tag::No), "No"}});
    // Every answer other than Yes, one from a driver included, comes out as false.
    return Show(box, place) == int(YNC_Tag::Yes);
}

YNC_Tag MessageContextContainer::YesNoCancelMsgO(const MsgText& title, const MsgText& message) const {
    const Box box =
        Question(title, message,
                 {{int(YNC_Tag::Yes), "Yes"}, {int(YNC_Tag::No), "No"}, {int(YNC_Tag::Cancel), "Cancel"}});
    return YNC_Tag(Show(box, place));
}

void TellUnlessKept(bool kept) {
    if (!kept)
        WarnMsgO(MsgText("Your choice counts until the program ends: the settings %1 cannot be written.")
                     .Arg(GetWZDataIniFileName()));
}

// --- one-time messages

int OneTimeMessage(int message) {
    constexpr int kCancel = 0;
    // A kept answer comes back without a box, a log entry or a word to the collector. A headless
    // run passes over it and goes through Show.
    if (const int kept = KeptAnswer(message); kept >= 0 && !IsHeadless()) return kept;
    bool notAgain = false;
    Box box = BoxOf(MsgText(message));
    box.notAgain = &notAgain;
    box.byEnter = box.unattended;  // what harms nothing: one gets used to press it
    const int answer = Show(box, Util::Here::current());
    // An answer of 0 is not stored even with the box ticked, so the message comes again next time.
    // Without a user notAgain stays false and nothing is written.
    if (notAgain && answer != kCancel)
        TellUnlessKept(SetSetting(kOneTimeSection, SettingOf(message).c_str(), SettingOf(answer)));
    return answer;
}

bool OneTimeMessageAsked(int message) { return KeptAnswer(message) >= 0; }

void SetOneTimeMessageAsked(int message) {
    // An answer that is already kept is not overwritten. Otherwise 1 is stored, which
    // OneTimeMessage then returns as the answer.
    if (!OneTimeMessageAsked(message)) SetSetting(kOneTimeSection, SettingOf(message).c_str(), "1");
}

// --- the collector

MessageDriver SetMessageDriver(MessageDriver another) { return std::exchange(driver, std::move(another)); }

// Collectors form a chain through outer, and messages go to the innermost alone. Since the
// destructor simply puts outer back, they have to end in the reverse order of their making.
MessageCollector::MessageCollector() : outer(std::exchange(innermost, this)) {}
MessageCollector::~MessageCollector() { innermost = outer; }
void MessageCollector::Keep(ShownMessage message) { messages.push_back(std::move(message)); }

// A count and not a flag, so that scopes may be nested: users are asked again when the last one
// has ended, unless the run is headless.
Unattended::Unattended() { ++unattended; }
Unattended::~Unattended() { --unattended; }
bool Unattended::IsAtWork() { return IsHeadless() || unattended > 0; }
