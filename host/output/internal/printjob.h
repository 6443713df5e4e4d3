// One open print job: what the caller has told it, and the pages or the text that come out.
#pragma once
#include "host/output/internal/csvtable.h"
#include "host/output/internal/pagefit.h"
#include "host/output/internal/printchoices.h"

class PrintJob {
public:
    PrintJob(PrintKind kind, PrintOutputKind output, const PrintJobSettings& settings,
             const PrintChoices& choices);

    // False: printer or file cannot be opened; Error() says why.
    bool Open(const Util::TString& path, OutputFile::Replaces replaces);

    // False: it could not be written.
    bool Close(bool printed);
    const Util::TString& Error() const { return error; }

    bool IsPaged() const { return output != kCsvFile; }
    PageBuilder& Pages() { return *pages; }

    bool PutLine(const PrintLineValues& line);
    std::uint32_t CopiesLeft() const;
    PrintDC DrawingPage();

    // Works out the width factor from the body's columns. False: there are none.
    bool FitWidth(std::uint32_t repeatedCells);
    std::uint32_t Strips() const;
    void ApplyScale() { fonts.SetScale(fit.Scale()); }

    const PrintKind kind;
    const PrintOutputKind output;
    const PrintChoices choices;
    const bool hasGroups;
    const Util::TString title;
    JobContent content;
    PrintFonts fonts;
    PageFit fit;
    std::uint32_t repeated = 0;  // cells that stand on every strip
    QPageLayout paper;
    PageArea area;
    DrawnPages preview;
    std::unique_ptr<PreviewWindow> previewWindow;

private:
    const PrintLineLayout* Block(std::uint16_t number) const;
    Util::TString error;
    ColumnGroups groups;
    std::unique_ptr<PageDevice> device;
    std::unique_ptr<PageBuilder> pages;
    std::unique_ptr<CsvTable> csv;
    PrintDC drawing = nullptr;
};
