/*
 * Finds how wide a cell has to be so that its words needn't be broken, by reading the paragraphs
 * directly in it code point by code point. A running width grows with each glyph and goes back to
 * zero where a line may break; the largest value seen is the answer, and 0 stands for a cell
 * without words. The reader is used up on the way and left cleared.
 */
#include "write/ctrl/layout/table/LongestWord.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "text/nodes/NodeUtils.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text_ctrl::CharInfo;

float MeasureLongestWord(LayoutContext& context, IWriteParagraphReader& reader,
                         qro_write::CellNode& cell) {
    RunMeasurer& measurer = context.GetTextLayoutBuilder().GetRunMeasurer();
    float longest = 0;
    for (int index = 0; index < cell.GetChildCount(); ++index) {
        const qro_text::Node& paragraph = *cell.GetChildNode(index);
        reader.Clear();
        if (paragraph.GetNodeType() != qro_text::NODE_PARAGRAPH ||
            !reader.Init(*context.rootNodes.Top(), cell,
                         qro_text::NodeUtils::GetAbsStart(paragraph)))
            continue;
        const int end =
            qro_text::NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize());
        CharInfo c;
        int nodeType = 0;
        bool runChanged = false;
        const RunMeasure* run = nullptr;
        float width = 0;
        while (TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged) && c.pos < end) {
            // The reader starts again at a character that isn't shaped yet and reads it a second
            // time, so that the width comes from the new reading.
            if (c.HasFlag(CharInfo::NOT_SHAPED) &&
                (!reader.Init(c.pos) ||
                 !TextMeasure::ReadCodePoint(reader, c, nodeType, runChanged)))
                break;
            if (runChanged || !run) {
                run = &measurer.Measure(context.GetFormatResolver().GetRunResolver(), reader,
                                        nodeType, 1, c);
            }
            // A word broken here shows a hyphen: 500 so far and a hyphen of 60 make 560. The soft
            // hyphen isn't text, so the width starts over just below.
            if (nodeType == qro_text::NODE_SOFT_HYPHEN && width > 0) {
                const float hyphen = measurer.GetCharacterWidth(*run, TextMeasure::HYPHEN);
                longest = std::max(longest, width + hyphen * run->scale + run->spacing);
            }
            if (nodeType != qro_text::NODE_TEXT || TextMeasure::IsSpace(c.code) ||
                c.charType == qro_base::CharacterType::TYPE_EAST_ASIAN) {
                width = 0;
                continue;
            }
            if (c.HasFlag(CharInfo::BREAK_BEFORE))
                width = 0;
            // A hyphen that begins a word stays with what follows, as in -5. The one in well-known
            // ends the word, but only after its own width has been counted.
            const bool mayBeSign = c.code == u'-' && width <= 0;
            if (!c.HasFlag(CharInfo::WITHOUT_GLYPH))
                width += measurer.GetCharacterWidth(*run, c) * run->scale + run->spacing;
            longest = std::max(longest, width);
            if (TextMeasure::EndsWord(c.code) && !mayBeSign)
                width = 0;
        }
    }
    reader.Clear();
    return longest;
}

}  // namespace qro_write_ctrl
