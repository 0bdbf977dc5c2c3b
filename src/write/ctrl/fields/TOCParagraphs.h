#pragma once

#include <memory>
#include <string>
#include <vector>

#include "write/ctrl/fields/TOCEntryInfo.h"
#include "write/ctrl/fields/TOCInfo.h"
#include "write/model/Forward.h"
#include "write/model/annotations/Field.h"

namespace qro_text {
class CompositeNode;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class FieldContext;

// Builds the paragraphs of a table of contents: a link for each heading, with the number of its
// page. The headings have their bookmarks; the fields are listed when the text is in the story.
class TOCParagraphs {
public:
    TOCParagraphs(FieldContext& context, const TOCInfo& info);
    ~TOCParagraphs();
    TOCParagraphs(const TOCParagraphs&) = delete;
    TOCParagraphs& operator=(const TOCParagraphs&) = delete;

    // Closes the last paragraph, if there is one, and opens another.
    void BeginParagraph(int format);
    void CloseParagraph();
    // The one that is open.
    qro_text::ParagraphNode& GetParagraph() { return *paragraph_; }

    // Into the open paragraph, which takes the entry's look.
    void AppendEntry(const TOCEntryInfo& entry);

    std::unique_ptr<qro_text::CompositeNode> TakeContent();
    // Lists the fields that stand in the story now.
    void RegisterFields(qro_write::Story& story);

private:
    void AppendPageReference(const std::u16string& bookmark);
    int GetParagraphFormat(const TOCEntryInfo& entry, bool aligned);

    FieldContext& context_;
    TOCInfo info_;
    std::unique_ptr<qro_text::CompositeNode> content_;
    std::unique_ptr<qro_text::ParagraphNode> paragraph_;
    std::vector<std::unique_ptr<qro_write::Field>> fields_;
};

// Gives headings their bookmarks: those that an earlier table has left, or new ones.
void insertTOCBookmarks(const FieldContext& context, std::vector<TOCEntryInfo>& entries);
// Whether the name is one that headings get for tables of contents.
bool isTOCBookmark(const std::u16string& name);

}  // namespace qro_write_ctrl
