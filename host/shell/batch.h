// Actions that can be stored and replayed: the saved desktop and the icon bar.
//
// Each type of action has a handler, which makes an empty command of the type; the stored bytes then fill it.
#pragma once

#include "host/foundation/texts.h"
#include "host/windows/types.h"

class CCommandAndArgs;

class BatchCommand {
public:
    explicit BatchCommand(std::int32_t itsType, std::int16_t itsDataVersion = 1);
    virtual ~BatchCommand();
    std::int32_t Type() const { return type; }
    std::int16_t DataVersion() const { return dataVersion; }
    virtual void SetDataVersion(std::int16_t version);

    // A fixed record, both ways. As it stands: none.
    virtual std::span<std::uint8_t> GetReadWriteInfo();

    // What to store, and room to read into: as it stands both GetReadWriteInfo. Nothing to store: empty. flip
    // is always false, files have one byte order.
    virtual std::span<std::uint8_t> GetFlippedWriteBufferPtr(bool flip);
    virtual void ReleaseFlippedWriteBufferPtr(bool flip);
    virtual std::span<std::uint8_t> GetReadBufferPtr();
    virtual bool ReleaseAndFlipReadBufferPtr(bool flip, std::size_t size);  // size bytes were read

    virtual bool UpdateFromPriorVersion(
        std::int16_t oldVersion);  // only when the stored one is older; false: dropped

    virtual void Execute() = 0;
    virtual void Delete();  // the stored entry is being removed: remove data of its own
    virtual bool IsValid() const { return true; }
    virtual bool ShouldIBeDisplayed() const { return true; }
    virtual bool operator==(const BatchCommand& other) const;  // as it stands: same type
    virtual std::unique_ptr<BatchCommand> NewAndCopy() const;  // as it stands: through the stored form

    virtual void GetName(Util::TString& name) const;  // as they stand: unchanged
    virtual void GetToolTip(Util::TString& tip) const;
    virtual std::int32_t DefaultIconID() const { return 0; }
    virtual std::int32_t DefaultFeatureArea() const { return 0; }
    virtual std::int32_t GetIconType() const { return 0; }

private:
    std::int32_t type;
    std::int16_t dataVersion;
};

class MenuItemBatchCommand : public BatchCommand {  // a numbered menu command
public:
    MenuItemBatchCommand(std::int32_t type, std::int32_t menuCommand);
    void Execute() override;
    void GetName(Util::TString& name) const override;  // that of its menu item

private:
    std::int32_t menuCommand;
};

// Who has a company file from somebody else has that one's stored commands, too. Only those run that the
// program lets through here; before it is asked, none.
void SetStoredCommandRule(std::function<bool(const CCommandAndArgs&)> mayRun);

class WZCommandBatchCommand : public BatchCommand {  // a command text
public:
    explicit WZCommandBatchCommand(std::int32_t type);
    WZCommandBatchCommand(const Util::TString& commandText, std::int32_t area,
                          std::int32_t iconType);  // type 43
    void SetName(const Util::TString& newName) { name = newName; }
    void Init(const Util::TString& text, std::int32_t itsArea, std::int32_t itsIconType);
    Util::TString GetCommandString() const { return commandText; }

    std::span<std::uint8_t> GetFlippedWriteBufferPtr(bool flip) override;
    std::span<std::uint8_t> GetReadBufferPtr() override;
    bool ReleaseAndFlipReadBufferPtr(bool flip, std::size_t size) override;
    void Execute() final;  // what SetStoredCommandRule refuses is not run
    bool operator==(const BatchCommand& other) const override;
    void GetName(Util::TString& out) const override;
    std::int32_t DefaultFeatureArea() const override { return area; }
    std::int32_t GetIconType() const override { return iconType; }

protected:
    virtual CCommandAndArgs CommandToRun() const;  // as it stands: the text's

private:
    Util::TString commandText, name;
    std::int32_t area = 0, iconType = 0;
    std::vector<std::uint8_t> buffer;  // the stored form while it is read or written
};

class BatchHandler {  // constructing registers the type, destroying takes it back
public:
    explicit BatchHandler(std::int32_t itsType);
    virtual ~BatchHandler();
    BatchHandler(const BatchHandler&) = delete;
    BatchHandler& operator=(const BatchHandler&) = delete;
    virtual BatchCommand* NewCommand() = 0;  // an empty command of the type, owned by the caller

private:
    std::int32_t type;
};

class TBarHandler : public BatchHandler {  // also offered under "Add to Icon Bar"
public:
    TBarHandler(std::int32_t type, std::int32_t form);
};

// For windows, while the desktop is saved: what brings this window back. Copies; the caller deletes the
// command.
void SaveWindowRestoreInfo(HWND window, std::int32_t type, BatchCommand* command);

bool InRestoreDesktop();
void SaveDesktop();
void RestoreDesktop();

// The command that would bring the front window back goes to the icon bar. False: the window offers none.
bool AddFrontWindowToIconBar();
