/*
 * Builds one line block of a paragraph out of a list number, texts and equations, and later aligns
 * it in its line. Layout hands the work to a Filler, which puts the number first, then adds items
 * until the line is full or the text stops, and at last spreads free space over the gaps. The
 * items in front of numberingItemCount_ are the number, and nearly everything that counts or moves
 * text starts behind them. ParaAlignLayoutBounds then shifts the block along the line, and
 * TextAlignLayoutBounds brings its items to a common baseline. Lengths go through FlowAxis, so the
 * same steps serve horizontal and upright text.
 */
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include "math/ctrl/layout/AbstractMathLayout.h"
#include "math/ctrl/layout/MathLayoutBuilder.h"
#include "math/model/MathProperties.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/NumberingNode.h"
#include "text/nodes/NumberingSpaceNode.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/lines/CopiedFormats.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/WriteMathLayout.h"
#include "write/ctrl/layout/lines/WriteMathTextLayoutBuilder.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_text::NumberingFormat;
using qro_text::ParagraphValue;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::TextDirectionValue;
using qro_text_ctrl::LineBlockItemLayout;
using qro_text_ctrl::TextLayout;

namespace {

int getEnd(const LineBlockItemLayout& item) {
    return item.GetPos() + item.GetSize();
}

// Indexes into the format pools of the document, where -1 means no format.
struct LabelFormats {
    int paragraph = -1;
    int run = -1;
};

// That of the paragraph's mark. After an edit, the paragraph's own format may tell of an older one.
int findMarkFormat(const qro_text::ParagraphNode& paragraph,
                   const qro_text::ParagraphFormat& format) {
    const qro_text::Node* last = paragraph.GetChildNode(paragraph.GetChildCount() - 1);
    return last && last->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK ? last->GetFormatIndex()
                                                                         : format.GetRunIndex();
}

// The fonts of the upper record, with those of the lower one where it leaves them open. Either may
// be missing.
int MergeRunFonts(qro_common::Storage<RunFonts>& pool, int lower, int upper) {
    // An index below 0 stands for a missing record, so the larger one is the record that exists,
    // or -1 if neither does.
    if (lower < 0 || upper < 0)
        return std::max(lower, upper);
    // This is a copy, as other formats can share the record in the pool. The merged fonts are
    // registered as a record of their own.
    RunFonts fonts = *pool.Get(upper);
    const RunFonts& others = *pool.Get(lower);
    for (const RunFonts::SLOT slot :
         {RunFonts::ASCII, RunFonts::EAST_ASIA, RunFonts::H_ANSI, RunFonts::CS}) {
        if (fonts.GetFont(slot) >= 0)
            continue;
        // Each slot has two bits of theme flags, so slot 1 is masked with 12. They go along with
        // the font, or the slot would hold the lower font without its theme.
        const int themeFlags = others.GetThemeFlags() & 3 << 2 * slot;
        fonts.SetFont(slot, others.GetFont(slot));
        fonts.SetThemeFlags(static_cast<unsigned char>(fonts.GetThemeFlags() | themeFlags));
    }
    return pool.Register(fonts);
}

// The formats of a list number: those of the paragraph's mark, with what the level of the list
// says.
LabelFormats resolveFormatForNumbering(LineContext& context,
                                       const qro_text::ParagraphNode& paragraph,
                                       const NumberingFormat& level) {
    const qro_write::FormatManager& formats = context.GetFormatManager();
    LabelFormats label;
    RunFormat direct;
    if (paragraph.GetFormatIndex() >= 0) {
        qro_text::ParagraphFormat format =
            *formats.GetParagraphFormats().Get(paragraph.GetFormatIndex());
        if (const int mark = findMarkFormat(paragraph, format); mark >= 0)
            direct = *formats.GetRunFormats().Get(mark);
        // The label gets a paragraph format of its own. With the numbering reference left in, the
        // label would count as a list item itself.
        format.ClearRunIndex();
        format.ClearNumberingRefIndex();
        label.paragraph = formats.GetParagraphFormats().Register(format);
    }
    if (level.GetRunFormatIndex() >= 0) {
        // The index is noted before the update, which can replace it as a whole. Merging then goes
        // slot by slot, so a level that names just one font keeps the mark's fonts in the other
        // slots.
        const int markFonts = direct.GetRunFontsIndex();
        direct.Update(*formats.GetRunFormats().Get(level.GetRunFormatIndex()), true);
        direct.SetRunFontsIndex(
            MergeRunFonts(formats.GetRunFonts(), markFonts, direct.GetRunFontsIndex()));
    }

    qro_write_filter::WriteFormatResolveHandler& resolver = context.GetNumberingFormatResolver();
    resolver.Reset();
    std::vector<const qro_text::Node*> path;
    // The path is gathered from the paragraph up to the root, and pushed in reverse so that outer
    // nodes come before inner ones.
    for (const qro_text::Node* node = &paragraph; node; node = node->GetParent())
        path.push_back(node);
    for (auto node = path.rbegin(); node != path.rend(); ++node)
        resolver.PushNode(*node);
    resolver.ApplyRunFormat(direct);
    // The copy has to be taken before the reset, which drops what was resolved.
    RunFormat format = copyRunFormat(resolver.GetRunResolver(), context.GetDocument());
    resolver.Reset();  // it refers to the direct format

    // A default underline takes the place of one that the mark or the level brought along.
    format.SetUnderlineIndex(formats.GetUnderlines().Register(qro_text::Underline()));
    // A bullet loses bold, italic and strikes as well, even if its level asks for them.
    if (level.GetNumberFormat() == NumberingFormat::FORMAT_BULLET) {
        format.SetBold(RunFormat::TOGGLE_OFF);
        format.SetBoldCs(RunFormat::TOGGLE_OFF);
        format.SetItalic(RunFormat::TOGGLE_OFF);
        format.SetItalicCs(RunFormat::TOGGLE_OFF);
        format.SetStrike(RunFormat::TOGGLE_OFF);
        format.SetDoubleStrike(false);
    }
    label.run = formats.GetRunFormats().Register(format);
    return label;
}

}  // namespace

// Reads the items of a line block. Positions are counted from where the line starts; upright text
// that runs upwards is turned round at the end.
class WriteLineBlockLayout::Filler {
public:
    // The reader belongs to the text and the builder to the context, so both carry state from
    // earlier work. The filler keeps a reference to the text, which has to outlive it.
    Filler(WriteLineBlockLayout& block, LineContext& context, const ParagraphText& text,
           int startPosition, TabInfo tab, float length, float thickness)
        : block_(block),
          context_(context),
          text_(text),
          reader_(text.reader),
          builder_(context.GetTextLayoutBuilder()),
          axis_(text.direction),
          startPosition_(startPosition),
          tab_(tab),
          length_(length),
          thickness_(thickness),
          remaining_(length) {}

    // The number comes first, as it takes room from the text. Its item count is stored before any
    // text is added, since later steps tell text from number by it. The second reset keeps the
    // number out of the builder's sums; its length goes to otherWidth_ instead.
    LayoutResult Run() {
        builder_.Reset();
        context_.lineFull = false;
        AddNumbering();
        block_.numberingItemCount_ = block_.GetChildCount();
        if (block_.GetChildCount() > 0)
            builder_.Reset();
        otherWidth_ = axis_.GetLength(block_);
        const LayoutResult result = AddText();
        if (result == RESULT_NEXT)
            LeaveOutLastSpaces();
        Finish();
        return result;
    }

private:
    // The number of a list item stands in front of its first line.
    void AddNumbering() {
        // Without a numbering context, or on a later line of the paragraph, there is no number.
        if (!context_.numberingContext ||
            !LayoutUtils::IsFirstLine(context_, text_.node, startPosition_, text_.start))
            return;
        const qro_write::Document& document = context_.GetDocument();
        const qro_write::NumberingManager& numbering = document.GetNumberingManager();
        const int reference =
            context_.GetFormatResolver().GetParagraphResolver().GetNumberingRefIndex(
                numbering.GetNumberingRefs());
        const int levelIndex =
            reference < 0 ? -1 : qro_write::GetNumberingLevelIndex(reference, document);
        if (levelIndex < 0)
            return;
        const NumberingFormat& level = *numbering.GetNumberingFormats().Get(levelIndex);
        const LabelFormats formats = resolveFormatForNumbering(context_, text_.node, level);
        AddLabel(NumberingFormatUtils::CreateNumberingNode(document, *context_.numberingContext,
                                                           reference, levelIndex, text_.start,
                                                           formats.paragraph, formats.run),
                 level.GetJustification());
        // What follows the number is an item of its own. LEFT makes it take its whole width of the
        // line, however the number itself is aligned.
        AddLabel(NumberingFormatUtils::CreateNumberingSpaceNode(level.GetSuffix(),
                                                                formats.paragraph, formats.run),
                 JCValue::LEFT);
    }

    // Takes ownership of the node, which may be null.
    void AddLabel(qro_text::NumberingNode* label, int alignment) {
        if (!label)
            return;
        std::unique_ptr<qro_text::NumberingNode> owned(label);
        // The reader is lent to the label and has to go back to the paragraph at the end, or
        // AddText would read the label's text.
        qro_text::CompositeNode* const root = reader_.GetRoot();
        qro_text::CompositeNode* const top = reader_.GetTop();
        reader_.Init(*label, *label);

        const bool isSpace = label->GetNodeType() == qro_text::NODE_NUMBERING_SPACE;
        const ParagraphText text{
            .node = static_cast<qro_text::ParagraphNode&>(*label->GetChildNode(0)),
            .reader = reader_,
            .tabs = text_.tabs,
            .direction = text_.direction,
            .rightToLeft = text_.rightToLeft,
            .alignment = text_.alignment,
            .start = 0,
            .availableLength = text_.availableLength};
        const int size = static_cast<int>(label->GetSize());
        LayoutResult result = RESULT_NEXT_ITEM;
        // A label can take several items. The loop ends when the builder has nothing more, gives
        // an empty item, or answers anything but RESULT_NEXT_ITEM. A number gets unbounded room,
        // so the line's length doesn't cut it, while the space behind it gets what remains.
        for (int position = 0; position < size && result == RESULT_NEXT_ITEM;) {
            std::unique_ptr<WriteTextLayout> item(builder_.Build(
                {.paragraph = text,
                 .start = position,
                 .tab = tab_,
                 .area = {axis_.GetLength(block_), 0, isSpace ? remaining_ : UNBOUNDED, thickness_},
                 .numberLabel = true},
                result));
            if (!item || item->GetSize() == 0)
                break;
            position += item->GetSize();
            item->SetFlag(TextLayout::OWNS_NODE);
            if (isSpace) {
                item->SetFlag(TextLayout::RIGHT_TO_LEFT, block_.rightToLeft_);
                // In a narrow cell, the tab would take the first letter of the text out of it.
                if (axis_.GetLength(*item) >= remaining_)
                    axis_.SetLength(*item, 0);
            }
            PlaceLabel(*item, alignment);
            block_.AddChild(item.release());
            owned.release();  // now it belongs to the block
        }
        // The pointer is empty once an item was placed. Otherwise the node is deleted on return,
        // and the block stays without a number.
        if (!owned) {
            block_.hasNumbering_ = true;
            block_.SetFlags(OWNS_MODELS);
        }
        // The reader has to let go of the label here, as a label that wasn't placed is deleted
        // when this method returns.
        reader_.Clear();
        reader_.Init(*root, *top);
    }

    // A centred number stands half in front of the line, a right-aligned one as a whole. Levels
    // that name no alignment hold BOTH: their numbers begin where the line does.
    void PlaceLabel(LineBlockItemLayout& item, int alignment) {
        const float width = axis_.GetLength(item);
        // Of a number 300 wide, a right-aligned one moves the block's start by -300 and takes
        // nothing of the line. A centred one moves it by -150 and takes 150, and any other leaves
        // the start alone and takes 300.
        const float inLine = alignment == JCValue::RIGHT    ? 0
                             : alignment == JCValue::CENTER ? width / 2
                                                            : width;
        lineStart_ -= width - inLine;
        Place(item);
        remaining_ -= inLine;
        tab_.origin += inLine;
    }

    // Appends the item along the line and lets the block grow with it. The offset across the line
    // stays 0 here; TextAlignLayoutBounds sets it when the thickness of the line is known.
    void Place(LineBlockItemLayout& item) {
        axis_.SetPosition(item, axis_.GetLength(block_));
        axis_.SetOffset(item, 0);
        axis_.SetLength(block_, axis_.GetLength(block_) + axis_.GetLength(item));
        block_.SetAscent(std::max(block_.GetAscent(), item.GetAscent()));
        block_.SetDescent(std::max(block_.GetDescent(), item.GetDescent()));
        // Pictures reach higher than the text.
        top_ = std::max({top_, block_.GetAscent(), axis_.GetThickness(item) - item.GetDescent()});
        axis_.SetThickness(block_, top_ + block_.GetDescent());
    }

    // Builds item after item, each from where the one before ended. An item that doesn't fit is
    // dropped and its text left to the next line, but the first is kept however wide it is, so
    // that a line takes in some text.
    LayoutResult AddText() {
        FootNoteLayoutBuilder* const notes = context_.footNoteBuilder;
        LineBlockItemLayout* previous = nullptr;
        int spaceCount = 0;
        LayoutResult result = RESULT_NEXT;
        for (int position = startPosition_;;) {
            // Building an item can collect notes. The count from before lets them be taken back if
            // the item is left out, or they would count for this line and again for the next.
            const size_t noteCount = notes ? notes->GetLineNotes().size() : 0;
            std::unique_ptr<LineBlockItemLayout> item = BuildItem(position, result);
            // An object that moves to the next page ends the line in front of it.
            if (previous && result == RESULT_NO_ROOM && item && item->GetSize() == 0)
                return RESULT_NEXT;
            const bool goesOn = result == RESULT_NEXT || result == RESULT_NEXT_ITEM;
            if (!item || (previous && goesOn && !Fits(*item))) {
                if (notes)
                    notes->GetLineNotes().resize(noteCount);
                // The line ends though text goes on behind it, so its free space may be spread.
                mayBeJustified_ |= previous && goesOn;
                return goesOn ? RESULT_NEXT : result;
            }
            hasRightToLeftItem_ |= item->IsRTL();
            Place(*item);
            // Both values follow the end of the block. After an item 400 wide, a tab origin of 100
            // becomes 500, and a content start of 1000 becomes 600.
            remaining_ -= axis_.GetLength(*item);
            tab_.origin += axis_.GetLength(*item);
            tab_.contentStart -= axis_.GetLength(*item);
            if (isEquation_) {
                otherWidth_ += axis_.GetLength(*item);
                // The spaces in front of it don't end the line any more.
                builder_.SetTrailingWidth(0);
                builder_.SetTrailingSpaceCount(0);
            }
            // This needs spaceCount as it was behind the previous item, so it runs before the
            // count is read anew below.
            CalcChildAlignCount(*item, previous, spaceCount);
            // The builder's sums are copied once the item is accepted. Those of an item that was
            // built and then dropped stay out of the line's width.
            usedWidth_ = builder_.GetUsedWidth();
            trailingWidth_ = builder_.GetTrailingWidth();
            opposedWidth_ = isEquation_ ? 0 : builder_.GetOpposedWidth();
            mayBeJustified_ = builder_.GetJustify();
            // The block takes the item over in the next step, which keeps this pointer valid.
            previous = item.get();
            block_.AddChild(item.release());
            // An empty item has to end the loop too, since the position wouldn't move on from it.
            if (result != RESULT_NEXT_ITEM || context_.lineFull || previous->GetSize() == 0 ||
                reader_.GetState() == qro_text_ctrl::IParagraphReader::STATE_TABLE)
                return result;
            position += previous->GetSize();
            spaceCount = builder_.GetTrailingSpaceCount();
        }
    }

    // Spaces at the end of a line hang over it. Where they run against the paragraph's direction,
    // they would part the texts in the line instead.
    void LeaveOutLastSpaces() {
        // With nothing but a number in the block, the last item would be the number, which must
        // keep its width. Otherwise the item, the block and the used width shrink by the same
        // amount: with 60 to leave out, an item of 500 keeps 440.
        const int count = block_.GetChildCount();
        if (opposedWidth_ == 0 || count == block_.numberingItemCount_)
            return;
        LineBlockItemLayout& last = *block_.GetChild(count - 1);
        axis_.SetLength(last, axis_.GetLength(last) - opposedWidth_);
        axis_.SetLength(block_, axis_.GetLength(block_) - opposedWidth_);
        usedWidth_ -= opposedWidth_;
    }

    // An equation has to fit as a whole. Text is measured only when the line is full, and without
    // its trailing spaces: 520 with 40 of spaces still fits into 480.
    bool Fits(const LineBlockItemLayout& item) const {
        if (item.GetSize() == 0)
            return false;
        if (item.GetType() == qro_ctrl::LayoutType::WRITE_MATH)
            return axis_.GetLength(item) <= remaining_;
        return !context_.lineFull ||
               axis_.GetLength(item) - builder_.GetTrailingWidth() <= remaining_;
    }

    std::unique_ptr<LineBlockItemLayout> BuildItem(int position, LayoutResult& result) {
        result = RESULT_NEXT;
        isEquation_ = false;
        // A position that can't be read gives no item. The result then tells the end of the text
        // from a place where the next line goes on.
        if (!reader_.Init(position)) {
            result = reader_.IsEnd() ? RESULT_END : RESULT_NEXT;
            return nullptr;
        }
        const qro_text::Node* run = reader_.GetRunNode();
        if (run && run->GetUsage() == qro_text::Node::USAGE_MATH)
            return BuildEquation(position, *run, result);
        return BuildText(builder_, position, result);
    }

    std::unique_ptr<LineBlockItemLayout> BuildText(WriteTextLayoutBuilder& builder, int position,
                                                   LayoutResult& result) {
        return std::unique_ptr<LineBlockItemLayout>(
            builder.Build({.paragraph = text_,
                           .start = position,
                           .tab = tab_,
                           .area = {axis_.GetLength(block_), 0, remaining_, thickness_}},
                          result));
    }

    // The run is the equation, which text that isn't shown can part from the position.
    std::unique_ptr<LineBlockItemLayout> BuildEquation(int position, const qro_text::Node& run,
                                                       LayoutResult& result) {
        isEquation_ = true;
        // The builder for text in equations is made for the first equation and used again for
        // later ones of the line. Being separate, it leaves the sums of builder_ untouched.
        if (!mathTextBuilder_)
            mathTextBuilder_.emplace(context_, WriteTextLayoutBuilder::MATH);
        mathTextBuilder_->Reset();
        WriteMathTextLayoutBuilder textBuilder(*mathTextBuilder_, text_, context_);
        // Behind other text an equation moves to the next line before it is cut.
        const bool beginsLine = block_.GetChildCount() == block_.numberingItemCount_;
        const bool isDisplayed = run.GetNodeType() == qro_text::NODE_RUN_MATH_OMATH_PARA;
        std::unique_ptr<qro_math_ctrl::AbstractMathLayout> layout =
            qro_math_ctrl::MathLayoutBuilder::Build(
                text_.node, run.GetStart(), textBuilder,
                {.fontSize = context_.GetFormatResolver().GetRunResolver().GetSize(),
                 .width = beginsLine ? remaining_ : length_,
                 .wrapIndent = isDisplayed ? GetWrapIndent() : 0});
        // The run is shown as plain text then. isEquation_ stays set, as the math builder made
        // this item too and its width still has to be added to otherWidth_.
        if (!layout)
            return BuildText(*mathTextBuilder_, position, result);
        context_.line.isVisible = true;
        // An equation higher than the room left asks for another place, unless the context stops
        // after this line.
        if (layout->GetHeight() > thickness_ && !context_.stopAfterLine)
            result = RESULT_NO_ROOM;
        else
            result = layout->EndsLine() ? RESULT_NEXT : RESULT_NEXT_ITEM;
        return std::make_unique<WriteMathLayout>(std::move(layout), position,
                                                 TextDirectionValue::IsVertical(text_.direction));
    }

    float GetWrapIndent() const {
        constexpr float LARGEST_PART = 0.25f;  // of a narrow line
        const auto indent =
            static_cast<float>(context_.GetDocument().GetMathProperties().wrapIndent);
        // An indent below 0 becomes 0, and one of 1440 in a line of 4000 is cut to 1000.
        return std::clamp(indent, 0.f, length_ * LARGEST_PART);
    }

    // Counts the gaps that justification may widen. Those at the end of an item count only when
    // another one follows.
    void CalcChildAlignCount(LineBlockItemLayout& item, LineBlockItemLayout* previous,
                             int spaceCount) {
        if (previous &&
            (text_.alignment == JCValue::BOTH || text_.alignment == JCValue::DISTRIBUTE)) {
            // Justification starts at a position in the text. If the previous item reaches beyond
            // it, the gaps at its end count now that something follows. If not, nothing placed so
            // far is widened, and all counts return to 0. The new item isn't in the block yet, so
            // its own count is added afterwards in both cases.
            if (getEnd(*previous) > builder_.GetJustifyStart()) {
                const int gaps = text_.alignment == JCValue::BOTH
                                     ? spaceCount
                                     : CountDistributedGaps(item, *previous, spaceCount);
                previous->SetAlignCount(previous->GetAlignCount() + gaps);
                alignCount_ += gaps;
            } else {
                for (int index = 0; index < block_.GetChildCount(); ++index)
                    block_.GetChild(index)->SetAlignCount(0);
                alignCount_ = 0;
            }
        }
        alignCount_ += item.GetAlignCount();
    }

    // Distributed text also widens the seam between some items. Two spaces between two
    // left-to-right texts make two gaps, but between a left-to-right text and a right-to-left one
    // they make three, unless the first is CS, which gives none.
    static int CountDistributedGaps(const LineBlockItemLayout& item,
                                    const LineBlockItemLayout& previous, int spaceCount) {
        const bool sameType = item.GetType() == previous.GetType();
        if (spaceCount == 0) {
            // Without spaces there is one gap at most, and none in front of a single CS character.
            const bool parts = (previous.IsRTL() && !previous.IsCS()) || !sameType;
            return parts && (!item.IsCS() || item.GetVisibleSize() > 1) ? 1 : 0;
        }
        if ((previous.IsRTL() || !item.IsRTL()) && sameType)
            return spaceCount;
        if (previous.IsCS())
            return 0;
        return spaceCount + (previous.IsRTL() ? 0 : 1);
    }

    void Finish() {
        if (const int count = block_.GetChildCount(); count > 0) {
            block_.GetChild(0)->SetFirstLogicalLayout(true);
            block_.GetChild(count - 1)->SetLastLogicalLayout(true);
        }
        // These values have to be set before SpreadFreeSpace, which reads them from the block.
        block_.mayBeJustified_ = mayBeJustified_;
        block_.SetExcludedWidth(trailingWidth_);
        block_.SetUsedExtent(otherWidth_ + usedWidth_);
        block_.SetAlignCount(alignCount_);
        if (alignCount_ != 0)
            block_.SetAlignStart(builder_.GetJustifyStart());
        block_.hasRightToLeftContent_ = block_.rightToLeft_ || hasRightToLeftItem_;
        SpreadFreeSpace();
        // The start moves after the spreading, which counts positions from the start of the block.
        // lineStart_ is 0 or negative, so a number can hang in front of the line.
        axis_.SetPosition(block_, axis_.GetPosition(block_) + lineStart_);

        if (text_.direction == TextDirectionValue::BT_LR) {
            for (int index = 0; index < block_.GetChildCount(); ++index) {
                LineBlockItemLayout& item = *block_.GetChild(index);
                // Text that runs upwards starts at the bottom. In a block 1000 high, an item 300
                // high at 0 moves to 700. This needs the final length of the block, so it follows
                // the spreading.
                item.SetY(block_.GetHeight() - item.GetY() - item.GetHeight());
            }
        }
        if (block_.rightToLeft_)
            block_.AlignChildrenForRTL(text_.direction);
        else if (block_.hasRightToLeftContent_)
            block_.AlignChildrenForLTR(text_.direction);
    }

    // Justified and distributed text fills the line.
    void SpreadFreeSpace() {
        // BOTH needs gaps and a line that may be justified. DISTRIBUTE fills any line, except that
        // a paragraph equation keeps its own alignment.
        const bool justified =
            text_.alignment == JCValue::BOTH && alignCount_ != 0 && block_.mayBeJustified_;
        if ((!justified && text_.alignment != JCValue::DISTRIBUTE) || block_.GetParagraphEquation())
            return;
        const int first = block_.numberingItemCount_;
        // A block that starts 300 in front of a line of 9000 has to be 9300 long to reach its end.
        const float length = length_ - lineStart_;
        // Only distributed text comes here without gaps. It is centred in the free space instead
        // of being widened, which also avoids a division by 0 below.
        if (alignCount_ == 0) {
            axis_.SetLength(block_, length);
            Stack(first, (length - block_.GetUsedExtent()) / 2, 0);
            return;
        }
        // Trailing spaces hang over the end of the line. With a length of 9000, 60 excluded and
        // 8460 used, 600 are free, so each of 5 gaps gains 120.
        axis_.SetLength(block_, length + block_.GetExcludedWidth());
        const float gap =
            (axis_.GetLength(block_) - block_.GetUsedExtent()) / static_cast<float>(alignCount_);
        Stack(first, 0, gap);
    }

