#pragma once

#include <cstdint>

namespace qro_text {
class Border;
class ParagraphFormat;
}  // namespace qro_text
namespace qro_write {
class NumberingRef;
}

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// Turns the formats of paragraphs into modifiers.
class ParagraphPropertiesWriter {
public:
    explicit ParagraphPropertiesWriter(DocExportContext& context) : context_(context) {}

    // The place of the paragraph's style in the style sheet.
    uint16_t GetStyle(const qro_text::ParagraphFormat& format) const;
    // Appends what the format itself sets.
    void Write(const qro_text::ParagraphFormat& format, PrlWriter& list) const;

private:
    void WriteNumbering(const qro_write::NumberingRef& numbering, PrlWriter& list) const;
    void WriteBorder(const qro_text::Border& border, PrlWriter& list) const;

    DocExportContext& context_;
};

}  // namespace qro_write_filter
