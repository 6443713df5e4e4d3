#include "app/plugins/sharewindow.h"

#include <QDialogButtonBox>
#include <QFile>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QTextBrowser>

#include "app/plugins/folderfield.h"
#include "app/plugins/plugins.h"
#include "host/forms/form.h"
#include "host/foundation/xml.h"
#include "host/output/outputfile.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "ui/reportcenter/initstate.h"
#include "ui/reportcenter/pluginbridge.h"

namespace {

using Util::TString;

// What the window was last closed with; no title: cancelled.
struct Answers {
    TString title, description, folder;
} answers;

TString ElementText(const TString& metadata, const char* name) {
    Util::XmlDocument document;
    const Util::XmlNode* element =
        document.LoadXml(metadata) ? document.DocumentElement()->SelectSingleNode(name) : nullptr;
    return element ? element->Text() : TString();
}

std::optional<std::string> Contents(const TString& path) {
    QFile file(path.c_str());
    return file.open(QIODevice::ReadOnly) ? std::optional(file.readAll().toStdString()) : std::nullopt;
}

QString Escaped(const Util::XmlNode& node) { return QString(node.Text().c_str()).toHtmlEscaped(); }

// The header and the first rows of the report's picture.
QString PreviewOf(const TString& xamlFile) {
    constexpr std::size_t kMostRows = 60;
    Util::XmlDocument picture;
    if (!picture.LoadXml(Contents(xamlFile).value_or(""))) return {};
    QString html;
    for (const Util::XmlNode& line : picture.DocumentElement()->Children()) {
        if (line.Name() == "Paragraph") html += "<div align=center><b>" + Escaped(line) + "</b></div>";
    }
    std::vector<const Util::XmlNode*> rows = picture.GetElementsByTagName("TableRow");
    rows.resize(std::min(rows.size(), kMostRows));
    html += "<table align=center cellpadding=2>";
    for (const Util::XmlNode* row : rows) {
        html += "<tr>";
        for (const Util::XmlNode& cell : row->Children()) {
            TString alignment = "Left";
            if (const Util::XmlNode* text = cell.SelectSingleNode("Paragraph"))
                text->Attribute("TextAlignment", alignment);
            html += QString(alignment == "Left" ? "<td>" : "<td align=right>") + Escaped(cell) + "</td>";
        }
        html += "</tr>";
    }
    return html + "</table>";
}

class ShareWindow : public CompanyView {
public:
    explicit ShareWindow(const TString& metadata) {
        constexpr int kLongestTitle = 79;
        title->setMaxLength(kLongestTitle);
        title->setText(ElementText(metadata, "title").c_str());
        title->selectAll();
        description->setMaximumHeight(4 * fontMetrics().lineSpacing());
        description->setTabChangesFocus(true);
        folder->SetFolder(answers.folder);
        auto* preview = new QTextBrowser;
        preview->setLineWrapMode(QTextEdit::NoWrap);
        preview->setHtml(PreviewOf(ElementText(metadata, "xamlfile")));
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Save | QDialogButtonBox::Cancel);
        buttons->button(QDialogButtonBox::Save)->setDefault(true);
        auto* form = new QFormLayout(this);
        form->addRow("&Title", title);
        form->addRow("&Description", description);
        form->addRow("&Folder", folder);
        form->addRow(new QLabel("The template holds no figures. This picture does, and is saved beside it:"));
        form->addRow(preview);
        form->addRow(buttons);
        connect(buttons, &QDialogButtonBox::accepted, this, [this] { Accept(); });
        connect(buttons, &QDialogButtonBox::rejected, this, [this] { window()->close(); });
        setFocusProxy(title);
        setMinimumSize(620, 520);
    }

private:
    void ReadAgain() override { window()->close(); }  // its picture has figures of before
    void Accept() {
        EngineCall call;
        const QString typed = title->text().trimmed();
        if (typed.isEmpty()) return RefuseField(title, "Enter a title.");
        if (!folder->CheckExists()) return;
        answers = {typed.toStdString(), description->toPlainText().toStdString(), folder->Folder()};
        window()->close();
    }

    QLineEdit* title = new QLineEdit;
    QPlainTextEdit* description = new QPlainTextEdit;
    FolderField* folder = new FolderField;
};

std::int64_t LaunchShareTemplateWindow(HWND room, int, int, int, int) {
    answers.title.Empty();
    if (QWidget* parent = WidgetOf(room)) parent->window()->setWindowTitle("Share Template");
    return FillPluginWindow(room, new ShareWindow(ReportCenterInitState::GetShareTemplateMetadata()));
}

void ConvertCalendarTypeToString(int calendar, TString& text) {
    text = calendar == kCalendarYear  ? "Calendar"
           : calendar == kTaxYear     ? "Tax"
           : calendar == kExpiryDates ? "Expiry"
                                      : "Fiscal";
}

TString NameOf(const TString& path) { return Util::ToPath(path).filename().string(); }

// For who gets the files: their names, not where they lay here.
std::string Description(const TString& metadata, const TString& file, const TString& picture) {
    CWZXMLBuilder xml;
    xml.AddAggregate("metadata");
    xml.AddStringElement("title", ElementText(metadata, "title"));
    xml.AddStringElement("description", answers.description);
    xml.AddStringElement("file", NameOf(file));
    xml.AddStringElement("xamlfile", NameOf(picture));
    for (const char* element : {"daterange", "calendartype"})
        xml.AddStringElement(element, ElementText(metadata, element));
    xml.EndAggregate("metadata");
    return {xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize()};
}

// Where it lies now: what is in the folder already is somebody's. Empty: it could not be written.
TString Save(const std::optional<std::string>& contents, const TString& name) {
    const TString path = (Util::ToPath(answers.folder) / name.c_str()).string();
    OutputFile::Writer file(path, OutputFile::Replaces::Nothing);
    if (contents && file.Write(*contents) && file.Commit()) return OutputFile::Last();
    OutputFile::TellNotWritten(path, file.Error());
    return {};
}

void ShareReport(const TString& metadata, bool) {
    const TString source = ElementText(metadata, "file");
    const TString file = Save(Contents(source), NameOf(source));
    if (file.IsEmpty()) return;
    const TString stem = Util::ToPath(file).stem().string();
    const TString picture = Save(Contents(ElementText(metadata, "xamlfile")), stem + ".xaml");
    if (picture.IsEmpty() || Save(Description(metadata, file, picture), stem + ".xml").IsEmpty()) return;
    WZInfoMsgO(MsgText("Saved in %1").Arg(file));
}

}  // namespace

void AddSharePlugin() {
    PluginRegistry& entries = PluginRegistry::Instance();
    entries.Add<PluginWindowProc>(plugin::kReportHost, "LaunchShareTemplateWindow",
                                  LaunchShareTemplateWindow);
    entries.Add<void(TString&, TString&)>(plugin::kReportHost, "GetReportTitleAndDesc",
                                          [](TString& title, TString& description) {
                                              title = std::exchange(answers.title, {});
                                              description = answers.description;
                                          });
    entries.Add<void(int, TString&)>(plugin::kReportHost, "ConvertCalendarTypeToString",
                                     ConvertCalendarTypeToString);
    entries.Add<void(const TString&, bool)>(plugin::kReportHost, "ShareReport", ShareReport);
}
