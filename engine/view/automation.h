// What a report window shows, for test drivers and screen readers.
//
// Rows are lines on the screen. Columns count from 0 over those that are shown, without the row titles. A
// window that is no report answers 0, false and empty texts.
#pragma once
#include "engine/report/rptdef.h"
#include "host/windows/controls.h"

int WZQAPEX_ReportGetRowCount(HWND window);
int WZQAPEX_ReportGetColCount(HWND window);
int WZQAPEX_ReportTopVisibleRow(HWND window);
int WZQAPEX_ReportLastVisibleRow(HWND window);
int WZQAPEX_ReportFirstVisibleColumn(HWND window);
int WZQAPEX_ReportLastVisibleColumn(HWND window);
int WZQAPEX_ReportGetSelRow(HWND window);
int WZQAPEX_ReportGetSelCol(HWND window);
bool WZQAPEX_ReportIsSummaryReport(HWND window);
bool WZQAPEX_ReportIsHorScrollBarVisible(HWND window);
bool WZQAPEX_ReportIsVertScrollBarVisible(HWND window);
HWND WZQAPEX_ReportGetHorizontalScrollBarHWND(HWND window);
HWND WZQAPEX_ReportGetVerticalScrollBarHWND(HWND window);
ToolbarTag* WZQAPEX_ReportGetButtonToolbar(HWND window);
ToolbarTag* WZQAPEX_ReportGetFilterToolbar(HWND window);

// The area of the rows, one row, one column. False: there is none.
bool WZQAPEX_ReportGetBodyRect(HWND window, RECT& area);
bool WZQAPEX_ReportGetRowRect(HWND window, int row, RECT& area);
bool WZQAPEX_ReportGetColumnRect(HWND window, int column, RECT& area);

// Entry of a column in the view, -1 none.
int WZQAPEX_ReportGetWZColIndexForVisibleColIndex(HWND window, int column);
// False: no such column.
bool WZQAPEX_ReportGetCellValue(HWND window, int row, int column, TString& text);
bool WZQAPEX_ReportGetColTitle(HWND window, int column, TString& text);

// The title that stands nearest to a row, at it or above, with its row and indent.
struct RowName {
    TString title;
    int row = 0, depth = 0;
};
bool WZQAPEX_ReportGetRowName(HWND window, int row, RowName& name);

// From now on screen readers find the report's rows, titles and amounts in its window.
void RptOpenToScreenReaders(HWND window);
