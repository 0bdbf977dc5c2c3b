#pragma once

#include <vector>

#include "write/model/annotations/KeptRange.h"

namespace qro_text {
class Node;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;

// Writes the files that other programs show between the paragraphs of a story.
class InsertedFiles {
public:
    InsertedFiles(qro_xml::XMLWriter& xml, DocxExportContext& context)
        : xml_(&xml), context_(&context) {}
    void Add(const qro_write::Story& story);

    // Those that stand before a paragraph or table, and behind the last one.
    void WriteBefore(const qro_text::Node& node);
    void WriteRest();

private:
    struct Place {
        int position;
        const qro_write::KeptRange* kept;
    };

    void Write(const qro_write::KeptRange& kept);

    qro_xml::XMLWriter* xml_;
    DocxExportContext* context_;
    std::vector<Place> places_;  // in the order of the text
    size_t next_ = 0;
};

}  // namespace qro_write_filter
