#include "host/output/mail.h"

#include <QByteArray>
#include <QProcess>
#include <QStandardPaths>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "host/foundation/platform.h"
#include "host/foundation/settings.h"
#include "host/output/internal/zippackage.h"
#include "host/output/outputfile.h"
#include "host/shell/preferences.h"
#include "host/windows/dialogs.h"
#include "host/windows/window.h"

namespace {

namespace fs = std::filesystem;

fs::path MailFolder() { return Util::ToPath(GetUserFolder(UserFolder::Data)) / "mail"; }

QString ToQString(const fs::path& path) { return QString::fromStdString(path.string()); }

std::string BytesOf(const fs::path& path) {
    std::stringstream content;
    content << std::ifstream(path, std::ios::binary).rdbuf();
    return content.str();
}

// A header line in the form that mail programs read in any language.
std::string EncodedWord(const Util::TString& text) {
    const QByteArray bytes(text.c_str());
    return "=?UTF-8?B?" + bytes.toBase64().toStdString() + "?=";
}

std::string InLines(const std::string& encoded) {
    constexpr std::size_t kLine = 76;
    std::string lines;
    for (std::size_t at = 0; at < encoded.size(); at += kLine) lines += encoded.substr(at, kLine) + "\r\n";
    return lines;
}

// By it mail programs choose how they show an attachment.
const char* KindOf(const fs::path& file) {
    if (file.extension() == ".pdf") return "application/pdf";
    if (file.extension() == ".xlsx")
        return "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";
    return "application/octet-stream";
}

// What the desktop opens such addresses with.
QString ProgramFor(const QString& scheme) {
    constexpr int kPatience = 5'000;  // milliseconds
    QProcess query;
    query.start("xdg-mime", {"query", "default", "x-scheme-handler/" + scheme});
    return query.waitForFinished(kPatience) ? QString::fromUtf8(query.readAllStandardOutput()).trimmed()
                                            : QString();
}

class ReportMail : public CMailMessage {
public:
    explicit ReportMail(std::unique_ptr<ReportMessage> itsMessage) : message(std::move(itsMessage)) {}

    bool SetAttachedTxnFile(const Util::TString& path) override { return Attach(path); }
    bool SetAttachedReportsFile(const Util::TString& path) override { return Attach(path); }

    std::int32_t Send() override {
        constexpr std::int32_t kHandedOver = 0, kFailed = -1;
        if (!TakeOver()) return Refuse("The attachments cannot be copied."), kFailed;
        if (!IsHeadless() && HandToMailProgram()) return kHandedOver;
        const fs::path draft = folder / "Report.eml";
        if (!WriteDraft(draft)) return Refuse("The draft cannot be written."), kFailed;
        OutputFile::ShowWithDesktop(
            draft.string(),
            MsgText("There is no mail program on this computer. The mail lies in %1.").Arg(draft.string()));
        return kHandedOver;
    }

private:
    bool Attach(const Util::TString& path) {
        std::error_code error;
        if (!fs::is_regular_file(Util::ToPath(path), error)) return false;
        files.push_back(Util::ToPath(path));
        return true;
    }

    static void Refuse(const char* reason) { WarnMsgO(MsgText("The mail was not sent. %1").Arg(reason)); }

    // The caller deletes its files as soon as they are handed over.
    bool TakeOver() {
        std::error_code error;
        folder = MailFolder() / std::string(std::string_view(Util::NewUuidText()));
        fs::create_directories(folder, error);
        fs::permissions(MailFolder(), fs::perms::owner_all, error);  // others may look into the folders above
        for (fs::path& file : files) {
            const fs::path copy = folder / file.filename();
            if (!fs::copy_file(file, copy, error)) return false;
            file = copy;
        }
        return !files.empty();
    }

    static Util::TString Subject() {
        return "Report from " + ConvertCRLFToSpaces(PrefsTag::Current().GetCompanyName());
    }
    Util::TString Body() const {
        Util::TString names;
        for (const fs::path& file : files) {
            names = names.IsEmpty() ? Util::TString(file.filename().string())
                                    : names + ", " + Util::TString(file.filename().string());
        }
        return "Attached: " + names + ".";
    }

