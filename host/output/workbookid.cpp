#include "host/output/internal/workbookid.h"

#include "host/foundation/platform.h"
#include "host/foundation/xml.h"

namespace {

const std::string kProperties = "docProps/custom.xml", kLinks = "_rels/.rels";
const std::string kNoProperties =
    "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n"
    "<Properties xmlns=\"http://schemas.openxmlformats.org/officeDocument/2006/custom-properties\">"
    "</Properties>";

bool PutBeforeEnd(ZipPackage& package, const std::string& part, const std::string& end,
                  const std::string& addition) {
    std::string content = package.Content(part).value_or("");
    const std::size_t at = content.rfind(end);
    if (at == std::string::npos) return false;
    package.Put(part, content.insert(at, addition));
    return true;
}

bool AddProperties(ZipPackage& package) {
    const bool isKnown =
        PutBeforeEnd(package, kContentTypes, "</Types>",
                     "<Override PartName=\"/docProps/custom.xml\" ContentType=\"application/vnd."
                     "openxmlformats-officedocument.custom-properties+xml\"/>") &&
        PutBeforeEnd(package, kLinks, "</Relationships>",
                     "<Relationship Id=\"rIdReportProperties\" Type=\"http://schemas.openxmlformats.org/"
                     "officeDocument/2006/relationships/custom-properties\" "
                     "Target=\"docProps/custom.xml\"/>");
    if (isKnown) package.Put(kProperties, kNoProperties);
    return isKnown;
}

// The numbers of properties begin at 2.
int FreeNumber(const std::string& properties) {
    int number = 2;
    while (properties.find(" pid=\"" + std::to_string(number) + "\"") != std::string::npos) ++number;
    return number;
}

}  // namespace

Util::TString WorkbookIdOf(const ZipPackage& package) {
    Util::XmlDocument properties;
    if (!package.LoadXml(kProperties, properties)) return {};
    for (const Util::XmlNode* property : properties.GetElementsByTagName("property")) {
        Util::TString name;
        if (property->Attribute("name", name) && name == kWorkbookIdProperty) return property->Text();
    }
    return {};
}

Util::TString GiveWorkbookId(ZipPackage& package) {
    const Util::TString known = WorkbookIdOf(package);
    if (!known.IsEmpty() || (!package.Has(kProperties) && !AddProperties(package))) return known;
    const Util::TString id = Util::NewUuidText();
    const std::string number = std::to_string(FreeNumber(package.Content(kProperties).value_or("")));
    const bool added = PutBeforeEnd(
        package, kProperties, "</Properties>",
        "<property fmtid=\"{D5CDD505-2E9C-101B-9397-08002B2CF9AE}\" pid=\"" + number + "\" name=\"" +
            kWorkbookIdProperty +
            "\"><vt:lpwstr "
            "xmlns:vt=\"http://schemas.openxmlformats.org/officeDocument/2006/docPropsVTypes\">" +
            std::string(std::string_view(id)) + "</vt:lpwstr></property>");
    return added ? id : Util::TString();
}
