#pragma once

#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "base/xml/XMLWriter.h"
#include "base/zip/ZipEntryOutputStream.h"
#include "write/filter/docx/write/ContentTypesFileExporter.h"

namespace qro_write_filter {

// The zip file of a new DOCX package. It keeps the list of content types.
class DocxPackageFile : public qro_base::NonCopyable {
public:
    explicit DocxPackageFile(const std::string& path);

    // Writes into the part that is being written.
    qro_xml::XMLWriter& GetXML() { return xml_; }

    void WritePart(std::string_view name, DocxPartType::Code type, DocxFileExporter& part);
    // A part that belongs to another one.
    void WriteRelationships(std::string_view partName, DocxFileExporter& relationships);
    void WriteRelationships(std::string_view partName, std::string_view bytes);
    // A file that exists already.
    void WriteFile(std::string_view name, DocxPartType::Code type, std::string_view bytes);
    void WriteFile(std::string_view name, std::string_view contentType, std::string_view bytes);
    bool HasPart(std::string_view name) const { return contentTypes_.HasPart(name); }

    // Writes what is still missing and closes the file. False when any of the package isn't there.
    bool Finish();

private:
    void WriteEntry(std::string_view name, DocxFileExporter& part);
    void WriteBytes(std::string_view name, std::string_view bytes);

    qro_base::ZipEntryOutputStream zip_;
    qro_xml::XMLWriter xml_{zip_};
    ContentTypesFileExporter contentTypes_{xml_};
};

}  // namespace qro_write_filter
