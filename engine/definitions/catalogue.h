// Which reports there are, and how a type's row becomes a report's definition.
//
// The tables of this folder are read when the module starts; from then on the registries answer (rptdef.h).
#pragma once
#include "engine/report/rptdef.h"

void RptListInit();        // adds the report types
void RegisterAxisFuncs();  // adds the axis types

extern const ReportCallBackFuncTag ReportKindTable[15];  // the last row has no callback
bool RptKindUsesEdListDict(ReportTypeTag kind);

// First fill of a new definition. False: unknown type, or its initialiser refused.
bool RptInitDefinition(ReportDefTag* def, StandardReportType type, ReportDefTag* prev);
// The type's step before generation; false stops it.
bool RptDefCallBack(ReportDefTag* def, MsgValue context, const TString& text);
