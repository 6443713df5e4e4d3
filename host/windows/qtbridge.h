// The bridge to Qt, for the sources of host/forms, host/output, host/shell and the program.
//
// Everything else reaches windows, fonts and pictures through the plain headers of this folder. A widget
// made elsewhere becomes a window of this model with AdoptWidget; calls from its slots into the engine are
// wrapped in an EngineCall (messages.h).
#pragma once
#include <QAction>
#include <QColor>
#include <QDialogButtonBox>
#include <QFont>
#include <QLabel>
#include <QMainWindow>
#include <QMenu>
#include <QPainter>
#include <QPixmap>
#include <QWidget>
#include "host/windows/dialogs.h"

class QLineEdit;

// The main frame with menu bar, status line and the area of the documents. Called once, by the program,
// which shows it; headless it is shown at once, out of sight.
QMainWindow* CreateMainFrame(const Util::TString& title);

// Puts the shown documents side by side. CascadeWindows gives them back the size that they had before.
void TileWindows();

// The answer to WM_CLOSE with which the main frame's procedure lets it close.
inline constexpr std::int64_t kMayClose = 1;

QWidget* WidgetOf(HWND);  // null for dead handles

// The text field that a widget with the keyboard is, or that of a drop-down. Null: it has none.
QLineEdit* TextFieldOf(QWidget* focus);
void SelectTextOf(QWidget* focus);  // what is typed next takes its place
// Says why what stands in a field is refused, and leads back to it.
void RefuseField(QWidget* field, const MsgText& reason, CallPlace = Util::Here::current());

// The window that this widget is, or the nearest one around it.
HWND HandleOf(const QWidget*);

// What a window shows of the company file. Each says here how it follows the rights of who is at work.
class CompanyView : public QWidget {
public:
    virtual void ReadAgain() = 0;  // with the rights of now; closes when there is nothing left to see
};
void ReadViewsAgain();  // all of them

// Makes a widget a window of this model; it stays the caller's, and its end ends the window. A widget
// without a parent that is to live inside the main frame gets a frame there with AdoptAsDocument.
HWND AdoptWidget(QWidget*, short kind, short number, HINSTANCE);
HWND AdoptAsDocument(CompanyView*, const Util::TString& title, short kind, short number, HINSTANCE);

// A text for a label or a tool tip, which Qt would take for HTML when it has tags in it: it then loads every
// picture and file that a customer's name asks for.
QLabel* PlainLabel(const QString& text);
QString PlainToolTip(const QString& text);

// OK and Cancel of a dialog, which accept and reject it.
QDialogButtonBox* OkAndCancel(QDialog&);

// Messages of an adopted widget go to this procedure (closing, keys, activation). It hands what it does not
// take to DefaultMessage.
void HandleMessages(HWND, std::function<std::int64_t(HWND, WindowsMessageTag, std::uint64_t, std::int64_t)>);
std::int64_t DefaultMessage(HWND, WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam);

QFont QFontOf(const HFONT&);
QColor QColorOf(ZarnColor);
QPixmap PixmapOf(const Picture&, double scale);

// Delivers the messages that wait, before a list or menu opens: a report that is made anew closes open ones.
// Inside another delivery it does nothing.
void DeliverWaiting();

// Before a toolbar's menu is shown: sends kMsgMenuState. The actions' data() is their command number.
void PrepareToolbarMenu(HWND window, QMenu&, short number);

// A page that GDrawNativeDevice draws on. The painter's owner releases the page before the painter ends.
PrintDC MakePrintPage(QPainter&, int dotsPerInch, bool greys);
void ReleasePrintPage(PrintDC);
