/*
 * Turns what the lines of a paragraph depend on into one number, by which an earlier layout can be
 * recognised. Two gates come first: how the paragraph stands in its container, then boxes, shades
 * and list numbers. Behind them the runs, the text and the measures of column, page and grid enter
 * a hash in a fixed order. A paragraph that fails a gate, or holds a run that isn't plain text,
 * gets 0.
 */
#include "write/ctrl/layout/lines/ParagraphLooks.h"

#include <functional>
#include <string>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/ParagraphContext.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/model/Document.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

// Depends on the order of the calls, as each value is mixed into the result of those before. The
// same values in another order give another hash.
class Hash {
public:
    template <typename Value>
    void Add(const Value& value) {
        constexpr uint64_t GOLDEN_RATIO = 0x9E3779B97F4A7C15;
        value_ = (value_ ^ std::hash<Value>()(value)) * GOLDEN_RATIO;
        // The product gathers its mixing in the high bits; this brings them down, so that the next
        // value meets them too.
        value_ ^= value_ >> 32;
    }
    // Never 0.
    uint64_t Get() const { return value_ | 1; }

private:
    uint64_t value_ = 1;
};

// Whether the paragraph stands in the text as a whole, and nothing reaches into it from outside.
bool standsAlone(const ParagraphContext& context, const qro_text::ParagraphNode& paragraph,
                 const ParagraphRequest& request) {
    // A paragraph continued from another column has a request.start behind its own start, and so
    // doesn't qualify.
    const int start = qro_text::NodeUtils::GetAbsStart(paragraph);
    const ParagraphContext::ParagraphIndentInfo& indents = context.indentInfo;
    return request.start == start &&
           start + static_cast<int>(paragraph.GetSize()) < context.storyLength &&
           !request.rightToLeft && request.direction == qro_text::TextDirectionValue::LR_TB &&
           indents.firstLine >= 0 && indents.otherLines >= 0 && !context.inCell &&
           !context.stopAfterLine && !context.notesDeferred && context.columnEnd < 0 &&
           !context.GetCompatSpaceWidth() && !LayoutUtils::IsLineSplittable(context);
}

// A box or a shade may be shared with the neighbours, and list numbers with the whole document.
bool isDecorated(const ParagraphContext& context) {
    // An index of 0 is a valid one; negative means none.
    const auto& format = context.GetFormatResolver().GetParagraphResolver();
    return context.borderInfo.index >= 0 || context.shadeInfo.index >= 0 ||
           format.GetShadeIndex() >= 0 ||
           format.ResolveBorder(context.GetFormatManager().GetBorders()) >= 0 ||
           format.GetNumberingRefIndex(
               context.GetDocument().GetNumberingManager().GetNumberingRefs()) >= 0;
}

bool isText(const qro_text::Node& run) {
    switch (run.GetNodeType()) {
        case qro_text::NODE_TEXT:
        case qro_text::NODE_TAB:
        case qro_text::NODE_PARAGRAPH_BREAK:
            return true;
        default:
            return false;
    }
}

}  // namespace

uint64_t HashLooks(const ParagraphContext& context, const qro_text::ParagraphNode& paragraph,
                   const ParagraphRequest& request) {
    // Both gates come before the runs and the text are walked through, which costs more.
    if (!standsAlone(context, paragraph, request) || isDecorated(context))
        return 0;
    Hash hash;
    hash.Add(paragraph.GetFormatIndex());
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const qro_text::Node& run = *paragraph.GetChildNode(index);
        if (!isText(run))
            return 0;
        // Sizes tell where the runs divide: "ab" and "c" differ from "a" and "bc", though the text
        // is the same.
        hash.Add(run.GetNodeType());
        hash.Add(run.GetSize());
        hash.Add(run.GetFormatIndex());
    }
    std::u16string text(paragraph.GetText().Size(), u'\0');
    paragraph.GetText().CopyTo(0, paragraph.GetText().Size(), text.data());
    hash.Add(text);

    const ParagraphContext::ParagraphIndentInfo& indents = context.indentInfo;
    // Lengths enter unrounded, so even a tiny difference in width gives another hash. The height
    // left in the column isn't among them.
    for (const float length : {request.width, indents.left, indents.right, indents.firstLine,
                               indents.otherLines, context.pageBodyHeight, context.charGridPitch})
        hash.Add(length);
    hash.Add(context.gridType);
    hash.Add(context.gridLinePitch);
    hash.Add(context.snapToCharGrid);
    return hash.Get();
}

}  // namespace qro_write_ctrl
