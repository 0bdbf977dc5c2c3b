/*
 * Turns the names found in relationships and content types into names of entries in the package.
 * Resolve combines a target with the folder of its source and looks it up through Find, which
 * answers with the package's own spelling. GetMainPart and GetCoreProperties try the relationships
 * of the package first and fall back on content types or usual names. The content types are read
 * once, when first needed, and shared by all later questions. GetTargetName and GetPartName
 * convert between entry names and the names in relationship maps.
 */
#include "openxml/PackageParts.h"

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/xml/XMLSource.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipFile.h"
#include "openxml/ContentTypesFileHandler.h"
#include "openxml/OpenXMLImportUtils.h"

namespace qro_filter_import_openxml {

using qro_write_filter::ContentTypes;

namespace {

constexpr std::string_view WORD_FOLDER = "word/";

// Written in lower case because GetType answers in lower case and IsMainPart compares exactly.
constexpr std::u16string_view MAIN_TYPES[] = {
    u"application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml",
    u"application/vnd.openxmlformats-officedocument.wordprocessingml.template.main+xml",
};

constexpr const char* USUAL_MAIN_PARTS[] = {"word/document.xml", "document.xml"};

// With its slash; empty for a part that lies in no folder.
std::string_view GetFolder(std::string_view part) {
    // "word/document.xml" gives "word/". Without a slash npos + 1 wraps to 0, and the result is
    // empty.
    return part.substr(0, part.rfind('/') + 1);
}

// A path from the package's root, without the segments "." and "..".
std::string RemoveDotSegments(std::string_view path) {
    // The slash put in front makes the path absolute, so that a surplus ".." ends at the root
    // instead of staying in the name: "word/../../a.xml" becomes "a.xml". The slash is taken off
    // again, as entry names have none.
    return std::filesystem::path("/" + std::string(path)).lexically_normal().string().substr(1);
}

}  // namespace

std::string PackageParts::Find(std::string_view name) const {
    const qro_base::ZipEntry* entry = package_.FindEntry(name);
    return entry ? entry->GetName() : std::string();
}

std::string PackageParts::Resolve(std::string_view sourcePart, std::string_view target) const {
    // A fragment points into the part and doesn't belong to its name.
    target = target.substr(0, target.find('#'));
    const bool absolute = target.starts_with('/');
    const std::string name =
        RemoveDotSegments(std::string(absolute ? "" : GetFolder(sourcePart)).append(target));
    // From "word/document.xml", the target "word/media/image1.png" first gives
    // "word/word/media/image1.png". If there is no such entry, the target is tried from the root
    // as "word/media/image1.png". If that fails too, the first name is the answer.
    std::string part = Find(name);
    // Some programs name parts from the root without saying so.
    if (part.empty() && !absolute)
        part = Find(RemoveDotSegments(target));
    return part.empty() ? name : part;
}

std::u16string PackageParts::GetType(std::string_view part) {
    return GetContentTypes().GetType(qro_base::ToUtf16(part));
}

std::string PackageParts::GetSpelledType(std::string_view part) {
    const std::u16string type = GetContentTypes().GetSpelledType(qro_base::ToUtf16(part));
    // No package may leave it open.
    return type.empty() ? "application/octet-stream" : qro_base::ToUtf8(type);
}

const ContentTypes& PackageParts::GetContentTypes() {
    // The object is stored before it is filled, so the part is read at most once, even when it
    // yields no types.
    if (!contentTypes_) {
        contentTypes_ = std::make_unique<ContentTypes>();
        qro_xml::XMLSource source(package_, Find("[Content_Types].xml").c_str());
        qro_write_filter::ContentTypesFileHandler(source, *contentTypes_).Handle();
    }
    return *contentTypes_;
}

bool PackageParts::IsMainPart(std::string_view part) {
    return !part.empty() && std::ranges::find(MAIN_TYPES, GetType(part)) != std::end(MAIN_TYPES);
}

// Without a relationships part the map is null, but then kinds is empty too and the loop never
// touches it. Each id in kinds is also in the map, since the handler stores the target first, so
// at() finds it. Relationships whose part isn't in the package are passed over, and ids are tried
// in their sorted order.
std::string PackageParts::FindRelated(std::u16string_view kind) const {
    RelationshipKinds kinds;
    const std::unique_ptr<RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package_, "", &kinds));
    for (const auto& [id, found] : kinds) {
        const std::string part = found == kind ? GetPartName(relationships->at(id)) : "";
        if (package_.GetEntry(part.c_str()))
            return part;
    }
    return {};
}

std::string PackageParts::GetMainPart() {
    const std::string related = FindRelated(u"officeDocument");
    if (IsMainPart(related))
        return related;

    // Without that relationship the type tells it. Some packages declare further parts of the type,
    // or one that isn't there: the usual names come first, and stand in.
    for (const char* name : USUAL_MAIN_PARTS) {
        // Here the entry must exist and have a main type; the last resort below asks only that it
        // exists.
        if (const std::string part = Find(name); IsMainPart(part))
            return part;
    }
    std::vector<std::string> names;
    for (const std::u16string_view type : MAIN_TYPES) {
        if (const ContentTypes::PartNames* declared = GetContentTypes().GetPartNames(type))
            std::ranges::transform(*declared, std::back_inserter(names), qro_base::ToUtf8);
    }
    // The usual names are added only when the package declares a main type at all. They come last,
    // so a declared part that exists wins.
    if (!names.empty())
        names.insert(names.end(), std::begin(USUAL_MAIN_PARTS), std::end(USUAL_MAIN_PARTS));
    for (const std::string& name : names) {
        if (const std::string part = Resolve("", name); package_.GetEntry(part.c_str()))
            return part;
    }
    return {};
}

std::string PackageParts::GetCoreProperties() const {
    std::string part = FindRelated(u"core-properties");
    for (const char* usualName : {"docProps/core.xml", "core.xml"}) {
        if (part.empty())
            part = Find(usualName);
    }
    return part;
}

// "word/media/image1.png" becomes "media/image1.png", and "docProps/core.xml" becomes
// "/docProps/core.xml". GetPartName reverses this, so the two must change together.
std::u16string PackageParts::GetTargetName(std::string_view part) {
    return qro_base::ToUtf16(part.starts_with(WORD_FOLDER)
                                 ? std::string(part.substr(WORD_FOLDER.size()))
                                 : '/' + std::string(part));
}

std::string PackageParts::GetPartName(std::u16string_view targetName) {
    return targetName.starts_with(u'/') ? qro_base::ToUtf8(targetName.substr(1))
                                        : std::string(WORD_FOLDER) + qro_base::ToUtf8(targetName);
}

}  // namespace qro_filter_import_openxml
