#pragma once

#include <vector>

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocStoryReader;
struct DocImportContext;
struct DocNumbering;
struct ParagraphProperties;

// The lists of a file.
class DocLists {
public:
    // Comes after the styles, and gives those that belong to a list their numbering.
    void Read(DocImportContext& context);

    // Gives a paragraph the numbering that its properties name.
    void SetNumbering(DocImportContext& context, ParagraphProperties& paragraph) const;
    // Lists with pictures for bullets find them in the body, which has been read.
    void AddPictureBullets(DocImportContext& context, const DocStoryReader& body);

private:
    // Answers its place in the document. A list that the file doesn't have is left out.
    int AddNumbering(const qro_write::Document& document, const DocNumbering& numbering) const;

    // The document's lists by the numbers that paragraphs name, less 1.
    std::vector<int> lists_;
};

}  // namespace qro_write_filter
