#pragma once

#include <cstdint>

namespace qro_text {
class Border;
class ParagraphFormat;
}  // namespace qro_text

namespace qro_write_filter {

class DocExportContext;
class ParagraphFormatResolver;
class PrlWriter;

// Turns the formats of paragraphs into modifiers.
class ParagraphPropertiesWriter {
public:
    explicit ParagraphPropertiesWriter(DocExportContext& context) : context_(context) {}

    // The place of the paragraph's style in the style sheet.
    uint16_t GetStyle(const qro_text::ParagraphFormat& format) const;
    // Appends what the format of a paragraph itself sets.
    void Write(const qro_text::ParagraphFormat& format, PrlWriter& list) const;
    // The same for a format that stands upon this style of the document; -1 is none.
    void Write(const qro_text::ParagraphFormat& format, int baseStyle, PrlWriter& list) const;

private:
    int GetStyleIndex(const qro_text::ParagraphFormat& format) const;
    // The look is that of the format upon its styles.
    void WriteNumbering(const qro_text::ParagraphFormat& format,
                        const ParagraphFormatResolver& look, PrlWriter& list) const;
    void WriteBorder(const qro_text::Border& border, PrlWriter& list) const;

    DocExportContext& context_;
};

}  // namespace qro_write_filter
