/*
 * Looks up the main text part through the content types of the package. It collects the part names
 * declared for a document or, failing that, for a template, adds the usual names, and answers with
 * the first candidate that the package really holds.
 */
#include "write/filter/docx/read/DocxMainPart.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/xml/XMLSource.h"
#include "base/zip/ZipFile.h"
#include "write/filter/docx/read/ContentTypes.h"
#include "write/filter/docx/read/ContentTypesFileHandler.h"

namespace qro_write_filter {

namespace {

constexpr const char16_t* DOCUMENT_TYPE =
    u"application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml";
constexpr const char16_t* TEMPLATE_TYPE =
    u"application/vnd.openxmlformats-officedocument.wordprocessingml.template.main+xml";

}  // namespace

std::string FindDocxMainPart(qro_base::ZipFile& package) {
    ContentTypes contentTypes;
    qro_xml::XMLSource source(package, "[Content_Types].xml");
    ContentTypesFileHandler(source, contentTypes).Handle();
    const ContentTypes::PartNames* declared = contentTypes.GetPartNames(DOCUMENT_TYPE);
    if (!declared)
        declared = contentTypes.GetPartNames(TEMPLATE_TYPE);
    if (!declared)
        return {};

    // Some packages declare further parts of the type. The usual names also stand in for a declared
    // one that isn't there.
    constexpr const char16_t* USUAL_NAME = u"/word/document.xml";
    ContentTypes::PartNames names = *declared;
    // With "/word/document2.xml" and "/word/document.xml" declared in this order, the second is
    // tried first. The others keep their declared order.
    std::stable_partition(names.begin(), names.end(),
                          [](const std::u16string& name) { return name == USUAL_NAME; });
    names.insert(names.end(), {USUAL_NAME, u"/document.xml"});
    for (const std::u16string& name : names) {
        // starts_with counts as 1 or 0 here, so one leading slash is dropped if there is one:
        // declared part names begin with a slash, the names of zip entries don't.
        const std::string entryName = qro_base::ToUtf8(name.substr(name.starts_with(u'/')));
        if (package.GetEntry(entryName.c_str()))
            return entryName;
    }
    return {};
}

}  // namespace qro_write_filter
