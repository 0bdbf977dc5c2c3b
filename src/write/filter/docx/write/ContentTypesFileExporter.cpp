#include "write/filter/docx/write/ContentTypesFileExporter.h"

#include "base/xml/XMLWriter.h"

namespace qro_write_filter {

namespace {

struct DefaultType {
    std::string_view extension;
    std::string_view contentType;
};

// Embedded documents have types of this program's own.
constexpr DefaultType DEFAULT_TYPES[] = {
    {"jpeg", "image/jpeg"},
    {"gif", "image/gif"},
    {"wmf", "image/wmf"},
    {"bmp", "image/bmp"},
    {"png", "image/png"},
    {"emf", "image/emf"},
    {"svg", "image/svg+xml"},
    {"pict", "image/pict"},
    {"tiff", "image/tiff"},
    {"odttf", "application/vnd.openxmlformats-officedocument.obfuscatedFont"},
    {"bin", "application/vnd.openxmlformats-officedocument.oleObject"},
    {"xls", "application/drennicxls"},
    {"xlsx", "application/drennicxlsx"},
    {"xlsm", "application/vnd.ms-excel.sheet.macroEnabled.12"},
    {"xlsb", "application/vnd.ms-excel.sheet.binary.macroEnabled.12"},
    {"doc", "application/drennicdoc"},
    {"docx", "application/drennicdocx"},
    {"docm", "application/vnd.ms-word.document.macroEnabled.12"},
    {"ppt", "application/drennicppt"},
    {"pptx", "application/drennicpptx"},
    {"pptm", "application/vnd.ms-powerpoint.presentation.macroEnabled.12"},
    {"sldm", "application/vnd.ms-powerpoint.slide.macroEnabled.12"},
    {"sldx", "application/vnd.openxmlformats-officedocument.presentationml.slide"},
};

}  // namespace

void ContentTypesFileExporter::AddDefaultExtension(std::string_view name) {
    extensions_.emplace(name.substr(name.rfind('.') + 1));
}

void ContentTypesFileExporter::InitNamespace() {
    xml_.Namespace({"", "http://schemas.openxmlformats.org/package/2006/content-types"});
}

void ContentTypesFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("Types");
    InitNamespace();
}

void ContentTypesFileExporter::ExportPart() {
    StartDocument();
    const auto writeDefault = [this](const DefaultType& type) {
        xml_.Empty("Default", "Extension", type.extension, "ContentType", type.contentType);
    };
    writeDefault({"rels", "application/vnd.openxmlformats-package.relationships+xml"});
    writeDefault({"xml", "application/xml"});
    for (const DefaultType& type : DEFAULT_TYPES) {
        if (extensions_.contains(type.extension))
            writeDefault(type);
    }
    for (const auto& [name, type] : overrides_)
        xml_.Empty("Override", "PartName", "/" + name, "ContentType", type);
    EndDocument();
}

void ContentTypesFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter
