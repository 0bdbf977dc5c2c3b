/*
 * Lays out the story of a text box from a given position and reports whether text is left for
 * another box. Layout fixes insets and direction, lets a Flow stack paragraphs and tables as
 * children, and then sets the size and aligns the content. In upright text the children follow
 * each other along x and the lines run along y; otherwise it is the other way round. The remaining
 * methods measure or step through the finished children.
 */
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayout.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "base/ScopedValue.h"
#include "drawing/model/TextFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_text_ctrl::IParagraphReader;

namespace {

// Insets longer than any paper can't be meant, and would leave no room for text.
qro_graphics::Insets dropAbsurd(qro_graphics::Insets insets) {
    // Each side is judged alone and by its absolute value, so an ordinary negative inset stays.
    const qro_graphics::Insets& usual = qro_drawing::TextFormat::DEFAULT_INSETS;
    const auto check = [](float inset, float instead) {
        return std::abs(inset) > LONGEST_PAPER ? instead : inset;
    };
    return {check(insets.top, usual.top), check(insets.left, usual.left),
            check(insets.bottom, usual.bottom), check(insets.right, usual.right)};
}

}  // namespace

// Stacks the paragraphs and tables of the story. Unless the text goes on in another box, those that
// don't fit run out of the box.
class WriteShapeTextBoxLayout::Flow {
public:
    // Reads the insets and direction of the box, so both must be set before. Example: a box of 200
    // by 100 with insets of 10 at the sides and 5 above and below has lines of 180 and, with a
    // limit, room for 90. Upright text has lines of 90 and room for 180, and a stack from right to
    // left starts at x 190.
    Flow(WriteShapeTextBoxLayout& box, LayoutContext& context, IWriteParagraphReader& reader,
         float width, float height, int position, bool limit)
        : box_(box),
          context_(context),
          reader_(reader),
          direction_(box.GetTextDirection()),
          upright_(TextDirectionValue::IsVertical(direction_)),
          limit_(limit),
          left_(box.GetInsets().left),
          length_(upright_ ? height - box.GetInsets().top - box.GetInsets().bottom
                           : width - left_ - box.GetInsets().right),
          x_(IsRightToLeftStack(direction_) ? width - box.GetInsets().right : left_),
          y_(box.GetInsets().top),
          room_(!limit     ? UNBOUNDED
                : upright_ ? width - left_ - box.GetInsets().right
                           : height - box.GetInsets().top - box.GetInsets().bottom),
          position_(position) {}

    LayoutResult Run() {
        // Paragraph state is reset before and after, so that the text in the box and the text
        // around it don't affect each other.
        context_.ResetParagraphs();
        qro_text::CompositeNode& root = *context_.rootNodes.Top();
        reader_.Init(root, root, position_);
        const LayoutResult result = Fill();
        // Groups that are still open end where the last child ended, so this needs the final x_
        // and y_.
        LayoutUtils::CloseParagraphGroups(context_, direction_, x_, y_);
        context_.ResetParagraphs();
        reader_.Clear();
        return result;
    }

private:
    LayoutResult Fill() {
        // Each round has to move position_ forward or leave the loop. A forced stop ends like the
        // end of the story, with RESULT_END.
        while (position_ < context_.storyLength && !context_.forceStopped) {
            // An indent set for one child must not carry over to the next.
            if (AnchorInfo* anchor = context_.anchors.Top())
                anchor->columnIndent = 0;
            bool hasRoom = false;
            switch (reader_.CheckState()) {
                case IParagraphReader::STATE_PARAGRAPH:
                    hasRoom = PlaceParagraph();
                    break;
                case IParagraphReader::STATE_TABLE:
                    hasRoom = PlaceTable();
                    break;
                default:
                    return RESULT_END;
            }
            if (!hasRoom)
                return RESULT_NO_ROOM;
            // Lines beyond the left edge would never be seen.
            if (IsRightToLeftStack(direction_) && x_ <= left_)
                return position_ < context_.storyLength ? RESULT_NO_ROOM : RESULT_END;
        }
        return RESULT_END;
    }

    // These answer false when the rest belongs into the next box.

    bool PlaceParagraph() {
        qro_text::ParagraphNode& node = *reader_.GetParagraphNode();
        const bool rightToLeft = context_.GetFormatResolver().GetParagraphResolver().IsBidi();
        context_.inCell = false;
        // The pointer to the room is passed only with a limit. Without one, room_ stays UNBOUNDED
        // throughout, as in Advance.
        LayoutUtils::BeginParagraph(context_, direction_, rightToLeft, x_, y_,
                                    limit_ ? &room_ : nullptr);
        LayoutResult result = RESULT_NEXT;
        std::unique_ptr<ParagraphLayout> paragraph =
            LayoutUtils::MakeParagraphLayout(context_, node,
                                             {.reader = reader_,
                                              .tabs = LayoutUtils::GetTabsInfo(context_, node),
                                              .direction = direction_,
                                              .rightToLeft = rightToLeft,
                                              .firstInColumn = !box_.HasChildLayout(),
                                              .start = position_,
                                              .x = x_,
                                              .y = y_,
                                              .width = upright_ ? room_ : length_,
                                              .height = upright_ ? length_ : room_},
                                             result);
        // Only for the first child of the box. Behind another child, a paragraph without room
        // simply waits for the next box.
        if (result == RESULT_NO_ROOM && paragraph->GetChildCount() == 0 && !box_.HasChildLayout())
            result = ForceLine(*paragraph, rightToLeft);
        if (paragraph->GetChildCount() == 0) {
            LayoutUtils::ForgetParagraph(context_, *paragraph);
            // position_ hasn't moved, so the next box starts with this paragraph.
            if (result == RESULT_NO_ROOM)
                return false;
            // Nothing of it is shown.
            Seek(std::max(LayoutUtils::GetEnd(node), position_ + 1));
            return true;
        }

        LayoutUtils::KeepParagraph(context_, *paragraph);
        Advance(*paragraph);
        if (rightToLeft) {
            // Within the insets, which may differ.
            const float start = upright_ ? box_.GetInsets().top : left_;
            // The sum of both ends of a line, about which it is mirrored. With a start of 10 and a
            // length of 180, lines run from 10 to 190; the sum is 200, and 10 and 190 change
            // places.
            LayoutUtils::ChangeLayoutToRTL(*paragraph, direction_, 2 * start + length_,
                                           2 * start + length_);
        }
        // For a paragraph that was cut off, this is where its rest begins. It has to be read
        // before release() empties the pointer.
        position_ = paragraph->GetPos() + paragraph->GetSize();
        box_.AddChild(paragraph.release());
        if (result == RESULT_END)
            Seek(position_);  // the text goes on behind something that isn't shown
        // A paragraph can have lines and still report no room: those lines stay here, and the rest
        // goes into the next box.
        return result != RESULT_NO_ROOM;
    }

    // A box that takes nothing would end the chain.
    LayoutResult ForceLine(ParagraphLayout& paragraph, bool rightToLeft) {
        // Gives the first line unlimited room in the stacking direction but keeps the line length,
        // and stops after that line. The room may turn negative: a line of 14 in a room of 10
        // leaves -4, so what follows has no room.
        const qro_base::ScopedValue single(context_.stopAfterLine, true);
        // The failed attempt has used the reader, so it is set back to the start of the paragraph.
        Seek(position_);
        return paragraph.Layout(
            context_, {.reader = reader_,
                       .tabs = LayoutUtils::GetTabsInfo(context_, paragraph.GetParagraphNode()),
                       .direction = direction_,
                       .rightToLeft = rightToLeft,
                       .firstInColumn = true,
                       .start = position_,
                       .x = x_,
                       .y = y_,
                       .width = upright_ ? UNBOUNDED : length_,
                       .height = upright_ ? length_ : UNBOUNDED});
    }

    bool PlaceTable() {
        qro_write::TableNode& node = *reader_.GetTableNode();
        // Asked before the reader is cleared, like the node. Seek sets the reader up again behind
        // the table.
        const bool skipHidden = reader_.IsSkipHidden();
        reader_.Clear();
        LayoutUtils::CloseParagraphGroups(context_, direction_, x_, y_);
        {
            // The table's format can be resolved only while its node is pushed, so alignment and
            // indent are read in this block.
            const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &node);
            const auto& format = context_.GetFormatResolver().GetTableResolver();
            const auto alignment = format.GetAlign(false);
            const auto indent = static_cast<float>(format.GetIndent());
            TableLayout& table = LayoutUtils::MakeTableLayout(context_, node, skipHidden, true);
            const float extent = upright_ ? table.GetWidth() : table.GetHeight();
            // A table isn't split between boxes. With a room of 50, one of 80 goes to the next box
            // whole, unless it is the first child: then it is placed here and runs over, since the
            // next box might not hold it either.
            if (extent > room_ && box_.HasChildLayout())
                return false;
            auto reference = std::make_unique<TableLayoutRef>(table);
            if (IsRightToLeftStack(direction_)) {
                // x_ is the right edge here. With x_ at 190, a table of 60 stands at 130, which is
                // also where the next child ends.
                reference->SetX(x_ - table.GetWidth());
            } else if (upright_) {
                reference->SetX(x_);
            } else {
                // A left-aligned table loses its indent from the line: with a length of 180 and an
                // indent of 20, 160 are available.
                const float available =
                    alignment == qro_common::JCValue::LEFT ? length_ - indent : length_;
                reference->SetX(left_ + LayoutUtils::GetTableAlignedX(table, alignment, indent,
                                                                      available, false));
            }
            reference->SetY(y_);
            Advance(*reference);
            box_.AddChild(reference.release());
        }
        context_.inCell = false;
        context_.previousParagraph = {};
        // Set after the reset, which would clear it. The next paragraph then doesn't follow on
        // from the one above the table.
        context_.previousParagraph.interrupted = true;
        Seek(LayoutUtils::GetEnd(node));
        return true;
    }

    // To the place behind the child.
    void Advance(const qro_ctrl::AbstractLayout& child) {
        // The room shrinks by the distance actually covered, so a gap in front of the child counts
        // too. The distance is absolute because x_ falls in a stack from right to left: from 190
        // to 130 takes 60.
        const float before = upright_ ? x_ : y_;
        if (IsRightToLeftStack(direction_))
            x_ = child.GetX();
        else if (upright_)
            x_ = child.GetX() + child.GetWidth();
        else
            y_ = child.GetY() + child.GetHeight();
        if (limit_)
            room_ -= std::abs((upright_ ? x_ : y_) - before);
        // The other coordinate returns to the start of the lines, whatever the last child did to
        // it.
        if (upright_)
            y_ = box_.GetInsets().top;
        else
            x_ = left_;
    }

    void Seek(int position) {
        qro_text::CompositeNode& root = *context_.rootNodes.Top();
        position_ = position;
        reader_.Clear();
        // At or behind the end of the story the reader stays cleared. Fill checks position_ before
        // it asks the reader, so it stops there.
        if (position < context_.storyLength)
            reader_.Init(root, root, position);
    }

    WriteShapeTextBoxLayout& box_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    // Members are initialized in the order in which they stand here. The direction has to come
    // before upright_, and those two, limit_ and left_ before the lengths and places worked out
    // from them.
    const DIRECTION direction_;
    const bool upright_;
    const bool limit_;
    const float left_;
    const float length_;  // of the lines
    float x_;             // of the next child
    float y_;
    float room_;    // in the direction in which the children follow each other
    int position_;  // in the story
};

WriteShapeTextBoxLayout::WriteShapeTextBoxLayout(int storyId, qro_text::TextBoxNode& node)
    : ShapeTextBoxLayout(storyId, &node) {}

LayoutResult WriteShapeTextBoxLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                             int anchor, float width, float height,
                                             int startPosition, bool limit) {
    // Insets and direction come first, because the line length below and the Flow are worked out
    // from them. Without a text format the default insets apply.
    SetInsets(dropAbsurd(context.textFormat ? context.textFormat->GetInsets()
                                            : qro_drawing::TextFormat::DEFAULT_INSETS));
    SetTextDirection(context.textDirections.Top());
    const bool upright = TextDirectionValue::IsVertical(GetTextDirection());
    const float length = upright ? height - GetInsets().top - GetInsets().bottom
                                 : width - GetInsets().left - GetInsets().right;
    LayoutResult result;
    {
        // Both values hold only while the Flow runs and are restored before the box is aligned.
        // The column width is the length of a line, which is the inner height in upright text.
        const qro_base::ScopedValue breaks(context.breaksIgnored, true);
        const qro_base::ScopedValue columnWidth(context.columnWidth, length);
        result = Flow(*this, context, reader, width, height, startPosition, limit).Run();
    }
    // The box keeps the size it was given, even when its content is smaller or runs over.
    // Alignment comes last, as it needs this size and the finished children.
    SetWidth(width);
    SetHeight(height);
    LayoutUtils::AdjustTextboxVerticalAlignment(context, *this, anchor);
    return result;
}

// From the highest top to the lowest bottom, because upright children stand side by side and the
// last needn't reach lowest. Children at 5 and 25 with heights of 20 and 30 give 50. An empty box
// gives 0.
float WriteShapeTextBoxLayout::GetContentHeight() const {
    if (GetChildCount() == 0)
        return 0;
    float top = GetChild(0)->GetY();
    float bottom = top;
    for (int index = 0; index < GetChildCount(); ++index) {
        const qro_ctrl::AbstractLayout& child = *GetChild(index);
        top = std::min(top, child.GetY());
        bottom = std::max(bottom, child.GetY() + child.GetHeight());
    }
    return bottom - top;
}

float WriteShapeTextBoxLayout::GetContentWidth() const {
    if (GetChildCount() == 0)
        return 0;
    if (TextDirectionValue::IsVertical(GetTextDirection())) {
        const qro_ctrl::AbstractLayout* first = GetChild(0);
        const qro_ctrl::AbstractLayout* last = GetChild(GetChildCount() - 1);
        // Brings the leftmost child to the front. In a stack from right to left, a first child at
        // 150 of width 40 and a last at 100 of width 50 give 150 + 40 - 100 = 90.
        if (IsRightToLeftStack(GetTextDirection()))
            std::swap(first, last);
        return last->GetX() + last->GetWidth() - first->GetX();
    }
    float width = 0;
    for (int index = 0; index < GetChildCount(); ++index) {
        const qro_ctrl::AbstractLayout& child = *GetChild(index);
        // Paragraphs are laid out over the whole line length, so they are asked for the width of
        // their content. Other children count with their own width.
        width =
            std::max(width, child.GetType() == qro_ctrl::LayoutType::PARAGRAPH
                                ? static_cast<const ParagraphLayout&>(child).GetContentWidth(false)
                                : child.GetWidth());
    }
    return width;
}

qro_ctrl::AbstractLayout* WriteShapeTextBoxLayout::GetNextChild(int index, bool forward) const {
    const int step = forward ? 1 : -1;
    // Relies on GetChild answering null outside the range: that ends the loop, and is the result
    // when only floating children are left. Going forward from 2 with a floating child at 3, the
    // answer is child 4, if that isn't floating.
    qro_ctrl::AbstractLayout* child = GetChild(index + step);
    while (child && LayoutUtils::IsFloatingLayout(*child)) {
        index += step;
        child = GetChild(index + step);
    }
    return child;
}

}  // namespace qro_write_ctrl
