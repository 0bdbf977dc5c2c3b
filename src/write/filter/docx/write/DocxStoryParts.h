#pragma once

#include <memory>

#include "base/NonCopyable.h"
#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_write_filter {

// Makes the writers of the parts that hold text, formats, lists and themes, one after the other in
// this order, and keeps what they share. It lives for one save. Ids of styles and lists are settled
// before the first part is written.
class DocxStoryParts : public qro_base::NonCopyable {
public:
    using Part = std::unique_ptr<DocxFileExporter>;

    // Null for a document without a theme.
    virtual Part MakeTheme() = 0;
    virtual Part MakeDocument() = 0;
    virtual Part MakeComments() = 0;
    // The notes that the document part has referred to.
    virtual Part MakeFootnotes() = 0;
    virtual Part MakeEndnotes() = 0;
    virtual Part MakeHeader(int storyId) = 0;
    virtual Part MakeFooter(int storyId) = 0;
    virtual Part MakeNumbering() = 0;
    virtual Part MakeStyles() = 0;
};

}  // namespace qro_write_filter
