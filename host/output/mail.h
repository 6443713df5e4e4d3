#pragma once
#include "host/foundation/texts.h"
class ReportMessage {  // what a report mail says; given to CMailMessage::Create
public:
    ReportMessage(std::int32_t reportType, const Util::TString& folder, const Util::TString& fileName);
    virtual ~ReportMessage() = default;
    static Util::TString DefaultReportFileName();       // "Report.pdf"
    static Util::TString DefaultReportExcelFileName();  // "Report.xlsx"
};
class ReportExcelMessage : public ReportMessage {
public:
    using ReportMessage::ReportMessage;
};

class CMailMessage {
public:
    // takes the message over; null only for a null message
    static CMailMessage* Create(ReportMessage* message);
    virtual ~CMailMessage() = default;
    // >= 0 handed over; < 0 nobody took it (the user was told)
    virtual std::int32_t Send() = 0;
    virtual bool SetAttachedTxnFile(const Util::TString& path) = 0;  // first attachment
    // each further one; false = unreadable file
    virtual bool SetAttachedReportsFile(const Util::TString& path) = 0;
};
// 1: the desktop's mail program, any number of attachments. Never 2
std::int32_t GetEMailingTechnique(bool);
