/*
 * Turns the nodes of an equation into a tree of layouts by recursion. Build finds the container
 * and starts LayoutMathItem, which creates a layout, fills it with the layouts of nested
 * containers and of text cut into parts, then spaces these children and has the bounds computed.
 * What outer containers decide goes down by value as Surroundings, so siblings don't affect one
 * another. A MathSpacing gets an entry for each child as it is added, which keeps the indices of
 * both in step.
 */
#include "math/ctrl/layout/MathLayoutBuilder.h"

#include <algorithm>

#include "math/ctrl/layout/AbstractMathLayout.h"
#include "math/ctrl/layout/MathSpacing.h"
#include "math/ctrl/layout/MathStructureBounds.h"
#include "math/ctrl/layout/MathTextLayoutBuilder.h"
#include "math/model/MathContainerNode.h"
#include "math/model/MathContent.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathRunContainerNode.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/NodeEnd.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_ctrl {

using qro_math::MathCharacter;
using qro_math::MathContent;

namespace {

constexpr char16_t NUMBER_SIGN = u'#';

// The work of one Build.
class EquationBuilder {
public:
    EquationBuilder(qro_text::ParagraphNode& paragraph, MathTextLayoutBuilder& textBuilder,
                    const MathLayoutBuilder::Settings& settings)
        : paragraph_(paragraph),
          paragraphStart_(qro_text::NodeUtils::GetAbsStart(paragraph)),
          textBuilder_(textBuilder),
          fontSize_(settings.fontSize),
          bounds_(settings) {}

    // What an item takes over from those around it.
    struct Surroundings {
        // Set by a paragraph of equations, and cleared on entering a fraction or smaller text.
        bool displayed = false;
        int ignoredDepth = 0;  // of fractions that are as large as the text
        float fontScale = 1;
        // Set below an argument; an array there gets no numbers.
        bool inArgument = false;
        // Holds just for the direct rows of an array, as each container sets it anew.
        bool inArray = false;
        // The array takes up its line, with numbers at the end.
        bool inNumberedArray = false;
    };

    std::unique_ptr<AbstractMathLayout> LayoutMathItem(const MathContent::Item& item,
                                                       const Surroundings& around) const {
        Surroundings inside = around;
        const int nodeType = item.container->GetNodeType();
        inside.displayed |= nodeType == qro_text::NODE_RUN_MATH_OMATH_PARA;
        inside.inArgument |=
            item.container->isImportableRun() && nodeType != qro_text::NODE_RUN_MATH_OMATH;
        inside.inArray = nodeType == qro_text::NODE_RUN_MATH_EQARR;
        inside.inNumberedArray =
            inside.inArray && around.displayed && !around.inArgument &&
            static_cast<const qro_math::MathEqArrNode&>(*item.container).GetMaxDistribution();
        // Must come before the layout is created, which keeps the scale and the room it is given
        // as constants.
        if (item.container->isImportableRun())
            EnterArgument(static_cast<const qro_math::MathRunContainerNode&>(*item.container),
                          inside);

        auto layout = std::make_unique<AbstractMathLayout>(paragraph_, item, FindFontSize(item),
                                                           inside.fontScale, inside.displayed);
        MathSpacing spacing;
        for (const MathContent::Item& child : MathContent::GetItems(paragraph_, item)) {
            // Text gets the surroundings of this item, not those inside it. A row of an array is
            // an argument whose parent is the array, so the flags of the array are in the former
            // and already cleared in the latter. Marks in structures within the row are therefore
            // shown as text.
            if (!child.container) {
                LayoutText(child, *layout, around, spacing);
                continue;
            }
            std::unique_ptr<AbstractMathLayout> part = LayoutMathItem(child, inside);
            spacing.AddStructure(*part, *child.container);
            layout->AddChild(part.release());
        }
        // The gaps widen the children, so this must precede the bounds, which add up their widths.
        // For other structures the entries go unused.
        if (item.container->isImportableRun() || nodeType == qro_text::NODE_RUN_MATH_FUNC)
            spacing.Apply(*layout, bounds_.GetEm(*layout));
        bounds_.UpdateMathLayoutBounds(*layout, *item.container);
        return layout;
    }

private:
    // A structure is as large as its signs, or else as its first text.
    float FindFontSize(const MathContent::Item& item) const {
        if (item.container->GetFormatIndex() >= 0)
            return textBuilder_.GetFontSize(*item.container);
        // Nested structures are searched too, so the first text at any depth counts.
        for (int index = paragraph_.SearchChildIndex(item.start) + 1;
             index < paragraph_.GetChildCount(); ++index) {
            const qro_text::Node& run = *paragraph_.GetChildNode(index);
            if (run.GetStart() >= item.end)
                break;
            // What an empty argument shows has no format of its own.
            const auto* argument = dynamic_cast<const qro_math::MathRunContainerNode*>(&run);
            // Together with the step of the loop this skips the argument and the placeholder
            // behind it.
            if (argument && argument->GetIsEmpty())
                ++index;
            else if (run.GetNodeType() == qro_text::NODE_TEXT)
                return run.GetFormatIndex() < 0 ? fontSize_ : textBuilder_.GetFontSize(run);
        }
        return fontSize_;
    }

