#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "write/filter/docx/write/DocxPackageFile.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/model/settings/KeptParts.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxExportContext;
class DocxExporter;
class DocxStoryParts;
class RelationshipFileExporter;

// Writes the parts of a DOCX package, one after the other: each comes after those that decide what
// is in it.
class DocxPackageWriter : public qro_base::NonCopyable {
public:
    DocxPackageWriter(DocxPackageFile& package, DocxExportContext& context, DocxStoryParts& parts,
                      DocxExporter& progress);

    // The time is that of the save.
    void Write(int64_t time);

private:
    void WriteTheme();
    void WriteDocument();
    void WriteComments();
    void WriteNotes();
    void WriteHeaders();
    void WriteFooters();
    void WriteListsAndStyles();
    void WriteProperties();
    void WriteKeptParts();
    void WriteFonts();
    void WriteRelationships();
    void WritePictures();
    void WriteEmbeddedObjects();
    void WriteInsertedFiles();
    void WriteCharts();

    // Writes a part other than the document's, and what it refers to.
    void WriteLinkedPart(std::string_view name, DocxPartType::Code type, DocxFileExporter& part);
    void WriteKeptData(const qro_write::KeptParts::Data& data, int number);
    void WriteWorkbook(std::string_view chartName, const std::string& path);
    RelationshipFileExporter MakeRelationships(const WriteRelationManager& relations);

    DocxPackageFile& package_;
    DocxExportContext& context_;
    DocxStoryParts& parts_;
    DocxExporter& progress_;
    qro_write::Document& document_;
    WriteRelationManager documentRelations_;
    int64_t time_ = 0;
};

}  // namespace qro_write_filter
