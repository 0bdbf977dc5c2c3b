#pragma once

namespace qro_text_ctrl {

class BidiParagraphInfo;
class ParagraphInfo;

// Shapes text whose glyphs can't be found character by character. The platform has one.
class IBidiParagraphBuilder {
public:
    virtual ~IBidiParagraphBuilder() = default;

    // Appends a record for each glyph, and for each character without one, in the order of the
    // text. The direction holds for text that has none of its own.
    virtual void Build(BidiParagraphInfo& result, const ParagraphInfo& text, bool rightToLeft) = 0;
};

}  // namespace qro_text_ctrl
