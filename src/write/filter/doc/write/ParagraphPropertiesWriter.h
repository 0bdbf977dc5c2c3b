#pragma once

#include <cstdint>

namespace qro_text {
class ParagraphFormat;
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
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter
