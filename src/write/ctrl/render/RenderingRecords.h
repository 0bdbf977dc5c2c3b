#pragma once

#include <cstdint>
#include <vector>

#include "common/JCValue.h"
#include "common/graphics/Rect.h"
#include "common/renderer/StrokeType.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/render/ShadeFormat.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}
namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

struct CommentRange;
struct RunMeasure;

// What the lines of a paragraph have in common.
struct ParagraphRenderingInfo {
    qro_text::TextDirectionValue::DIRECTION direction = qro_text::TextDirectionValue::LR_TB;
    bool rightToLeft = false;
    qro_common::JCValue::TYPE alignment = qro_common::JCValue::LEFT;
    const qro_write_filter::TabsInfo* tabs = nullptr;
    bool plain = false;  // black and without underlines, whatever the runs say
    bool exactLines = false;
};

// Where a text stands, and what justification adds to it. The rectangles are pixels, the other
// lengths twips.
struct TextRenderingInfo {
    qro_graphics::Rect blockRect;  // of its line block
    qro_graphics::Rect rect;
    qro_graphics::Rect selectionBand;  // what selected text fills, were it the whole line
    qro_graphics::Rect shapeClip;      // as in InlineShapeLayout
    float blockAscent = 0;
    float blockDescent = 0;
    float offset = 0;            // of the text from the origin of the paragraph's tabs
    float tabLimit = UNBOUNDED;  // no stop lies beyond it
    float gap = 0;               // added to each place that justification widens, ...
    int gapStart = -1;           // ... behind this position
    float room = UNBOUNDED;      // from the start of the text to the end of its line
    bool lastInBlock = false;
    bool turnsAfterwards = false;  // what follows runs in another direction, or on another line
    float fontScale = 1;
    bool inEquation = false;
};

// A stretch of text with one format. Lengths are twips, as in the items.
struct RunRenderingInfo {
    const RunMeasure* measure = nullptr;  // the fonts, and what else takes room
    float start = 0;                      // along the text, without the border
    float end = 0;
    float ascent = 0;
    float descent = 0;
    float baselineShift = 0;   // down; negative for superscript and raised text
    float emphasisSize = 0;    // of the mark at each character
    float emphasisOffset = 0;  // from the baseline

    // ARGB.
    uint32_t textColor = 0xFF000000;
    uint32_t underlineColor = 0;
    uint32_t highlightColor = 0;  // 0 for none
    qro_renderer::StrokeType::TYPE underlineStroke = qro_renderer::StrokeType::NO_LINE;
    ShadeFormat shade;

    // Null for none.
    const CommentRange* comment = nullptr;
    const CommentRange* startedComment = nullptr;
    const CommentRange* endedComment = nullptr;

    bool underlinesWords = false;  // and not the spaces between them
    bool strike = false;
    bool doubleStrike = false;
    unsigned int effects = 0;  // of Attribute::Flag
};

// A character, or what stands in its place. The items follow the order of the text.
struct RenderingItem {
    enum Kind : uint8_t {
        PARAGRAPH_MARK = 1,
        LINE_BREAK = 2,
        BREAK = 3,  // of a column, section or page
        CHARACTER = 4,
        TAB = 5,
        INLINE_OBJECT = 6,
        SOFT_HYPHEN = 7
    };

    Kind kind = CHARACTER;
    uint8_t fontClass = 0;      // a qro_base::CharacterType::Type
    bool smallCapital = false;  // of the smaller size
    bool isSpace = false;       // drawn as a mark only
    bool isMark = false;        // without emphasis
    bool upright = false;       // in lines that run down the page
    bool hidden = false;        // shown by the glyph of an earlier character
    int runIndex = 0;
    int pos = -1;       // in the story
    uint32_t code = 0;  // of a tab: what fills it
    // What stands in the text where its mirror image shows, or a hyphen in place of an optional
    // one; 0 elsewhere.
    uint32_t original = 0;
    // Of a letter and the accents that are drawn with it: the font that has them all.
    int accentFont = -1;
    float accentStretch = 1;  // of that font's characters
    bool joinsLetter = false;
    float x = 0;        // from the start of the text
    float advance = 0;  // of the glyph alone
    // The part of the line that selects the character; widths are negative in mirrored text.
    float selX = 0;
    float selWidth = 0;

    // Of shaped text.
    int glyph = -1;
    float glyphDx = 0;
    float glyphDy = 0;
    bool isFurtherGlyph = false;     // of the character before
    bool takesRoom = true;           // the glyph moves the text behind it
    bool countsForSelection = true;  // the caret may stand before it
    uint8_t moreGlyphs = 0;          // of the character
    uint8_t coveredCharacters = 0;   // further ones, which the glyph shows too

    // Whether glyphs before show the character too, or it with them.
    bool BelongsToPrevious() const { return hidden || isFurtherGlyph || joinsLetter; }

    // Of an in-line object.
    const qro_drawing_ctrl::ShapeLayout* shape = nullptr;
};

// A shape that stands in the text, with its rectangle in pixels.
struct InlineShapeLayout {
    qro_graphics::Rect bounds;
    const qro_drawing_ctrl::ShapeLayout* layout;
    qro_graphics::Rect clip;  // without a width for none
};

// Shapes that are drawn together, over the text.
struct InlineShapeList {
    qro_graphics::Rect clip;  // in pixels; without a width for none
    std::vector<InlineShapeLayout> shapes;
};

}  // namespace qro_write_ctrl
