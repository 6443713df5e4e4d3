#include "host/windows/panels.h"

#include <QApplication>

#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

void CWPFHostContiner::SetWindowMargin(int left, int top, int right, int bottom) {
    margins = {left, top, right, bottom};
    ResizeWPFWindow();
}

void CWPFHostContiner::ResizeWPFWindow() {
    const RECT area = GetClientRect(GetSafeHwnd());
    MoveWindow(content,
               {margins.left, margins.top, area.right - margins.right, area.bottom - margins.bottom});
}

HWND CWPFHostContiner::LoadWPFWindow() { return content; }

HWND CWPFHostContiner::TakeContent(void* widget) {
    auto* shown = static_cast<QWidget*>(widget);
    QWidget* around = WidgetOf(GetSafeHwnd());
    if (!shown || !around) return {};
    shown->setParent(around);
    content = AdoptWidget(shown, 0, 0, HINSTANCE::None);
    ResizeWPFWindow();
    shown->show();
    return content;
}

void* CWPFHostContiner::Content() const { return WidgetOf(content); }

std::int64_t CWPFHostContiner::SendMessageToWPFWindow(WindowsMessageTag message, std::uint64_t wParam,
                                                      std::int64_t lParam) {
    return IsWpfWindowFocused() ? SendMessage(content, message, wParam, lParam) : 0;
}

bool CWPFHostContiner::IsWpfWindowFocused() {
    const QWidget* widget = WidgetOf(content);
    const QWidget* focus = QApplication::focusWidget();
    return widget && focus && (widget == focus || widget->isAncestorOf(focus));
}

void CWPFHostContiner::SetWpfWindowFocused() { WSetFocus(content); }

bool CWPFHostContiner::OnMessage(WindowsMessageTag message, std::uint64_t, std::int64_t, std::int64_t&) {
    if (message == WM_SIZE) ResizeWPFWindow();
    return false;
}
