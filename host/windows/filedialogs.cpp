// Dialogs for files and fonts.
#include <QApplication>
#include <QColorDialog>
#include <QFileDialog>
#include <QFileIconProvider>
#include <QFontDialog>
#include <QItemSelectionModel>
#include <QLabel>
#include <QListView>
#include <QPushButton>
#include <QStandardPaths>
#include <QVBoxLayout>

#include "host/foundation/qttexts.h"
#include "host/windows/dialogs.h"
#include "host/windows/internal/fontaccess.h"
#include "host/windows/messages.h"
#include "host/windows/newfiledialog.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

// "Name (*.wzw *.WZW ...)": Qt compares patterns by letter case, the users' files come in both.
QString FilterText(const FileFilter& filter) {
    // Turns "*.WZW;*.WZA" into "*.wzw *.WZW *.wza *.WZA". Empty parts, as after a closing
    // semicolon, are dropped.
    QStringList patterns;
    for (const QString& pattern : ToQt(filter.patterns).split(';', Qt::SkipEmptyParts)) {
        patterns << pattern.toLower();
        // A pattern without letters, such as "*.*", is the same in both cases and is listed once.
        if (pattern.toUpper() != pattern.toLower()) patterns << pattern.toUpper();
    }
    return ToQt(filter.name) + " (" + patterns.join(' ') + ")";
}

// Keeps the order of the filters: SaveDialog uses a text's index here to find the ending that
// belongs to it.
QStringList FilterTexts(const std::vector<FileFilter>& filters) {
    QStringList texts;
    for (const FileFilter& filter : filters) texts << FilterText(filter);
    return texts;
}

// Names are all it goes by. Qt would open files of unknown endings to see what they are, and closing the
// company file again takes away the locks that the database has on it.
class PlainIcons : public QFileIconProvider {
public:
    using QFileIconProvider::icon;
    // The inner call goes to the base class's overload for icon types, which this override would
    // hide without the using line above.
    QIcon icon(const QFileInfo& file) const override { return icon(file.isDir() ? Folder : File); }
    QString type(const QFileInfo& file) const override {
        return file.isDir() ? QString("Folder") : file.suffix();
    }
};

// The key into LastFolders: the first pattern of the first filter counts, so "*.WZW;*.WZA" gives
// "wzw". Without filters it is empty, the key of the shared folder.
QString EndingOf(const std::vector<FileFilter>& filters) {
    return filters.empty() ? QString()
                           : ToQt(filters.front().patterns).section(';', 0, 0).section('.', -1).toLower();
}

// By the endings of files that have one of their own. That of the others is at first the user's documents:
// the program may have been started from its own folder.
std::map<QString, QString>& LastFolders() {
    // Filled at the first call and kept until the program ends. The entry with the empty key is
    // there from the start, so LastFolder can fall back on it.
    static std::map<QString, QString> folders = {
        {{}, QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation)}};
    return folders;
}

// Answers a reference into the map, through which Choose stores the new folder. An ending without
// an entry of its own gets the shared one, so a choice made there moves the start folder of all
// such endings. Only SetDialogFolder adds entries.
QString& LastFolder(const QString& ending) {
    const auto own = LastFolders().find(ending);
    QString& folder = own == LastFolders().end() ? LastFolders()[{}] : own->second;
    // The home folder replaces the missing one in the map itself, so it stays even if the dialog
    // is then cancelled.
    if (!QDir(folder).exists()) folder = QDir::homePath();
    return folder;
}

// Base of every dialog for files and folders here. The constructor sets icons, folder and filters,
// the caller then sets mode and options, and Choose runs the dialog and remembers the folder.
class FileDialog : public QFileDialog {
public:
    // It begins to read its folder at once, so it is made where no company file is.
    FileDialog(HWND owner, const Util::TString& title, const std::vector<FileFilter>& filters)
        : QFileDialog(ParentFor(owner), ToQt(title), QDir::rootPath()), ending(EndingOf(filters)) {
        static PlainIcons& icons = *new PlainIcons;  // its thread may outlive the dialog
        setIconProvider(&icons);
        // Must follow setIconProvider: from here on the folder with the user's files is read, and
        // Qt's own provider would look into them.
        setDirectory(LastFolder(ending));
        if (!filters.empty()) setNameFilters(FilterTexts(filters));
    }
    // Empty when cancelled, and the remembered folder then stays as it was.
    QStringList Choose() {
        EngineCall call;
        if (exec() != QDialog::Accepted) return {};
        const QStringList chosen = selectedFiles();
        // In Directory mode the choice is itself the folder; otherwise it is the parent of the
        // first file, "/a/b" for "/a/b/x.wzw".
        LastFolder(ending) = fileMode() == Directory ? chosen.first() : QFileInfo(chosen.first()).path();
        return chosen;
    }

protected:
    // A path that is typed in whole passes the folder that is shown, which then counts as chosen, too, and
    // comes first.
    void accept() override {
        // Only the shown folder's own row is deselected, files that the user marked stay selected.
        // It has to happen before the base class reads the selection.
        if (const auto* shown = findChild<QListView*>("listView"))
            shown->selectionModel()->select(shown->rootIndex(),
                                            QItemSelectionModel::Deselect | QItemSelectionModel::Rows);
        QFileDialog::accept();
    }

private:
    // Over the dialog that the user is in.
    static QWidget* ParentFor(HWND owner) {
        QWidget* modal = QApplication::activeModalWidget();
        return modal ? modal : WidgetOf(owner);
    }
    const QString ending;
};

