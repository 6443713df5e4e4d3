// The report center and the feature windows as actions that can be kept: on the icon bar, and with the saved
// desktop.
#pragma once
#include "host/shell/batch.h"

// The numbers under which they are stored.
namespace batchtype {
inline constexpr std::int32_t kReportNavigator = 42;
inline constexpr std::int32_t kReportCenter = 93;
inline constexpr std::int32_t kLeadCenter = 121;
inline constexpr std::int32_t kCalendar = 123;
inline constexpr std::int32_t kIncomeTracker = 128;
inline constexpr std::int32_t kBillTracker = 130;
inline constexpr std::int32_t kAppShell = 131;
}  // namespace batchtype

// The report center by its menu command.
class RptNavBatchCommand : public MenuItemBatchCommand {
public:
    RptNavBatchCommand();
    void GetName(Util::TString& name) const override;
    void GetToolTip(Util::TString& tip) const override;
    std::int32_t DefaultIconID() const override;
    std::int32_t DefaultFeatureArea() const override;
    std::int32_t GetIconType() const override;
};

// Opens a window by a fixed command. Label, icon and command follow from the type.
class IconBarBatchCommand : public WZCommandBatchCommand {
public:
    bool ShouldIBeDisplayed() const override;
    void GetToolTip(Util::TString& tip) const override;
    std::int32_t DefaultIconID() const override;
    std::int32_t DefaultFeatureArea() const override;
    std::int32_t GetIconType() const override;

protected:
    explicit IconBarBatchCommand(std::int32_t itsType);
};

template <std::int32_t kType>
struct IconBarBatchCommandOf : IconBarBatchCommand {
    IconBarBatchCommandOf() : IconBarBatchCommand(kType) {}
};
using ReportCenterBatchCommand = IconBarBatchCommandOf<batchtype::kReportCenter>;
using WZCalendarBatchCommand = IconBarBatchCommandOf<batchtype::kCalendar>;
using WZMoneyBarBatchCommand = IconBarBatchCommandOf<batchtype::kIncomeTracker>;
using WZBillTrackerBatchCommand = IconBarBatchCommandOf<batchtype::kBillTracker>;
using WPFLeadCenterBatchCommand = IconBarBatchCommandOf<batchtype::kLeadCenter>;

// Opens a plug-in of the app shell; its command string is that plug-in's identifier.
class WZAppshellBatchCommand : public WZCommandBatchCommand {
public:
    explicit WZAppshellBatchCommand(const Util::TString& pluginId = {});

protected:
    CCommandAndArgs CommandToRun() const override;
};

// While they live, stored actions of all these types can be read.
std::vector<std::unique_ptr<BatchHandler>> MakeReportCenterBatchHandlers();