    // Places the items from an index on behind those before it, and widens each of their gaps.
    void Stack(int first, float indent, float gap) {
        float position = indent;
        // With a number in front, the text starts where its first item stands already; without
        // one, at the indent.
        if (first > 0 && first < block_.GetChildCount())
            position += axis_.GetPosition(*block_.GetChild(first));
        for (int index = first; index < block_.GetChildCount(); ++index) {
            LineBlockItemLayout& item = *block_.GetChild(index);
            axis_.SetPosition(item, position);
            // An item grows by the gap times its count, so 3 gaps of 120 add 360, and the items
            // behind it move along. Items that end before the align start keep their width but are
            // still placed.
            if (gap != 0 && item.GetAlignCount() != 0 && getEnd(item) > block_.GetAlignStart()) {
                axis_.SetLength(
                    item, axis_.GetLength(item) + gap * static_cast<float>(item.GetAlignCount()));
            }
            position += axis_.GetLength(item);
        }
    }

    WriteLineBlockLayout& block_;
    LineContext& context_;
    const ParagraphText& text_;
    IWriteParagraphReader& reader_;
    WriteTextLayoutBuilder& builder_;
    std::optional<WriteTextLayoutBuilder> mathTextBuilder_;
    const FlowAxis axis_;
    const int startPosition_;
    // A copy that moves along with the items. The block keeps the values from the start of the
    // line in tabOrigin_ and tabLimit_.
    TabInfo tab_;
    const float length_;
    const float thickness_;
    // Can fall below 0, as the first item is placed even if it is too wide.
    float remaining_;
    float lineStart_ = 0;   // of the block, where a number stands in front of the line
    float top_ = 0;         // above the baseline
    float otherWidth_ = 0;  // of what the text builder doesn't count: the number and equations
    // By the text builder, without an item that was left to the next line.
    float usedWidth_ = 0;
    float trailingWidth_ = 0;
    float opposedWidth_ = 0;
    bool mayBeJustified_ = false;
    // The sum of the items' own counts. SpreadFreeSpace divides by it, so both have to change
    // together.
    int alignCount_ = 0;
    bool isEquation_ = false;  // the item built last
    bool hasRightToLeftItem_ = false;
};

// The position of the text, without the number, whose positions belong to its own node. A block
// without text answers -1.
int WriteLineBlockLayout::GetPos() const {
    const LineBlockItemLayout* first = GetChild(numberingItemCount_);
    return first ? first->GetPos() : -1;
}

// Reaches from the first item of text to the end of the last, so a number adds nothing.
int WriteLineBlockLayout::GetSize() const {
    const LineBlockItemLayout* first = GetChild(numberingItemCount_);
    return first ? getEnd(*GetChild(GetChildCount() - 1)) - first->GetPos() : 0;
}

LayoutResult WriteLineBlockLayout::Layout(LineContext& context, const ParagraphText& text,
                                          int position, TabInfo tab,
                                          const qro_graphics::Rect& area) {
    const auto origin = context.PushOrigin(area.x, area.y);
    SetX(area.x);
    SetY(area.y);
    rightToLeft_ = text.rightToLeft;
    tabOrigin_ = tab.origin;
    tabLimit_ = tab.rightLimit;
    const bool upright = TextDirectionValue::IsVertical(text.direction);
    // Upright lines run along the height of the area, so length and thickness change places.
    return Filler(*this, context, text, position, tab, upright ? area.height : area.width,
                  upright ? area.width : area.height)
        .Run();
}

const WriteMathLayout* WriteLineBlockLayout::GetParagraphEquation() const {
    const int count = GetChildCount() - numberingItemCount_;
    const LineBlockItemLayout* first = GetChild(numberingItemCount_);
    // An equation stands alone if at most one item of size 1 follows it, as a paragraph mark
    // would. The check of the count comes first, since there may be no first item.
    if (count < 1 || count > 2 || first->GetType() != qro_ctrl::LayoutType::WRITE_MATH)
        return nullptr;
    if (count == 2 && GetChild(numberingItemCount_ + 1)->GetSize() != 1)
        return nullptr;
    const auto* equation = static_cast<const WriteMathLayout*>(first);
    return equation->IsParaLayout() ? equation : nullptr;
}

// Adds up the items in front of this one. If a number hangs 300 in front of the line, its 300 are
// taken off again through an unalignedX_ of -300, and the text starts at tabOrigin_. That value
// comes from ParaAlignLayoutBounds, which has to run before.
float WriteLineBlockLayout::GetTabOrigin(const LineBlockItemLayout& item,
                                         DIRECTION direction) const {
    const FlowAxis axis(direction);
    float origin = tabOrigin_;
    int index = 0;
    for (; GetChild(index) != &item && index < GetChildCount(); ++index)
        origin += axis.GetLength(*GetChild(index));
    // A list number that hangs in front of the line takes nothing of it.
    if (index > 0 && hasNumbering_ && direction != TextDirectionValue::BT_LR)
        origin += std::min(unalignedX_, 0.0f);
    return origin;
}

