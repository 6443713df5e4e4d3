// What pages are drawn on: a PDF file, a printer, or pictures for the preview.
//
// Every page is drawn in dots of 1/1200 inch from the corner of the paper, whatever the device.
#pragma once
#include <QPageLayout>
#include <QPainter>
#include <QPicture>

#include "host/output/outputfile.h"
#include "host/output/printservice.h"

struct PrinterChoice {
    Util::TString printer;  // empty: the system's default
    int copies = 1;
    bool colour = true;
};

struct PageRange {  // from 1 on, both included
    int first = 1;
    int last = 0;  // 0: to the end
    bool IsAll() const { return first == 1 && last == 0; }
};

class PageDevice {
public:
    virtual ~PageDevice() = default;

    // Ends the page before and begins the next. Null: nothing can be written any more.
    virtual QPainter* NextPage() = 0;

    // Not kept: what was drawn is discarded. False: it could not be written; Error() says why.
    virtual bool Finish(bool keep) = 0;
    virtual Util::TString Error() const { return {}; }

    // The device prints the copies itself.
    virtual bool MakesCopies() const { return false; }
};

// Null when the file or printer cannot be opened; `error` says why.
std::unique_ptr<PageDevice> MakePdfDevice(const Util::TString& path, OutputFile::Replaces replaces,
                                          const QPageLayout& layout, const Util::TString& title,
                                          Util::TString& error);
std::unique_ptr<PageDevice> MakePrinterDevice(const PrinterChoice& choice, const QPageLayout& layout,
                                              const Util::TString& title, Util::TString& error);

// Pages to be looked at. They are kept packed: a long report has thousands.
class DrawnPages {
public:
    std::size_t Count() const { return pages.size(); }
    void Add(const QPicture& page);
    QPicture At(std::size_t place) const;
    void Clear() { pages.clear(); }

private:
    std::vector<QByteArray> pages;
};

// Keeps the pages in `pages`, which must outlive the device.
std::unique_ptr<PageDevice> MakePictureDevice(DrawnPages& pages);

// Lets only these pages through to the device. It fails when none of them came.
std::unique_ptr<PageDevice> LimitToPages(std::unique_ptr<PageDevice> device, PageRange range);