std::optional<Util::TString> FirstOf(const QStringList& files) {
    if (files.isEmpty()) return std::nullopt;
    return FromQt(files.first());
}

// Programs go by a file's ending: one that tells another kind, or the year of "Sales 6.2024", is no ending.
QString WithEnding(const QString& file, const QStringList& endings, const QString& usual) {
    // The dot is part of the comparison and letter case is not: with "wzw", "Sales.WZW" stays as
    // it is and "Sales 6.2024" becomes "Sales 6.2024.wzw".
    const bool isThere = std::ranges::any_of(
        endings, [&](const QString& ending) { return file.endsWith("." + ending, Qt::CaseInsensitive); });
    return isThere ? file : file + "." + usual;
}

bool MayReplace(const QString& file) {
    return !QFileInfo::exists(file) ||
           MessageContextContainer().YesNoMsgO("Replace File",
                                               MsgText("%1 exists already. Replace it?").Arg(FromQt(file)));
}

// The ending at an index belongs to the filter at the same index, and there must be at least one.
// With mayReplace false nobody asks about an existing file: its name is returned, and the caller
// has to deal with it.
std::optional<Util::TString> SaveDialog(HWND owner, const Util::TString& title,
                                        const Util::TString& proposedName,
                                        const std::vector<FileFilter>& filters, const QStringList& endings,
                                        bool mayReplace) {
    if (IsHeadless()) return std::nullopt;
    FileDialog dialog(owner, title, filters);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, !mayReplace);  // else it asks
    const QStringList kinds = FilterTexts(filters);
    // Looks up the ending of the filter selected at the time of the call; a filter text that is
    // not found gives the first ending.
    const auto ending = [&] { return endings.value(kinds.indexOf(dialog.selectedNameFilter()), endings[0]); };
    dialog.setDefaultSuffix(endings[0]);
    // Keeps the suffix in step with the filter. Qt adds it only to names that have none, so
    // WithEnding still has to look at the result.
    QObject::connect(&dialog, &QFileDialog::filterSelected, &dialog,
                     [&] { dialog.setDefaultSuffix(ending()); });
    dialog.selectFile(ToQt(proposedName));
    const QStringList chosen = dialog.Choose();
    if (chosen.isEmpty()) return std::nullopt;
    const QString file = WithEnding(chosen.first(), endings, ending());
    // Qt asked about the name as it was chosen. If WithEnding made it longer, that question was
    // about another file, so MayReplace asks again for the final name; a No there counts as
    // cancelled.
    const bool isAsked = file == chosen.first() || !mayReplace;
    return isAsked || MayReplace(file) ? std::optional(FromQt(file)) : std::nullopt;
}

}  // namespace

// Gives this ending a folder of its own, apart from the shared one. Lookups use lower case without
// a dot, as in "wzw", so the ending must be given that way.
void SetDialogFolder(const char* ending, const Util::TString& folder) {
    LastFolders()[ending] = ToQt(folder);
}

std::optional<Util::TString> DoFileOpenDlg(HWND owner, const Util::TString& title,
                                           const std::vector<FileFilter>& filters,
                                           const Util::TString& extension, const Util::TString&) {
    if (IsHeadless()) return std::nullopt;
    FileDialog dialog(owner, title, filters);
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setDefaultSuffix(ToQt(extension));
    return FirstOf(dialog.Choose());
}

std::vector<Util::TString> DoFilesOpenDlg(HWND owner, const Util::TString& title,
                                          const std::vector<FileFilter>& filters) {
    std::vector<Util::TString> chosen;
    if (IsHeadless()) return chosen;
    FileDialog dialog(owner, title, filters);
    dialog.setFileMode(QFileDialog::ExistingFiles);
    // A cancelled dialog gives no files, so the result stays empty.
    for (const QString& file : dialog.Choose()) chosen.push_back(FromQt(file));
    return chosen;
}

std::optional<Util::TString> DoFileSaveDlg(HWND owner, const Util::TString& title,
                                           const Util::TString& proposedName, const FileFilter& filter,
                                           const Util::TString& extension) {
    return SaveDialog(owner, title, proposedName, {filter}, {ToQt(extension)}, true);
}

std::optional<Util::TString> AskForNewFile(HWND owner, const Util::TString& title,
                                           const Util::TString& proposedName, const FileFilter& filter,
                                           const Util::TString& extension) {
    // False: the name of an existing file comes back without a question.
    return SaveDialog(owner, title, proposedName, {filter}, {ToQt(extension)}, false);
}