void WriteLineBlockLayout::ParaAlignLayoutBounds(JCValue::TYPE alignment, DIRECTION direction,
                                                 float length) {
    const FlowAxis axis(direction);
    const bool upwards = direction == TextDirectionValue::BT_LR;
    const float position = axis.GetPosition(*this);
    // The position is noted before the shift, as GetTabOrigin needs it without the alignment. A
    // second call would start from the shifted place and note that one.
    unalignedX_ = position;
    if (const WriteMathLayout* equation = GetParagraphEquation()) {
        constexpr JCValue::TYPE ALIGNMENTS[] = {JCValue::CENTER, JCValue::CENTER, JCValue::LEFT,
                                                JCValue::RIGHT};
        const int justification = equation->GetParaJustification();
        // The equation's own justification goes before that of the paragraph. Values outside the
        // table leave the paragraph's alignment as it is.
        if (justification >= 0 && justification < static_cast<int>(std::size(ALIGNMENTS)))
            alignment = ALIGNMENTS[justification];
    }
    // A number in front of the line takes nothing of it.
    const float used =
        axis.GetLength(*this) - GetExcludedWidth() + (upwards ? 0 : std::min(position, 0.0f));
    const LineBlockItemLayout* first = GetChild(numberingItemCount_);
    // An equation that is wider than the line begins where the line does.
    if (used > length && first && first->GetType() == qro_ctrl::LayoutType::WRITE_MATH)
        return;
    // With 5000 used of 9000, centring shifts by 2000 and right alignment by 4000. Other
    // alignments shift nothing, as justified text was already spread by the filler.
    const float shift = alignment == JCValue::CENTER  ? (length - used) / 2
                        : alignment == JCValue::RIGHT ? length - used
                                                      : 0;
    // Text that runs upwards moves on towards smaller positions, so its shift is subtracted.
    axis.SetPosition(*this, upwards ? position - shift : position + shift);
}

void WriteLineBlockLayout::TextAlignLayoutBounds(DIRECTION direction,
                                                 ParagraphValue::TextAlign alignment,
                                                 float lineThickness, float lineAscent,
                                                 float lineDescent) {
    const FlowAxis axis(direction);
    const float extra = lineThickness - axis.GetThickness(*this);
    // A block thicker than the line stays as it is. With no extra room, several items still need a
    // common baseline, but a single one has nothing to line up with.
    if (extra < 0 || (extra == 0 && GetChildCount() < 2))
        return;
    float above = 0;
    float below = 0;
    switch (alignment) {
        case ParagraphValue::ALIGN_CENTER:
            above = below = extra / 2;
            break;
        case ParagraphValue::ALIGN_TOP:
            below = extra;
            break;
        case ParagraphValue::ALIGN_BOTTOM:
            above = extra;
            break;
        default:
            // The extra room is divided like the line itself. With 60 extra in a line of 300 with
            // an ascent of 240 and a descent of 60, 48 go above and 12 below. The check keeps a
            // line without thickness from dividing by 0.
            if (lineThickness > 0) {
                above = extra * lineAscent / lineThickness;
                below = extra * lineDescent / lineThickness;
            }
    }
    SetAscent(GetAscent() + above);
    SetDescent(GetDescent() + below);
    axis.SetThickness(*this, lineThickness);
    // Uses the descent that has just grown, so it must follow SetDescent.
    const float baseline = lineThickness - GetDescent();
    for (int index = 0; index < GetChildCount(); ++index) {
        LineBlockItemLayout& item = *GetChild(index);
        const float thickness = axis.GetThickness(item);
        // With the baseline at 240, an item 200 thick with a descent of 40 starts at 80. Where
        // lines stack from right to left, the offset is mirrored: in a line of 300 it becomes 300
        // - 80 - 200 = 20.
        const float offset = baseline - (thickness - item.GetDescent());
        axis.SetOffset(item,
                       IsRightToLeftStack(direction) ? lineThickness - offset - thickness : offset);
    }
}

}  // namespace qro_write_ctrl
