// Mail with reports attached, handed to the desktop's mail program. Nothing is sent by this program itself.
//
// The attachments are copied when the mail is handed over, so the caller may delete them afterwards. Without
// a mail program the user saves them himself; headless, a draft with the attachments inside is written.
#pragma once
#include "host/foundation/texts.h"

// What a report mail is about.
class ReportMessage {
public:
    ReportMessage(std::int32_t itsReportType, const Util::TString& itsFolder,
                  const Util::TString& itsFileName)
        : reportType(itsReportType), folder(itsFolder), fileName(itsFileName) {}
    virtual ~ReportMessage() = default;

    static Util::TString DefaultReportFileName();       // "Report.pdf"
    static Util::TString DefaultReportExcelFileName();  // "Report.xlsx"

    const std::int32_t reportType;
    const Util::TString folder, fileName;
};

class ReportExcelMessage : public ReportMessage {
public:
    using ReportMessage::ReportMessage;
};

class CMailMessage {
public:
    // Null only for a null message.
    static std::unique_ptr<CMailMessage> Create(std::unique_ptr<ReportMessage> message);
    virtual ~CMailMessage() = default;

    // 0 or more: handed over. Negative: nobody took it, and the user was told.
    virtual std::int32_t Send() = 0;

    // The first attachment, and each further one. False = unreadable file.
    virtual bool SetAttachedTxnFile(const Util::TString& path) = 0;
    virtual bool SetAttachedReportsFile(const Util::TString& path) = 0;
};

// 1: the desktop's mail program, any number of attachments. Never 2.
std::int32_t GetEMailingTechnique(bool);

// Removes what was handed over more than a week ago.
void ClearOldMail();
