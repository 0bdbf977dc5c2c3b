#pragma once

namespace qro_text {
class ParagraphNode;
}
namespace qro_write {
class FormatManager;
class SectionProperties;
}  // namespace qro_write

namespace qro_write_filter {

class ParagraphFormatResolver;

// Tabs to the middle or the end of the line, whatever stops there are, are unknown to DOC files.
// Stops of the paragraph can do the same where the width of its lines is known.

// Whether all tabs of the paragraph are such ones.
bool HasLineTabs(const qro_text::ParagraphNode& paragraph);

// The index of the stops for such a paragraph, whose format is resolved. Others are cleared.
int MakeLineTabs(const qro_text::ParagraphNode& paragraph, const ParagraphFormatResolver& look,
                 int lineWidth, const qro_write::FormatManager& formats);

// Between the margins.
int GetLineWidth(const qro_write::SectionProperties& section);

}  // namespace qro_write_filter
