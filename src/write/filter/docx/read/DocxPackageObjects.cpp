/*
 * Brings the pictures and embedded objects that a part's relationships point to into the shared
 * context, where readers look them up by target. A target must exist in the package; then its
 * declared kind, or else its folder and ending, decides how it is loaded. Several parts may refer
 * to the same target, so one that the context already lists is passed over.
 */
#include <algorithm>
#include <cctype>
#include <iterator>
#include <memory>
#include <string_view>

#include "base/zip/ZipFile.h"
#include "common/OleData.h"
#include "drawing/filter/drawingml/ImageFileHandler.h"
#include "openxml/OpenXMLImportUtils.h"
#include "openxml/PackageParts.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportFilter.h"

namespace qro_write_filter {

using qro_filter_import_openxml::OpenXMLImportUtils;
using qro_filter_import_openxml::PackageParts;
using qro_filter_import_openxml::RelationshipKinds;

namespace {

enum class ObjectKind { NONE, IMAGE, EMBEDDED_OBJECT };

bool HasPictureEnding(std::string_view part) {
    constexpr std::string_view ENDINGS[] = {"bmp", "emf", "gif",  "ico", "jpeg",
                                            "jpg", "png", "tiff", "tif", "wmf"};
    // Without a dot, rfind gives npos, and npos + 1 is 0, so the whole name is compared.
    // "media/image1.PNG" gives "PNG", which matches once it is in lower case.
    std::string ending(part.substr(part.rfind('.') + 1));
    // tolower is undefined for negative values other than EOF, hence the unsigned parameter.
    std::ranges::transform(ending, ending.begin(),
                           [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return std::ranges::find(ENDINGS, ending) != std::end(ENDINGS);
}

// Where the package doesn't say what a relationship is for, the usual folders tell it.
ObjectKind FindKind(const RelationshipKinds& kinds, const std::u16string& id,
                    const std::u16string& target) {
    // A declared kind is final: a "hyperlink" to "media/a.png" is NONE in spite of its folder and
    // ending.
    const auto kind = kinds.find(id);
    if (kind != kinds.end()) {
        if (kind->second == u"image")
            return ObjectKind::IMAGE;
        return kind->second == u"oleObject" || kind->second == u"package"
                   ? ObjectKind::EMBEDDED_OBJECT
                   : ObjectKind::NONE;
    }
    // The folder is tested before the ending, so "embeddings/a.png" counts as an object and not as
    // a picture.
    if (target.starts_with(u"embeddings/"))
        return ObjectKind::EMBEDDED_OBJECT;
    return target.starts_with(u"media/") || HasPictureEnding(PackageParts::GetPartName(target))
               ? ObjectKind::IMAGE
               : ObjectKind::NONE;
}

void LoadEmbeddedObject(qro_base::ZipFile& package, const std::string& part,
                        const std::u16string& target, DocxFilterContext& context) {
    std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package, part);
    // A part that yields no bytes leaves no entry, so a later lookup of the target finds no
    // object.
    if (bytes.empty())
        return;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetData(std::move(bytes));
    context.embeddedObjects.insert_or_assign(target, std::move(object));
}

}  // namespace

void DocxImportFilter::LoadObject(qro_base::ZipFile& package,
                                  const qro_filter_import_openxml::RelationshipMap& relationships,
                                  const RelationshipKinds& kinds, DocxFilterContext& context) {
    for (const auto& [id, target] : relationships) {
        const std::string part = PackageParts::GetPartName(target);
        // Targets that are not parts of the package, such as web addresses, have no entry and are
        // passed over.
        if (!package.GetEntry(part.c_str()))
            continue;
        const ObjectKind kind = FindKind(kinds, id, target);
        if (kind == ObjectKind::EMBEDDED_OBJECT && !context.embeddedObjects.contains(target))
            LoadEmbeddedObject(package, part, target, context);
        else if (kind == ObjectKind::IMAGE && !context.images.contains(target))
            qro_drawing_filter::ImageFileHandler(package, part, context.drawingMLContext).Handle();
    }
}

}  // namespace qro_write_filter
