// The commands that carry report templates out of the company file and into it. Without "File" they ask for
// it.
#include "engine/manager/internal/manager.h"
#include "engine/manager/reportcommands.h"
#include "host/lists/listui.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "storage/memorized/rptmem.h"

namespace {

const FileFilter kTemplates = {"Report templates", "*.WZR"};
constexpr const char* kEnding = "WZR";

// "wzw:export_template?RecordNumber=...&File=..."
std::int32_t ExportTemplateCmd(const CArguments& arguments, const WZCommandMap*) {
    constexpr int kGone = 4700;
    if (!ListPermissionAvailable(std::int32_t(EdListTypeType::MemRpts), 0, right::kSee))
        return kCommandNotAllowed;
    std::int64_t number = 0;
    arguments.GetLong("RecordNumber", number);
    const CMemRpt memorized{std::int32_t(number)};
    if (memorized.IsNotValid()) {
        WZWarnMsgO(kGone);
        return E_INVALIDARG;
    }
    std::optional<TString> file = arguments.GetString("File");
    if (file->IsEmpty()) {
        const TString proposed = StripChars(memorized.GetName(), '/') + "." + kEnding;
        file = DoFileSaveDlg(GetCurrentWindow(), "Export Template", proposed, kTemplates, kEnding);
    }
    return file && ExportReportTemplate(*file, memorized, 0, false) ? S_OK : E_FAIL;
}

// "wzw:import_template?File=..."
std::int32_t ImportTemplateCmd(const CArguments& arguments, const WZCommandMap*) {
    if (!EdListMayEdit(CMemRpt())) return kCommandNotAllowed;
    std::optional<TString> file = arguments.GetString("File");
    if (file->IsEmpty())
        file = DoFileOpenDlg(GetCurrentWindow(), "Import Template", {kTemplates}, kEnding, {});
    return file && ImportReportTemplate(*file, true, TemplateImport::Interactive) ? S_OK : E_FAIL;
}

}  // namespace

void RegisterTemplateCommands() {
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "export_template", ExportTemplateCmd,
                                        {CommandWork::Unattended, {"RecordNumber", "File"}, {{"File"}}}));
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "import_template", ImportTemplateCmd,
                                        {CommandWork::Unattended, {"File"}, {{"File"}}}));
}
