#include "host/output/internal/pagedevice.h"

#include <malloc.h>

#include <QCoreApplication>
#include <QFile>
#include <QIODevice>
#include <QPdfWriter>
#include <QPrinter>
#include <QPrinterInfo>
#include <QProcess>
#include <QTemporaryDir>

#include "host/foundation/qttexts.h"
#include "host/output/internal/printunits.h"
#include "host/output/outputfile.h"

namespace {

// Lets Qt write through the file writer, which remembers a failure.
class FileSink : public QIODevice {
public:
    explicit FileSink(OutputFile::Writer& file) : writer(file) { open(QIODevice::WriteOnly); }
    bool isSequential() const override { return true; }

protected:
    qint64 readData(char*, qint64) override { return -1; }
    qint64 writeData(const char* data, qint64 size) override {
        return writer.Write({data, std::size_t(size)}) ? size : -1;
    }

private:
    OutputFile::Writer& writer;
};

// Qt takes buffers of 10 MB for each page of a PDF. They stay with the program: given back and taken anew for
// every page, they cost more time than drawing it.
void KeepPageBuffers() {
    constexpr int kMegabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 * kMegabyte);
    mallopt(M_TRIM_THRESHOLD, 64 * kMegabyte);
}

class PdfDevice : public PageDevice {
public:
    PdfDevice(const Util::TString& path, OutputFile::Replaces replaces, const QPageLayout& layout,
              const Util::TString& title)
        : file(path, replaces), sink(file), pdf(&sink) {
        KeepPageBuffers();
        pdf.setResolution(kDotsPerInch);
        pdf.setPageLayout(layout);
        pdf.setTitle(ToQt(title));
        pdf.setCreator(QCoreApplication::applicationName());
    }
    QPainter* NextPage() override {
        if (!file.Error().IsEmpty()) return nullptr;
        const bool begun = painter.isActive() ? pdf.newPage() : painter.begin(&pdf);
        return begun ? &painter : nullptr;
    }
    bool Finish(bool keep) override {
        const bool ended = !painter.isActive() || painter.end();
        return !keep || (ended && file.Commit());
    }
    Util::TString Error() const override { return file.Error(); }

private:
    OutputFile::Writer file;
    FileSink sink;
    QPdfWriter pdf;
    QPainter painter;
};

// The printer gets the pages as a PDF through `lp`, which tells whether the queue took them.
class PrinterDevice : public PageDevice {
public:
    PrinterDevice(const PrinterChoice& itsChoice, const QPageLayout& layout, const Util::TString& title)
        : choice(itsChoice), file(folder.filePath("pages.pdf")), printer(QPrinter::HighResolution) {
        printer.setOutputFormat(QPrinter::PdfFormat);
        printer.setOutputFileName(file);
        printer.setFullPage(true);
        printer.setPageLayout(layout);
        printer.setDocName(ToQt(title));
        printer.setColorMode(choice.colour ? QPrinter::Color : QPrinter::GrayScale);
    }
    QPainter* NextPage() override {
        const bool isFirst = !painter.isActive();
        if (isFirst ? !painter.begin(&printer) : !printer.newPage()) return Fail(), nullptr;
        const double dots = double(printer.resolution()) / kDotsPerInch;
        if (isFirst) painter.scale(dots, dots);
        return &painter;
    }
    bool Finish(bool keep) override {
        const bool ended = !painter.isActive() || painter.end();
        if (!keep) return true;
        if (!ended || !IsWhole()) Fail();
        return error.IsEmpty() && Send();
    }
    Util::TString Error() const override { return error; }
    bool MakesCopies() const override { return true; }

private:
    void Fail() { error = "The folder for temporary files is full or cannot be written."; }

    // QPrinter does not tell that the disk was full, and the queue takes half a file, too.
    bool IsWhole() const {
        constexpr std::string_view kEnd = "%%EOF\n";
        QFile pages(file);
        return pages.open(QIODevice::ReadOnly) && pages.seek(pages.size() - qint64(kEnd.size())) &&
               pages.readAll() == QByteArrayView(kEnd);
    }

