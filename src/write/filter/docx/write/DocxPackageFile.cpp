#include "write/filter/docx/write/DocxPackageFile.h"

#include <algorithm>
#include <iterator>

namespace qro_write_filter {

namespace {

// Whether the file is compressed already, as photos and embedded packages are.
bool IsCompressed(std::string_view name) {
    constexpr std::string_view EXTENSIONS[] = {"jpeg", "png",  "gif",  "docx", "docm", "xlsx",
                                               "xlsm", "xlsb", "pptx", "pptm", "sldx", "sldm"};
    return std::ranges::find(EXTENSIONS, name.substr(name.rfind('.') + 1)) != std::end(EXTENSIONS);
}

std::string GetRelationshipsName(std::string_view partName) {
    std::string name(partName);
    return name.insert(name.rfind('/') + 1, "_rels/").append(".rels");
}

}  // namespace

DocxPackageFile::DocxPackageFile(const std::string& path) : zip_(path.c_str()) {}

void DocxPackageFile::WritePart(std::string_view name, DocxPartType::Code type,
                                DocxFileExporter& part) {
    contentTypes_.AddOverridePart(name, type);
    WriteEntry(name, part);
}

void DocxPackageFile::WriteRelationships(std::string_view partName,
                                         DocxFileExporter& relationships) {
    WriteEntry(GetRelationshipsName(partName), relationships);
}

void DocxPackageFile::WriteRelationships(std::string_view partName, std::string_view bytes) {
    WriteBytes(GetRelationshipsName(partName), bytes);
}

void DocxPackageFile::WriteFile(std::string_view name, DocxPartType::Code type,
                                std::string_view bytes) {
    if (DocxPartType::Get(type).contentType.empty())
        contentTypes_.AddDefaultExtension(name);
    else
        contentTypes_.AddOverridePart(name, type);
    WriteBytes(name, bytes);
}

void DocxPackageFile::WriteFile(std::string_view name, std::string_view contentType,
                                std::string_view bytes) {
    contentTypes_.AddOverridePart(name, contentType);
    WriteBytes(name, bytes);
}

void DocxPackageFile::WriteBytes(std::string_view name, std::string_view bytes) {
    zip_.PutNextEntry(qro_base::ZipEntry(std::string(name)), !IsCompressed(name));
    if (!bytes.empty())
        zip_.Write(bytes.data(), bytes.size());
    zip_.CloseEntry();
}

bool DocxPackageFile::Finish() {
    WriteEntry("[Content_Types].xml", contentTypes_);
    zip_.Close();
    return !zip_.HasFailed();
}

void DocxPackageFile::WriteEntry(std::string_view name, DocxFileExporter& part) {
    zip_.PutNextEntry(qro_base::ZipEntry(std::string(name)));
    part.ExportPart();
    zip_.CloseEntry();
}

}  // namespace qro_write_filter
