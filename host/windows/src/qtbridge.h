#pragma once
#include <QAction>
#include <QColor>
#include <QFont>
#include <QMainWindow>
#include <QMenu>
#include <QPainter>
#include <QPixmap>
#include <QWidget>
#include "host/windows/drawing.h"
QMainWindow* CreateMainFrame(const Util::TString& title);  // once, by app/
QWidget* WidgetOf(HWND);
HWND HandleOf(const QWidget*);
// forms and toolbars become windows of this model
HWND AdoptWidget(QWidget*, short kind, short number, HINSTANCE);
QFont QFontOf(const HFONT&);
QColor QColorOf(ZarnColor);
QPixmap PixmapOf(const Picture&, double scale);
// host/forms, before it shows a toolbar's menu: sends kMsgMenuState; the actions' data() is their command
// number
void PrepareToolbarMenu(HWND window, QMenu&, short number);
// host/output
PrintDC MakePrintPage(QPainter&, int dotsPerInch, bool greys);
void ReleasePrintPage(PrintDC);
