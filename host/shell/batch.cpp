#include "host/shell/batch.h"

#include "host/foundation/records.h"
#include "host/shell/command.h"
#include "host/shell/internal/batchhandlers.h"
#include "host/shell/internal/menurows.h"
#include "host/shell/menutable.h"
#include "host/windows/dialogs.h"

namespace {

std::map<std::int32_t, BatchHandler*>& Handlers() {
    static auto& handlers = *new std::map<std::int32_t, BatchHandler*>;
    return handlers;
}

std::function<bool(const CCommandAndArgs&)> mayRunStored;

constexpr std::size_t kLongestCommand = 4000;

}  // namespace

BatchCommand::BatchCommand(std::int32_t itsType, std::int16_t itsDataVersion)
    : type(itsType), dataVersion(itsDataVersion) {}
BatchCommand::~BatchCommand() = default;
void BatchCommand::SetDataVersion(std::int16_t version) { dataVersion = version; }
std::span<std::uint8_t> BatchCommand::GetReadWriteInfo() { return {}; }
std::span<std::uint8_t> BatchCommand::GetFlippedWriteBufferPtr(bool) { return GetReadWriteInfo(); }
void BatchCommand::ReleaseFlippedWriteBufferPtr(bool) {}
std::span<std::uint8_t> BatchCommand::GetReadBufferPtr() { return GetReadWriteInfo(); }
bool BatchCommand::ReleaseAndFlipReadBufferPtr(bool, std::size_t) { return true; }
bool BatchCommand::UpdateFromPriorVersion(std::int16_t) { return true; }
void BatchCommand::Delete() {}
bool BatchCommand::operator==(const BatchCommand& other) const { return type == other.type; }
void BatchCommand::GetName(Util::TString&) const {}
void BatchCommand::GetToolTip(Util::TString&) const {}

std::unique_ptr<BatchCommand> BatchCommand::NewAndCopy() const {
    // Writing only lends the bytes; the command stays as it is.
    return batchhandlers::FromStored(type, dataVersion,
                                     batchhandlers::StoredForm(const_cast<BatchCommand&>(*this)));
}

MenuItemBatchCommand::MenuItemBatchCommand(std::int32_t itsType, std::int32_t itsCommand)
    : BatchCommand(itsType), menuCommand(itsCommand) {}
void MenuItemBatchCommand::Execute() { DispatchMenuCommand({}, menuCommand, 0); }
void MenuItemBatchCommand::GetName(Util::TString& name) const {
    if (const menurows::Row* row = menurows::FindNumber(menuCommand)) name = menurows::TextOf(row->command);
}

WZCommandBatchCommand::WZCommandBatchCommand(std::int32_t itsType) : BatchCommand(itsType) {}
WZCommandBatchCommand::WZCommandBatchCommand(const Util::TString& text, std::int32_t itsArea,
                                             std::int32_t itsIconType)
    : BatchCommand(batchhandlers::kCommandTextType) {
    Init(text, itsArea, itsIconType);
}

void WZCommandBatchCommand::Init(const Util::TString& text, std::int32_t itsArea, std::int32_t itsIconType) {
    commandText = text;
    area = itsArea;
    iconType = itsIconType;
}

std::span<std::uint8_t> WZCommandBatchCommand::GetFlippedWriteBufferPtr(bool) {
    SerializedRecordBuffer out;
    out << area << iconType << commandText.Left(kLongestCommand) << name;
    buffer.clear();
    for (const std::byte byte : out.Bytes()) buffer.push_back(std::to_integer<std::uint8_t>(byte));
    return buffer;
}

std::span<std::uint8_t> WZCommandBatchCommand::GetReadBufferPtr() {
    buffer.assign(2 * kLongestCommand, 0);
    return buffer;
}

bool WZCommandBatchCommand::ReleaseAndFlipReadBufferPtr(bool, std::size_t size) {
    SerializedRecordBuffer in(std::as_bytes(std::span(buffer)).first(std::min(size, buffer.size())));
    in >> area >> iconType >> commandText >> name;
    return in.Good();
}

void SetStoredCommandRule(std::function<bool(const CCommandAndArgs&)> mayRun) {
    mayRunStored = std::move(mayRun);
}

CCommandAndArgs WZCommandBatchCommand::CommandToRun() const { return commandText; }

void WZCommandBatchCommand::Execute() {
    const CCommandAndArgs command = CommandToRun();
    if (mayRunStored && mayRunStored(command)) {
        ExecuteCommand(command);
        return;
    }
    Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "Not run, as the company file asks for it: %s",
                   command.ToText());
    if (!InRestoreDesktop())
        WarnMsgO(
            "This entry came with the company file. It opens neither a report nor a center, so it is not "
            "run.");
}

bool WZCommandBatchCommand::operator==(const BatchCommand& other) const {
    const auto* same = dynamic_cast<const WZCommandBatchCommand*>(&other);
    return same && same->Type() == Type() && same->commandText == commandText;
}

void WZCommandBatchCommand::GetName(Util::TString& out) const {
    if (!name.IsEmpty()) {
        out = name;
    } else if (const WZCommand* command = WZCommands.Find(CCommandAndArgs(commandText).Command())) {
        out = command->VisibleName();
    }
}

BatchHandler::BatchHandler(std::int32_t itsType) : type(itsType) { Handlers()[type] = this; }
BatchHandler::~BatchHandler() {
    if (Handlers()[type] == this) Handlers().erase(type);
}
TBarHandler::TBarHandler(std::int32_t itsType, std::int32_t) : BatchHandler(itsType) {}

namespace batchhandlers {

std::vector<std::byte> StoredForm(BatchCommand& command) {
    const std::span<const std::uint8_t> bytes = command.GetFlippedWriteBufferPtr(false);
    const auto view = std::as_bytes(bytes);
    std::vector<std::byte> copy(view.begin(), view.end());
    command.ReleaseFlippedWriteBufferPtr(false);
    return copy;
}

std::vector<std::unique_ptr<BatchCommand>> OfferedCommands() {
    std::vector<std::unique_ptr<BatchCommand>> commands;
    for (const auto& [type, handler] : Handlers()) {
        if (dynamic_cast<TBarHandler*>(handler)) commands.emplace_back(handler->NewCommand());
    }
    std::erase(commands, nullptr);
    return commands;
}

std::unique_ptr<BatchCommand> FromStored(std::int32_t type, std::int16_t version,
                                         std::span<const std::byte> data) {
    const auto handler = Handlers().find(type);
    std::unique_ptr<BatchCommand> command(handler == Handlers().end() ? nullptr
                                                                      : handler->second->NewCommand());
    if (!command) return nullptr;
    const std::span<std::uint8_t> room = command->GetReadBufferPtr();
    if (data.size() > room.size()) return nullptr;
    std::copy(data.begin(), data.end(), std::as_writable_bytes(room).begin());
    if (!command->ReleaseAndFlipReadBufferPtr(false, data.size())) return nullptr;
    if (version < command->DataVersion() && !command->UpdateFromPriorVersion(version)) return nullptr;
    return command->IsValid() ? std::move(command) : nullptr;
}

}  // namespace batchhandlers
