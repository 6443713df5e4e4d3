#pragma once
#include "host/foundation/texts.h"
#include "host/windows/types.h"
class BatchCommand {  // an action that can be stored and replayed
public:
    explicit BatchCommand(std::int32_t type, std::int16_t dataVersion = 1);
    virtual ~BatchCommand();
    std::int32_t Type() const;
    std::int16_t DataVersion() const;
    virtual void SetDataVersion(std::int16_t);
    // a fixed record, both ways; default: empty
    virtual std::span<std::uint8_t> GetReadWriteInfo();
    // what to store; default: GetReadWriteInfo; empty = store nothing
    virtual std::span<std::uint8_t> GetFlippedWriteBufferPtr(bool flip);
    virtual void ReleaseFlippedWriteBufferPtr(bool flip);
    // room to read into; default: GetReadWriteInfo
    virtual std::span<std::uint8_t> GetReadBufferPtr();
    virtual bool ReleaseAndFlipReadBufferPtr(bool flip, std::size_t size);  // size bytes were read
    // only when the stored version is older; false: dropped
    virtual bool UpdateFromPriorVersion(std::int16_t oldVersion);
    virtual void Execute() = 0;
    // the stored entry is being removed: remove data of its own
    virtual void Delete();
    // both true
    virtual bool IsValid() const;
    virtual bool ShouldIBeDisplayed() const;
    virtual bool operator==(const BatchCommand&) const;  // default: same type
    virtual std::unique_ptr<BatchCommand> NewAndCopy() const;
    // default: unchanged
    virtual void GetName(Util::TString&) const;
    virtual void GetToolTip(Util::TString&) const;
    virtual std::int32_t DefaultIconID() const;
    virtual std::int32_t DefaultFeatureArea() const;
    virtual std::int32_t GetIconType() const;
};
class MenuItemBatchCommand : public BatchCommand {
public:
    MenuItemBatchCommand(std::int32_t type, std::int32_t menuCommand);
};
class WZCommandBatchCommand : public BatchCommand {
public:
    explicit WZCommandBatchCommand(std::int32_t type);
    // type 43
    WZCommandBatchCommand(const Util::TString& commandText, std::int32_t area, std::int32_t iconType);
    void SetName(const Util::TString&);
    void Init(const Util::TString& commandText, std::int32_t area, std::int32_t iconType);
    Util::TString GetCommandString() const;
};
// constructing registers the type, destroying takes it back
class BatchHandler {
public:
    explicit BatchHandler(std::int32_t type);
    virtual ~BatchHandler();
    // empty command of the type, owned by the caller
    virtual BatchCommand* NewCommand() = 0;
};
// also offered under "Add to Icon Bar"
class TBarHandler : public BatchHandler {
public:
    TBarHandler(std::int32_t type, std::int32_t form);
};

// while the desktop is saved; copies, the caller deletes
void SaveWindowRestoreInfo(HWND, std::int32_t type, BatchCommand*);
bool InRestoreDesktop();
void SaveDesktop();
void RestoreDesktop();