    // The levels of scripts, limits and fractions make the text smaller. On lines of their own
    // equations have room for one fraction at full size.
    static void EnterArgument(const qro_math::MathRunContainerNode& argument,
                              Surroundings& inside) {
        const int nodeType = argument.GetNodeType();
        const bool inFraction =
            nodeType == qro_text::NODE_RUN_MATH_NUM || nodeType == qro_text::NODE_RUN_MATH_DEN;
        int depth = argument.GetRunDepth() - inside.ignoredDepth;
        // A displayed numerator at depth 1 counts as depth 0 and keeps the scale 1. The level
        // stays ignored further in, so an argument at depth 2 there gets 2 - 1 = 1 and the scale
        // 0.75. Within a line of text the same numerator stays at depth 1 and gets 0.75 at once.
        if (inside.displayed && inFraction && depth == 1) {
            ++inside.ignoredDepth;
            depth = 0;
        }
        // The first fraction uses up the extra room, so one nested in it gets smaller text.
        inside.displayed &= depth <= 0 && !inFraction;
        inside.fontScale = depth <= 0 ? 1 : depth == 1 ? 0.75f : 0.5f;
    }

    // Cuts the text where its meaning changes. The marks in the rows of an array, at which these
    // are aligned and behind which their numbers stand, are never shown.
    void LayoutText(const MathContent::Item& item, AbstractMathLayout& parent,
                    const Surroundings& around, MathSpacing& spacing) const {
        for (int start = item.start; start < item.end;) {
            const TextPart part = GetPart(start, item.end);
            // A number sign is hidden once, in a numbered array. A second one, or one in another
            // array, is shown as text.
            const bool isNumberSign = part.isMark && paragraph_.GetText()[start] == NUMBER_SIGN;
            if (around.inArray && part.isMark && !isNumberSign) {
                // A mark adds no child, so the current count is the index of the child that will
                // follow it.
                parent.GetAlignmentMarks().push_back(parent.GetChildCount());
            } else if (around.inNumberedArray && isNumberSign && parent.GetNumberStart() < 0) {
                parent.SetNumberStart(parent.GetChildCount());
            } else {
                // A part can give several layouts or none, and an entry is needed for each so that
                // entries and children keep the same indices. The break goes to the first layout
                // alone, or the part itself could be torn.
                const int first = parent.GetChildCount();
                LayoutText(paragraphStart_ + start, paragraphStart_ + part.end, parent);
                for (int child = first; child < parent.GetChildCount(); ++child)
                    spacing.AddText(part.kind, part.breaksBefore && child == first);
            }
            start = part.end;
        }
    }

    struct TextPart {
        int end;
        MathCharacter::Kind kind = MathCharacter::ORDINARY;
        bool breaksBefore = false;
        bool isMark = false;
    };