    bool Send() {
        constexpr int kPatience = 60'000;  // a print server may be far away
        QStringList arguments = {"-n", QString::number(choice.copies),
                                 "-t", printer.docName(),
                                 "-o", "collate=true",
                                 "-o", "media=" + printer.pageLayout().pageSize().key()};
        if (!choice.printer.IsEmpty()) arguments << "-d" << ToQt(choice.printer);
        QProcess lp;
        lp.start("lp", arguments << file);
        const bool answered = lp.waitForFinished(kPatience);
        if (answered && lp.exitStatus() == QProcess::NormalExit && lp.exitCode() == 0) return true;
        const QByteArray said = lp.readAllStandardError().trimmed();
        const QByteArray reason = said.mid(said.indexOf("lp: ") < 0 ? 0 : said.indexOf("lp: ") + 4);
        error = reason.isEmpty() ? lp.errorString().toStdString() : reason.toStdString();
        return false;
    }

    const PrinterChoice choice;
    const QTemporaryDir folder;
    const QString file;
    QPrinter printer;
    QPainter painter;
    Util::TString error;
};

class PictureDevice : public PageDevice {
public:
    explicit PictureDevice(DrawnPages& store) : pages(store) {}
    QPainter* NextPage() override {
        EndPage();
        page = QPicture();
        return painter.begin(&page) ? &painter : nullptr;
    }
    bool Finish(bool keep) override {
        if (keep) {
            EndPage();
        } else {
            painter.end();
            pages.Clear();
        }
        return true;
    }

private:
    void EndPage() {
        if (painter.isActive() && painter.end()) pages.Add(page);
    }

    DrawnPages& pages;
    QPicture page;  // outlives its painter
    QPainter painter;
};

class SomePages : public PageDevice {
public:
    SomePages(std::unique_ptr<PageDevice> itsDevice, PageRange itsRange)
        : device(std::move(itsDevice)), range(itsRange) {}
    QPainter* NextPage() override {
        ++page;
        if (page >= range.first && (range.last == 0 || page <= range.last)) return device->NextPage();
        waste.Finish(false);
        return waste.NextPage();
    }
    bool Finish(bool keep) override {
        waste.Finish(false);
        isEmpty = keep && page < range.first;
        return device->Finish(keep && !isEmpty) && !isEmpty;
    }
    Util::TString Error() const override {
        return isEmpty ? Util::FormatText("The report ends with page %d.", page) : device->Error();
    }
    bool MakesCopies() const override { return device->MakesCopies(); }

private:
    std::unique_ptr<PageDevice> device;
    PageRange range;
    DrawnPages leftOut;
    PictureDevice waste{leftOut};
    int page = 0;
    bool isEmpty = false;
};

}  // namespace

std::unique_ptr<PageDevice> LimitToPages(std::unique_ptr<PageDevice> device, PageRange range) {
    return std::make_unique<SomePages>(std::move(device), range);
}

std::unique_ptr<PageDevice> MakePdfDevice(const Util::TString& path, OutputFile::Replaces replaces,
                                          const QPageLayout& layout, const Util::TString& title,
                                          Util::TString& error) {
    auto device = std::make_unique<PdfDevice>(path, replaces, layout, title);
    error = device->Error();
    return error.IsEmpty() ? std::move(device) : nullptr;
}

std::unique_ptr<PageDevice> MakePrinterDevice(const PrinterChoice& choice, const QPageLayout& layout,
                                              const Util::TString& title, Util::TString& error) {
    const bool known = choice.printer.IsEmpty() ? !QPrinterInfo::defaultPrinter().isNull()
                                                : !QPrinterInfo::printerInfo(ToQt(choice.printer)).isNull();
    if (!known) {
        error = choice.printer.IsEmpty()
                    ? Util::TString("There is no printer.")
                    : Util::FormatText("The printer \"%s\" is not there any more.", choice.printer);
        return nullptr;
    }
    return std::make_unique<PrinterDevice>(choice, layout, title);
}

void DrawnPages::Add(const QPicture& page) {
    constexpr int kFast = 1;
    pages.push_back(qCompress(reinterpret_cast<const uchar*>(page.data()), qsizetype(page.size()), kFast));
}

QPicture DrawnPages::At(std::size_t place) const {
    const QByteArray drawn = qUncompress(pages[place]);
    QPicture page;
    page.setData(drawn.constData(), uint(drawn.size()));
    return page;
}

std::unique_ptr<PageDevice> MakePictureDevice(DrawnPages& pages) {
    return std::make_unique<PictureDevice>(pages);
}