std::optional<Util::TString> AskForFileOf(const std::vector<FileFilter>& kinds, HWND owner,
                                          const Util::TString& title, const Util::TString& proposedName) {
    QStringList endings;
    // Takes what follows the last dot of all the patterns, so "*.WZW;*.WZA" gives "WZA". The list
    // of kinds must not be empty, since SaveDialog reads the first ending.
    for (const FileFilter& kind : kinds) endings << ToQt(kind.patterns).section('.', -1);
    return SaveDialog(owner, title, proposedName, kinds, endings, true);
}

std::optional<Util::TString> AskForFolder(HWND owner, const Util::TString& title,
                                          const Util::TString& present) {
    if (IsHeadless()) return std::nullopt;
    // Without filters the key is empty, so the folder chosen here also becomes the start for files
    // whose ending has no folder of its own.
    FileDialog dialog(owner, title, {});
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    // Takes precedence over the remembered folder that the constructor has set.
    if (!present.IsEmpty()) dialog.setDirectory(ToQt(present));
    return FirstOf(dialog.Choose());
}

bool ChooseFontDialog(HWND owner, const Util::TString& title, LOGFONTA& font, COLORREF& color) {
    constexpr double kPointsPerInch = 72;
    if (IsHeadless()) return false;
    // Declared before its parts and so destroyed after them: each part leaves its parent first,
    // and Qt does not try to delete an object on the stack.
    QDialog dialog(WidgetOf(owner));
    dialog.setWindowTitle(QObject::tr("Font: %1").arg(ToQt(title)));
    QFont shown = FontAtDpi(font, GetScreenDpi());
    // The chooser works in points. A height of -12 is 12 points; otherwise pixels are converted,
    // 16 at 96 dots per inch giving 16 * 72 / 96 = 12.
    shown.setPointSizeF(font.lfHeight < 0 ? -font.lfHeight
                                          : shown.pixelSize() * kPointsPerInch / GetScreenDpi());
    QFontDialog chooser(shown);
    // Makes the chooser, a dialog by itself, an ordinary part of this one. Its own buttons are
    // left out because OK and Cancel below serve for font and colour together.
    chooser.setWindowFlags(Qt::Widget);
    chooser.setOptions(QFontDialog::NoButtons | QFontDialog::DontUseNativeDialog);
    QPushButton colorButton(QObject::tr("Color..."));
    QLabel sample("AaBbYyZz 1,234.56");
    // Red is in the lowest byte: 0x00FF8000 is red 0, green 128, blue 255.
    QColor chosen = QColor(int(color & 0xFF), int(color >> 8 & 0xFF), int(color >> 16 & 0xFF));
    // Captures by reference, so each call shows the font and colour of that moment.
    const auto showSample = [&] {
        sample.setFont(chooser.currentFont());
        sample.setStyleSheet("color: " + chosen.name());
    };
    showSample();
    QObject::connect(&chooser, &QFontDialog::currentFontChanged, showSample);
    QObject::connect(&colorButton, &QPushButton::clicked, [&] {
        const QColor picked = QColorDialog::getColor(chosen, &dialog);
        // An invalid colour means that the colour dialog was cancelled; the former one is kept.
        if (picked.isValid()) chosen = picked;
        showSample();
    });
    // The chooser gets the keys first: Esc would only hide it, and Enter presses a default button of its own.
    QPushButton enter(&chooser);
    // Without size it is not seen, yet as the chooser's default button it takes Enter and accepts
    // the whole dialog.
    enter.setFixedSize(0, 0);
    enter.setFocusPolicy(Qt::NoFocus);
    enter.setDefault(true);
    QObject::connect(&enter, &QPushButton::clicked, &dialog, &QDialog::accept);
    // Passes the chooser's result on, so Esc inside it closes the whole dialog as cancelled.
    QObject::connect(&chooser, &QDialog::finished, &dialog, &QDialog::done);
    QVBoxLayout layout(&dialog);
    for (QWidget* part : {static_cast<QWidget*>(&chooser), static_cast<QWidget*>(&colorButton),
                          static_cast<QWidget*>(&sample), static_cast<QWidget*>(OkAndCancel(dialog))}) {
        layout.addWidget(part);
    }
    // Otherwise the button would stretch over the full width.
    layout.setAlignment(&colorButton, Qt::AlignLeft);

    EngineCall call;
    // Font and colour of the caller are written only below this line, so cancelling leaves both
    // unchanged.
    if (dialog.exec() != QDialog::Accepted) return false;
    const QFont picked = chooser.currentFont();
    // Negative because the size is in points, rounded to whole ones: 10.5 is stored as -11. Fields
    // not set here, such as lfCharSet, keep the caller's values.
    font.lfHeight = -qRound(picked.pointSizeF());
    font.lfWeight = picked.weight();
    font.lfItalic = picked.italic();
    font.lfUnderline = picked.underline();
    font.lfStrikeOut = picked.strikeOut();
    font.lfFaceName = FromQt(picked.family());
    // Reverses the split above; the highest byte becomes 0.
    color = COLORREF(chosen.red()) | COLORREF(chosen.green()) << 8 | COLORREF(chosen.blue()) << 16;
    return true;
}
