#include "write/filter/docx/read/DocxPackageObjects.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/zip/ZipFile.h"
#include "common/OleData.h"
#include "drawing/filter/drawingml/ImageFileHandler.h"
#include "openxml/OpenXMLImportUtils.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/docx/read/DocxFilterContext.h"

namespace qro_write_filter {

namespace {

constexpr std::string_view PARENT_FOLDER = "../";

// Pictures usually lie in "media", but a package may keep them elsewhere.
bool IsPicture(std::string_view name) {
    constexpr std::string_view ENDINGS[] = {"bmp", "emf", "gif",  "ico", "jpeg",
                                            "jpg", "png", "tiff", "tif", "wmf"};
    if (name.starts_with("media/"))
        return true;
    std::string ending(name.substr(name.rfind('.') + 1));
    std::transform(ending.begin(), ending.end(), ending.begin(),
                   [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return std::find(std::begin(ENDINGS), std::end(ENDINGS), ending) != std::end(ENDINGS);
}

void LoadImage(qro_base::ZipFile& package, const std::string& part, const std::u16string& target,
               DocxFilterContext& context) {
    const auto loaded = context.images.find(target);
    if (loaded != context.images.end() && loaded->second >= 0)
        return;
    // It is filed under its name below the folder "word", and here also under the one that the
    // text uses.
    constexpr std::string_view WORD_FOLDER = "word/";
    qro_drawing_filter::ImageFileHandler(package, part, context.drawingMLContext).Handle();
    const std::string_view name =
        std::string_view(part).substr(part.starts_with(WORD_FOLDER) ? WORD_FOLDER.size() : 0);
    const auto image = context.images.find(qro_base::ToUtf16(name));
    if (image != context.images.end())
        context.images.insert_or_assign(target, image->second);
}

void LoadEmbeddedObject(qro_base::ZipFile& package, const std::string& part,
                        const std::u16string& target, DocxFilterContext& context) {
    std::vector<uint8_t> bytes =
        qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, part);
    if (bytes.empty())
        return;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetData(std::move(bytes));
    context.embeddedObjects.insert_or_assign(target, std::move(object));
}

}  // namespace

DocxTarget::DocxTarget(qro_base::ZipFile& package, const std::string& folder,
                       std::u16string_view target)
    : name(qro_base::ToUtf8(target)) {
    if (name.starts_with('/')) {
        name.erase(0, 1);
        part = name;
        return;
    }
    // The parts of diagrams lie in a folder below that of the main part.
    if (name.starts_with(PARENT_FOLDER))
        name.erase(0, PARENT_FOLDER.size());
    part = folder + name;
    if (!package.GetEntry(part.c_str()) && package.GetEntry(name.c_str()))
        part = name;
}

void DocxImportFilter::LoadObject(qro_base::ZipFile& package, const std::string& folder,
                                  const qro_filter_import_openxml::RelationshipMap& relationships,
                                  DocxFilterContext& context) {
    for (const auto& [id, targetText] : relationships) {
        const DocxTarget target(package, folder, targetText);
        if (target.name.starts_with("embeddings/"))
            LoadEmbeddedObject(package, target.part, targetText, context);
        else if (IsPicture(target.name) && package.GetEntry(target.part.c_str()))
            LoadImage(package, target.part, targetText, context);
    }
}

}  // namespace qro_write_filter
