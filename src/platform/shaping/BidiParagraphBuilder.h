#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/shaping/ShapedRun.h"
#include "text/shaping/IBidiParagraphBuilder.h"
#include "text/shaping/ParagraphInfo.h"

struct hb_buffer_t;
struct UBreakIterator;

namespace qro_ni {

// Shapes text with HarfBuzz, and has ICU tell where the caret may stand and the line may end.
class BidiParagraphBuilder final : public qro_text_ctrl::IBidiParagraphBuilder {
public:
    BidiParagraphBuilder();
    ~BidiParagraphBuilder() override;

    void Build(qro_text_ctrl::BidiParagraphInfo& result, const qro_text_ctrl::ParagraphInfo& text,
               bool rightToLeft) override;

private:
    struct CloseIterator {
        void operator()(UBreakIterator* iterator) const;
    };
    using BreakIterator = std::unique_ptr<UBreakIterator, CloseIterator>;
    using FontRun = qro_text_ctrl::ParagraphInfo::FontInfo;
    using Edges = ShapedRun::Edges;

    // A font as the font manager knows it, and what it is shaped with.
    struct ShapingFont {
        unsigned int startCount = 0;  // of the font manager
        int index = -1;
        int8_t script = -1;
        bool bold = false;
        bool italic = false;
        hb_font_t* font = nullptr;
    };

    static BreakIterator OpenIterator(int type);

    // Null when no font can be opened for the run.
    hb_font_t* FindFont(const FontRun& run, int8_t script);
    std::shared_ptr<const ShapedRun> FindRun(hb_font_t* font);
    // Null when the run isn't the end of the long one.
    std::shared_ptr<const ShapedRun> TakeFromLongRun() const;
    ShapedRun Shape(hb_font_t* font);
    void FindEdges();
    void MarkEdges(UBreakIterator* iterator, bool Edges::*edge);
    void Append(qro_text_ctrl::BidiParagraphInfo& result, const ShapedRun& run) const;
    // The glyphs show the characters from `start` to `end` of the run.
    void AppendCluster(qro_text_ctrl::BidiParagraphInfo& result, const ShapedRun& run,
                       std::span<const ShapedGlyph> glyphs, uint32_t start, uint32_t end) const;

    hb_buffer_t* const buffer_;
    // Null when ICU has no rules for them.
    BreakIterator graphemes_;
    BreakIterator lines_;
    ShapingFont lastFont_;
    ShapedRunKey run_;  // the current one
    // The last one that was too long to be kept. Text without spaces is shaped from the start of
    // each of its lines.
    ShapedRunKey longRun_;
    std::shared_ptr<const ShapedRun> longShaped_;
    // Of the last text for which they were asked.
    std::u16string edgesText_;
    std::vector<Edges> edges_;
};

}  // namespace qro_ni
