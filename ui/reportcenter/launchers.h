// Procedures of the commands that open the host's feature windows.
//
// Each brings its open window forward, or checks what the feature needs and makes one around a plug-in entry.
// They answer 0, also when the user may not open the window. When nobody builds its content the user is told
// so, and the answer is negative.
#pragma once
#include "host/shell/command.h"

using FeatureLauncher = std::int32_t(const CArguments& arguments, const WZCommandMap* map);

FeatureLauncher OpenWPFPaymentCenter;  // the Collections Center
FeatureLauncher OpenWPFLaunchPad;
FeatureLauncher OpenWPFLeadCenter;
FeatureLauncher OpenWPFWZCalendar;
FeatureLauncher OpenMoneyBar;        // filterValue, durationValue, batchemail
FeatureLauncher OpenExpenseTracker;  // filterValue, durationValue
FeatureLauncher OpenWPFToDoCenter;   // entity_type, entity_id, todo_id
FeatureLauncher OpenMergeVendors;
FeatureLauncher OpenFundaraBanner;
FeatureLauncher OpenVatSelectionScreen;   // hands its arguments on
FeatureLauncher OpenWPFShareTemplate;     // metadataXml; returns when the window has been closed
FeatureLauncher OpenWPFWZReceivePayment;  // ipdprioritycode
FeatureLauncher HelpMeChoose;             // between the two custom reports and queries of one's own

// A page of the app shell, in a dialog of the plug-in (isWPFModal) or in a window. E_FAIL: not shown.
FeatureLauncher NativeShellPlaygroundLaunch;

// From where the payment window was last asked for; its content may want to know.
extern Util::TString Payment_AccessPoint;
