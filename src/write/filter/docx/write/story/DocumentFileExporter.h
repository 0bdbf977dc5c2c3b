#pragma once

#include <unordered_map>

#include "write/filter/docx/write/story/CommentedFileExporter.h"

namespace qro_write {
class Note;
}  // namespace qro_write

namespace qro_write_filter {

class DocxExporter;

// Writes the body with its sections, and the references to notes, whose texts come
// later.
class DocumentFileExporter final : public CommentedFileExporter {
public:
    DocumentFileExporter(const StoryWriters& writers, DocxExporter& progress);

    void StartDocument() override;
    void ExportPart() override;

protected:
    void ExportContent(const qro_text::CompositeNode& node) override;
    bool HasNotes() const override { return true; }
    void ExportNoteReference(const qro_write::NoteRefNode& node) override;

private:
    void ExportBackground();
    void ExportSections(const qro_text::CompositeNode& body);
    void ReportProgress();

    DocxExporter& progress_;
    std::unordered_map<const qro_write::Note*, int> noteIds_;
    // Paragraphs and tables of the body: how many are written, and how many make a step.
    int blockCount_ = 0;
    int blocksPerStep_ = 0;
};

}  // namespace qro_write_filter
