#pragma once

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "math/model/MathContent.h"
#include "math/model/MathRunFormat.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_math_filter {

class OMathContentExporter;

// Writes equations.
class OMathExporter : public qro_base::NonCopyable {
public:
    using RunFormats = qro_common::Storage<qro_math::MathRunFormat>;

    // The formats are those of the document.
    OMathExporter(qro_xml::XMLWriter& xml, RunFormats& runFormats)
        : xml_(xml), runFormats_(runFormats) {}

    // Writes the equation, or the paragraph of equations, that begins with the child. Answers how
    // many children of the paragraph it takes.
    int Write(const qro_text::ParagraphNode& paragraph, int childIndex,
              OMathContentExporter& content);

private:
    using Item = qro_math::MathContent::Item;

    // What is being written.
    struct Source {
        const qro_text::ParagraphNode& paragraph;
        OMathContentExporter& content;
    };

    void WriteContainer(const Source& source, const Item& item);
    void WriteProperties(const Source& source, qro_math::MathContainerNode& node);
    void WriteRuns(const Source& source, const Item& stretch, bool withMarks);

    qro_xml::XMLWriter& xml_;
    RunFormats& runFormats_;
};

}  // namespace qro_math_filter
