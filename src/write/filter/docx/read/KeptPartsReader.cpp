/*
 * Copies parts of a package as raw bytes into a KeptParts, which Take hands over at the end. A
 * part that is missing, too large or in a foreign namespace is left out without an error. Building
 * blocks are the involved case: their relationships are followed from part to part, and the group
 * is kept whole or not at all.
 */
#include "write/filter/docx/read/KeptPartsReader.h"

#include <cstdint>
#include <new>
#include <string_view>
#include <utility>
#include <vector>

#include "base/zip/ZipFile.h"
#include "openxml/OpenXMLImportUtils.h"
#include "openxml/PackageParts.h"

namespace qro_write_filter {

using qro_filter_import_openxml::OpenXMLImportUtils;
using qro_filter_import_openxml::PackageParts;

namespace {

// The strict kind of package has namespaces of its own, which don't fit into what is saved.
std::string WithNamespace(std::string bytes, std::string_view name) {
    // This is a plain search in the bytes; the XML isn't parsed.
    return bytes.find(name) != bytes.npos ? std::move(bytes) : std::string();
}

}  // namespace

void KeptPartsReader::ReadCustomProperties(const std::string& part) {
    parts_.customProperties = WithNamespace(
        Read(part), "http://schemas.openxmlformats.org/officeDocument/2006/custom-properties");
}

void KeptPartsReader::ReadData(const std::string& part) {
    // The name is noted before the content is read, so a second mention is ignored even if the
    // first reading gave nothing.
    if (!names_.insert(part).second)
        return;
    if (std::string content = Read(part); !content.empty())
        parts_.data.push_back({std::move(content), ReadProperties(part)});
}

// The parts keep their places towards each other, as they name each other by them. Those outside of
// the usual folder get another one, where no other part of the saved package is.
void KeptPartsReader::ReadBlocks(const std::string& part) {
    constexpr std::string_view USUAL_FOLDER = "word/glossary/";
    constexpr std::string_view OTHER_FOLDER = "blocks/";
    std::vector<std::string> names{part};
    std::set<std::string> known{part};
    std::vector<qro_write::KeptParts::Block> blocks;
    PackageParts parts(package_);
    bool areMoved = false;
    bool hasFixedNames = false;
    // The list grows while it is walked, hence the index instead of an iterator; known keeps parts
    // that refer to each other from being read endlessly.
    for (size_t i = 0; i < names.size(); ++i) {
        // A copy, because push_back below may move the strings of the list.
        const std::string name = names[i];
        // Targets that are no entries of the package are passed over here.
        if (!package_.GetEntry(name.c_str()))
            continue;
        // Without a slash, npos + 1 gives 0 and the whole name is the file. For
        // "word/glossary/document.xml" the relationships are sought in
        // "word/glossary/_rels/document.xml.rels".
        const size_t file = name.rfind('/') + 1;
        blocks.push_back(
            {name, parts.GetSpelledType(name), Read(name),
             Read(parts.Find(name.substr(0, file) + "_rels/" + name.substr(file) + ".rels"))});
        areMoved |= !name.starts_with(USUAL_FOLDER) && !name.starts_with(OTHER_FOLDER);
        // A target that begins with a slash counts from the root of the package and would miss its
        // part after a move.
        hasFixedNames |= blocks.back().relationships.find("Target=\"/") != std::string::npos;
        const std::unique_ptr<qro_filter_import_openxml::RelationshipMap> relationships(
            OpenXMLImportUtils::CreateOpenXMLRels(package_, name));
        if (!relationships)
            continue;
        for (const auto& [id, target] : *relationships) {
            const std::string next = PackageParts::GetPartName(target);
            if (known.insert(next).second)
                names.push_back(next);
        }
    }
    // The first block is the part that was asked for, as a missing one leads to no others and
    // leaves the list empty.
    if (blocks.empty() || (areMoved && hasFixedNames) ||
        WithNamespace(blocks.front().content,
                      "http://schemas.openxmlformats.org/wordprocessingml/2006/main")
            .empty())
        return;
    if (areMoved) {
        // Parts in the usual folder are moved as well, or the relative targets between them and
        // the rest would break: "a/b.xml" becomes "blocks/a/b.xml", and "word/glossary/c.xml"
        // becomes "blocks/word/glossary/c.xml".
        for (qro_write::KeptParts::Block& block : blocks)
            block.name.insert(0, OTHER_FOLDER);
    }
    parts_.blocks = std::move(blocks);
}

void KeptPartsReader::ReadFont(qro_write::KeptParts::Font font, const std::string& part) {
    font.content = Read(part);
    if (!font.content.empty())
        parts_.fonts.push_back(std::move(font));
}

std::string KeptPartsReader::ReadProperties(const std::string& dataPart) const {
    qro_filter_import_openxml::RelationshipKinds kinds;
    const std::unique_ptr<qro_filter_import_openxml::RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package_, dataPart, &kinds));
    // The first relationship of this kind decides, even if its part turns out empty.
    for (const auto& [id, kind] : kinds) {
        if (kind == u"customXmlProps") {
            return WithNamespace(Read(PackageParts::GetPartName(relationships->at(id))),
                                 "http://schemas.openxmlformats.org/officeDocument/2006/customXml");
        }
    }
    return {};
}

// What can't be kept is no reason to refuse the document.
std::string KeptPartsReader::Read(const std::string& part) const {
    try {
        const std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package_, part);
        return {bytes.begin(), bytes.end()};
    } catch (const std::bad_alloc&) {
        return {};
    }
}

// The exchange leaves an empty set of parts behind, so a second call doesn't give the same parts
// again.
std::shared_ptr<const qro_write::KeptParts> KeptPartsReader::Take() {
    return std::make_shared<const qro_write::KeptParts>(std::exchange(parts_, {}));
}

}  // namespace qro_write_filter