    // Letters and digits stay together; every other sign is a part of its own.
    TextPart GetPart(int start, int limit) const {
        qro_text::Node& node = *paragraph_.GetChildNode(paragraph_.SearchChildIndex(start));
        const int end = std::min(qro_text::GetEnd(node), limit);
        if (node.GetNodeType() == qro_text::NODE_BEGIN_FIELD)
            return {GetInstructionEnd(start, limit)};
        const auto* text = dynamic_cast<const qro_math::MathTextNode*>(&node);
        if (!text)
            return {end};
        const qro_math::MathRunFormat* format = textBuilder_.GetFormat(*text);
        // The break belongs to the run, so just the part at its start carries it.
        const bool breaksBefore = format && format->GetBreak() && start == node.GetStart();
        const auto getKind = [this](int position) {
            return MathCharacter::GetKind(paragraph_.GetText()[position]);
        };
        const MathCharacter::Kind kind = getKind(start);
        const bool isWord = kind == MathCharacter::VARIABLE || kind == MathCharacter::ORDINARY;
        // Comes before the test for marks: in normal text an ampersand is shown, and the run isn't
        // cut at its signs.
        if (format && format->GetNormalText())
            return {end, MathCharacter::ORDINARY, breaksBefore};
        const bool isLiteral = format && format->GetLiteral();
        if (IsMark(start) && !isLiteral)
            return {start + 1, kind, breaksBefore, true};
        // A letter of another alphabet replaces one character at a time.
        const bool joins = isWord && !(format && format->HasScript());
        // If the letters share a kind and the plus has another, ab+c gives the parts ab, + and c;
        // with a script, a and b are parts of their own. Accents and second halves join what
        // precedes them in any case, as they mean nothing alone.
        int next = start + 1;
        while (next < end && (BelongsToPrevious(next) ||
                              (joins && getKind(next) == kind && (isLiteral || !IsMark(next)))))
            ++next;
        return {next, isLiteral ? MathCharacter::ORDINARY : kind, breaksBefore};
    }

    // The text builder hides the instruction of a field only when it begins before the field.
    int GetInstructionEnd(int start, int limit) const {
        // Counts the open fields, so that the separator of a field nested in the instruction, at
        // depth 2, doesn't end it. A field without a separator ends with its end mark, at depth 0.
        // One that reaches the limit is cut there.
        int depth = 0;
        for (int index = paragraph_.SearchChildIndex(start); index < paragraph_.GetChildCount();
             ++index) {
            const qro_text::Node& node = *paragraph_.GetChildNode(index);
            const int type = node.GetNodeType();
            if (qro_text::GetEnd(node) >= limit)
                break;
            if (type == qro_text::NODE_BEGIN_FIELD)
                ++depth;
            else if (type == qro_text::NODE_END_FIELD)
                --depth;
            if (depth == 0 || (depth == 1 && type == qro_text::NODE_SEPARATE_FIELD))
                return qro_text::GetEnd(node);
        }
        return limit;
    }

    bool IsMark(int position) const {
        const char16_t unit = paragraph_.GetText()[position];
        return unit == u'&' || unit == NUMBER_SIGN;
    }
    // Whether it is an accent, or the second half of a character.
    bool BelongsToPrevious(int position) const {
        const char16_t unit = paragraph_.GetText()[position];
        return (unit >= 0x0300 && unit <= 0x036F) || (unit >= 0x20D0 && unit <= 0x20FF) ||
               (unit >= 0xDC00 && unit <= 0xDFFF);
    }

    // A stretch can hold texts of several directions and scripts, and parts that aren't shown.
    void LayoutText(int position, int end, AbstractMathLayout& parent) const {
        // Goes on where the returned layout ends, which may lie behind parts that were skipped. A
        // null or empty layout must end the loop, which would otherwise stand still.
        while (position < end) {
            std::unique_ptr<qro_text_ctrl::TextLayout> text =
                textBuilder_.Build(position, end, parent.GetFontScale());
            if (!text || text->GetSize() <= 0)
                return;
            position = text->GetPos() + text->GetSize();
            parent.AddChild(text.release());
        }
    }

    qro_text::ParagraphNode& paragraph_;
    const int paragraphStart_;
    MathTextLayoutBuilder& textBuilder_;
    const float fontSize_;  // of the paragraph
    const MathStructureBounds bounds_;
};

}  // namespace

std::unique_ptr<AbstractMathLayout> MathLayoutBuilder::Build(qro_text::ParagraphNode& paragraph,
                                                             int position,
                                                             MathTextLayoutBuilder& textBuilder,
                                                             const Settings& settings) {
    const int index = paragraph.GetChildIndex(position);
    qro_text::Node* node = index < 0 ? nullptr : paragraph.GetChildNode(index);
    // The child at the position must be the container itself. A negative index or a node of
    // another kind gives null.
    if (!node || (node->GetNodeType() != qro_text::NODE_RUN_MATH_OMATH_PARA &&
                  node->GetNodeType() != qro_text::NODE_RUN_MATH_OMATH))
        return nullptr;
    auto& equation = static_cast<qro_math::MathContainerNode&>(*node);
    // Starts with nothing displayed, so an equation gets full room just when a paragraph of
    // equations encloses it.
    return EquationBuilder(paragraph, textBuilder, settings)
        .LayoutMathItem(MathContent::GetItem(paragraph, equation), {});
}

}  // namespace qro_math_ctrl