    // All reports in one file. Empty: it could not be written.
    fs::path Archive() const {
        const fs::path path = folder / "Reports.zip";
        ZipPackage archive;
        for (const fs::path& file : files) archive.Put(file.filename().string(), BytesOf(file));
        OutputFile::Writer writer(path.string(), OutputFile::Replaces::Own);
        return archive.Write(writer) && writer.Commit() ? path : fs::path();
    }

    bool HandToMailProgram() const {
        constexpr int kPatience = 5'000;  // milliseconds
        const QString program = QStandardPaths::findExecutable("xdg-email");
        const QString mailProgram = ProgramFor("mailto");
        // A web browser would leave the files out and say nothing.
        if (program.isEmpty() || mailProgram.isEmpty() || mailProgram == ProgramFor("https")) return false;
        std::vector<fs::path> attached = files;
        // Of several attachments most mail programs take none, and say nothing.
        if (files.size() > 1 && !mailProgram.contains("thunderbird")) attached = {Archive()};
        if (attached.front().empty()) return false;
        // The script's shell takes a backslash for the beginning of another letter. A company's name could
        // thus end the subject and attach files of the user.
        const QString subject = QString::fromUtf8(Subject().c_str()).replace('\\', '/');
        QStringList arguments{"--subject", subject, "--body", QString::fromUtf8(Body().c_str())};
        for (const fs::path& file : attached) arguments << "--attach" << ToQString(file);
        auto* process = new QProcess;
        process->setProcessChannelMode(QProcess::ForwardedChannels);
        process->start(program, arguments);
        if (!process->waitForStarted() || process->waitForFinished(kPatience)) {
            const bool isDone = process->error() == QProcess::UnknownError &&
                                process->exitStatus() == QProcess::NormalExit && process->exitCode() == 0;
            delete process;
            return isDone;
        }
        // It ends with the mail program, in which the user is writing now: nobody may stop it.
        QObject::connect(process, &QProcess::finished, process, &QObject::deleteLater);
        return true;
    }

    bool WriteDraft(const fs::path& path) const {
        const std::string border = "report-" + std::string(std::string_view(Util::NewUuidText()));
        std::ostringstream draft;
        draft << "X-Unsent: 1\r\nSubject: " << EncodedWord(Subject())
              << "\r\nMIME-Version: 1.0\r\nContent-Type: multipart/mixed; boundary=\"" << border
              << "\"\r\n\r\n--" << border
              << "\r\nContent-Type: text/plain; charset=utf-8\r\nContent-Transfer-Encoding: base64\r\n\r\n"
              << InLines(QByteArray(Body().c_str()).toBase64().toStdString());
        for (const fs::path& file : files) {
            const std::string name = EncodedWord(Util::TString(file.filename().string()));
            draft << "--" << border << "\r\nContent-Type: " << KindOf(file) << "; name=\"" << name
                  << "\"\r\nContent-Disposition: attachment; filename=\"" << name
                  << "\"\r\nContent-Transfer-Encoding: base64\r\n\r\n"
                  << InLines(QByteArray::fromStdString(BytesOf(file)).toBase64().toStdString());
        }
        draft << "--" << border << "--\r\n";
        OutputFile::Writer file(path.string(), OutputFile::Replaces::Own);
        return file.Write(draft.str()) && file.Commit();
    }

    std::unique_ptr<ReportMessage> message;
    std::vector<fs::path> files;
    fs::path folder;
};

}  // namespace

Util::TString ReportMessage::DefaultReportFileName() { return "Report.pdf"; }
Util::TString ReportMessage::DefaultReportExcelFileName() { return "Report.xlsx"; }

std::unique_ptr<CMailMessage> CMailMessage::Create(std::unique_ptr<ReportMessage> message) {
    return message ? std::make_unique<ReportMail>(std::move(message)) : nullptr;
}

std::int32_t GetEMailingTechnique(bool) { return 1; }

void ClearOldMail() {
    const auto oldest = fs::file_time_type::clock::now() - std::chrono::hours(24 * 7);
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(MailFolder(), error)) {
        if (entry.last_write_time(error) < oldest) fs::remove_all(entry.path(), error);
    }
}
