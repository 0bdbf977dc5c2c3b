/*
 * Lays out the text of notes in an area behind its separator, block by block, until the room or
 * the story ends. LayoutSeparator has to come first, since the separator is taken to be child 0.
 * Each call of Layout runs a new Filler for one note: it goes on with a table that was left open,
 * then appends paragraphs and tables, and answers whether the rest needs another page. How far it
 * came shows in the children of the area and in the context's pending table.
 */
#include "write/ctrl/layout/pages/NoteLayout.h"

#include <algorithm>
#include <memory>

#include "common/JCValue.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/ParagraphRequest.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;
using qro_text_ctrl::IParagraphReader;

namespace {

constexpr float SEPARATOR_SIZE = 240;
constexpr float SHORT_SEPARATOR_LENGTH = 3000;
// How wide notes are in a column of upright lines.
constexpr float STRIP_WIDTH = 3000;

bool isNormalStyleRightToLeft(const qro_write::Document& document) {
    const qro_write::StyleManager& styles = document.GetStyleManager();
    const qro_write::Style* normal = styles.GetStyle(styles.FindStyleByName(u"Normal", true));
    // Without such a style, or with one that has no paragraph format, the index is negative and
    // the answer is false.
    const int format = normal ? normal->GetParagraphFormatIndex() : -1;
    return format >= 0 && document.GetFormatManager().GetParagraphFormats().Get(format)->GetBidi();
}

}  // namespace

// Appends what has room of a note.
class NoteLayout::Filler {
public:
    Filler(NoteLayout& area, LayoutContext& context, IWriteParagraphReader& reader, int position,
           float width, float height)
        : area_(area),
          context_(context),
          reader_(reader),
          position_(position),
          width_(width),
          room_(height) {
        // In an upright column the separator stands beside the notes and not above them, so the
        // first note starts at 0. The strip has a fixed width, and the given width only decides
        // whether it can be opened: below 240 + 3000 = 3240 the first note gets no room. Later
        // notes find the strip already there.
        if (TextDirectionValue::IsVertical(area.direction_)) {
            x_ = SEPARATOR_SIZE;
            y_ = area.HasChildLayout() ? area.GetContentHeight() : 0;
            width_ = STRIP_WIDTH;
            // The height given here is that of the whole column, so what earlier notes take has to
            // come off.
            room_ -= y_;
            if (!area.HasChildLayout() && width < SEPARATOR_SIZE + STRIP_WIDTH)
                room_ = 0;
        } else {
            y_ = area.GetContentHeight();
            // LayoutEndNotes passes the height that is left, so only the separator is still to be
            // paid for, by the first note: of 2000 it gets 1760.
            if (!area.HasChildLayout())
                room_ -= SEPARATOR_SIZE;
        }
    }

    LayoutResult Run() {
        context_.ResetParagraphs();
        LayoutResult result = RESULT_NO_ROOM;
        // The open table goes first. While it has rows left, nothing behind it may be placed, and
        // the answer stays RESULT_NO_ROOM. If the story ends with the table, it is RESULT_END
        // without a call of Fill.
        if (ContinueTable()) {
            result = RESULT_END;
            reader_.Clear();
            if (position_ < context_.storyLength && reader_.Init(position_))
                result = Fill();
        }
        // A box that goes on on the next page stays open.
        if (!lastParagraph_ || lastParagraph_->HasFlag(ParagraphLayout::COMPLETE))
            CloseGroups();
        context_.ResetParagraphs();
        reader_.Clear();
        return result;
    }

private:
    LayoutResult Fill() {
        while (position_ < context_.storyLength && !context_.forceStopped) {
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
            // Asked before stopAfterLine, so that a note which ends with the wanted line counts as
            // complete. A table that is still open keeps it from being so, although position_ is
            // already behind it.
            if (position_ >= context_.storyLength && !context_.pendingCrossTable && hasRoom)
                return RESULT_END;
            if (!hasRoom || context_.stopAfterLine)
                return RESULT_NO_ROOM;
        }
        // A forced stop also ends up here. It is told apart by the context's flag, which
        // LayoutStory hands on to the caller.
        return RESULT_END;
    }

    // These answer false when the rest belongs on the next page.

    bool PlaceParagraph() {
        qro_text::ParagraphNode& node = *reader_.GetParagraphNode();
        // A paragraph that starts before position_ is the rest of one that was interrupted. Its
        // direction is the one that LayoutStory put into the context from the part before.
        const bool continues = qro_text::NodeUtils::GetAbsStart(node) < position_;
        const auto& format = context_.GetFormatResolver().GetParagraphResolver();
        const bool rightToLeft = continues ? context_.lastParagraphRtl : format.IsBidi();
        LayoutUtils::BeginParagraph(context_, TextDirectionValue::LR_TB, rightToLeft, x_, y_,
                                    &room_);
        const float left = x_;
        LayoutResult result = RESULT_NEXT;
        std::unique_ptr<ParagraphLayout> paragraph =
            LayoutUtils::MakeParagraphLayout(context_, node,
                                             {.reader = reader_,
                                              .tabs = LayoutUtils::GetTabsInfo(context_, node),
                                              .direction = TextDirectionValue::LR_TB,
                                              .rightToLeft = rightToLeft,
                                              .firstInColumn = false,
                                              .start = position_,
                                              .x = x_,
                                              .y = y_,
                                              .width = width_,
                                              .height = room_},
                                             result);
        x_ = left;
        // No line came out. If room was lacking, position_ stays and the paragraph is tried again
        // on the next page. Otherwise position_ has to move on by at least one character, or Fill
        // would meet the same paragraph forever.
        if (paragraph->GetChildCount() == 0) {
            LayoutUtils::ForgetParagraph(context_, *paragraph);
            if (result == RESULT_NO_ROOM)
                return false;
            // Nothing of it is shown.
            Seek(std::max(LayoutUtils::GetEnd(node), position_ + 1));
            return true;
        }

        LayoutUtils::KeepParagraph(context_, *paragraph);
        // ChangeLayoutToRTL gets the width but not x_, so the start of the block is added
        // afterwards.
        if (rightToLeft) {
            LayoutUtils::ChangeLayoutToRTL(*paragraph, TextDirectionValue::LR_TB, width_, 0);
            paragraph->SetX(paragraph->GetX() + x_);
        }
        lastParagraph_ = paragraph.get();
        // Taken from the layout and not from the node, as perhaps only a part of the paragraph was
        // placed.
        position_ = paragraph->GetPos() + paragraph->GetSize();
        const float top = y_;
        // The paragraph may stand lower than y_, so the room pays for the whole way to its lower
        // edge. With y_ at 1000 and a paragraph of 500 at 1100, y_ becomes 1600 and the room
        // shrinks by 600.
        y_ = paragraph->GetY() + paragraph->GetHeight();
        room_ -= y_ - top;
        area_.AddChild(paragraph.release());
        if (position_ >= context_.storyLength)
            return true;
        if (result == RESULT_END)
            Seek(position_);  // the text goes on behind something that isn't shown
        return result != RESULT_NO_ROOM;
    }

    bool PlaceTable() {
        qro_write::TableNode& node = *reader_.GetTableNode();
        const bool skipHidden = reader_.IsSkipHidden();
        reader_.Clear();
        CloseGroups();
        bool hasRoom = true;
        {
            // The table node is pushed for this block only. It has to be off the resolver again
            // before Seek sets the reader to what follows, as both use the same resolver.
            const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &node);
            const auto& format = context_.GetFormatResolver().GetTableResolver();
            const auto alignment = format.GetAlign(context_.lastParagraphRtl);
            const auto indent = static_cast<float>(format.GetIndent());
            TableLayout& table = LayoutUtils::MakeTableLayout(context_, node, skipHidden, true);
            context_.inCell = false;
            // Only a table aligned to the left gives up its indent: a width of 9000 with an indent
            // of 500 leaves 8500.
            const float available =
                alignment == qro_common::JCValue::LEFT ? width_ - indent : width_;
            const float x =
                x_ + LayoutUtils::GetTableAlignedX(table, alignment, indent, available, true);
            // When just one line is wanted, even a table that would fit is made as a part, which
            // then holds its first row.
            if (table.GetHeight() <= room_ && !context_.stopAfterLine) {
                Add(new TableLayoutRef(table), x);
            } else {
                auto part = std::make_unique<CrossTableLayoutRef>(table, nullptr);
                hasRoom = FillPart(*part) && AddPart(std::move(part), x);
                // No row had room, so position_ stays before the table, and all of it goes to the
                // next page.
                if (!hasRoom && !context_.pendingCrossTable)
                    return false;
            }
        }
        context_.previousParagraph = {};
        context_.previousParagraph.interrupted = true;
        // Moves behind the table even if rows are left over. The pending table stands for those,
        // and ContinueTable takes them up.
        position_ = LayoutUtils::GetEnd(node);
        if (hasRoom)
            Seek(position_);
        return hasRoom;
    }

    bool ContinueTable() {
        CrossTableLayoutRef* const previous = context_.pendingCrossTable;
        if (!previous)
            return true;
        TableLayout& table = previous->GetTableLayout();
        const qro_filter::PushedNode pushed(context_.GetFormatResolver(), &table.GetTableNode());
        auto part = std::make_unique<CrossTableLayoutRef>(table, previous);
        // The pending table is left as it is, so the next page tries again from the same row.
        if (!FillPart(*part))
            return false;
        // Has to be cleared before AddPart, which sets it again when the table goes on once more.
        context_.pendingCrossTable = nullptr;
        position_ = LayoutUtils::GetEnd(table.GetTableNode());
        return AddPart(std::move(part), previous->GetX());
    }

    // Whether any row has room, or none is left.
    bool FillPart(CrossTableLayoutRef& part) {
        // The first row of a new table is taken whatever its height. A table that goes on has to
        // keep to the room even then.
        if (context_.stopAfterLine && !part.IsContinuation())
            part.ReferenceFirstRow(context_, UNBOUNDED);
        else if (room_ > 0)
            part.ReferenceByNote(context_, reader_, room_);
        return part.GetChildCount() > 0 || part.IsComplete();
    }

    // Whether the table has come to its end.
    bool AddPart(std::unique_ptr<CrossTableLayoutRef> part, float x) {
        const bool isComplete = part->IsComplete();
        // The context only points to the part, which the area owns. FillPart lets an incomplete
        // part through only when it has a row, so it is sure to be added below and not deleted
        // with the local pointer.
        if (!isComplete)
            context_.pendingCrossTable = part.get();
        if (part->GetChildCount() > 0)
            Add(part.release(), x);
        return isComplete;
    }

    void Add(qro_ctrl::AbstractLayout* table, float x) {
        table->SetX(x);
        table->SetY(y_);
        y_ += table->GetHeight();
        room_ -= table->GetHeight();
        area_.AddChild(table);
        // With no paragraph standing last, Run is free to close the groups.
        lastParagraph_ = nullptr;
    }

    void CloseGroups() {
        const float top = y_;
        LayoutUtils::CloseParagraphGroups(context_, TextDirectionValue::LR_TB, x_, y_);
        // Closing groups can move y_ down, and the room pays for that too.
        room_ -= y_ - top;
    }

    void Seek(int position) {
        position_ = position;
        reader_.Clear();
        if (position < context_.storyLength)
            reader_.Init(position);
    }

    NoteLayout& area_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    int position_;  // in the note's story
    float x_ = 0;   // of the next block
    float y_ = 0;
    float width_;
    float room_;                                      // below the last block
    const ParagraphLayout* lastParagraph_ = nullptr;  // null when a table stands last
};

NoteLayout::NoteLayout(DIRECTION direction) : CompositeLayout(10), direction_(direction) {}

float NoteLayout::GetExtent() const {
    return TextDirectionValue::IsVertical(direction_) ? GetWidth() : GetHeight();
}

void NoteLayout::LayoutSeparator(LayoutContext& context, bool shortSeparator, float length) {
    // Only the line is shortened, not the area: in a column of 9000 the separator is 3000 long and
    // the area still 9000. In an upright column the same goes for the heights.
    const float visible = shortSeparator ? std::min(length, SHORT_SEPARATOR_LENGTH) : length;
    const bool upright = TextDirectionValue::IsVertical(direction_);
    auto separator = std::make_unique<NoteSeparatorLayout>();
    separator->SetWidth(upright ? SEPARATOR_SIZE : visible);
    separator->SetHeight(upright ? visible : SEPARATOR_SIZE);
    separator->SetRightToLeft(isNormalStyleRightToLeft(context.GetDocument()));
    AddChild(separator.release());
    SetWidth(upright ? SEPARATOR_SIZE : length);
    SetHeight(upright ? length : SEPARATOR_SIZE);
}

LayoutResult NoteLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                int startPosition, float width, float height) {
    const LayoutResult result = Filler(*this, context, reader, startPosition, width, height).Run();
    if (!HasChildLayout())
        return result;
    // The strip is 240 + 3000 = 3240 wide however much stands in it, and the height stays the
    // length that LayoutSeparator set. Otherwise the area is as high as its content.
    if (TextDirectionValue::IsVertical(direction_))
        SetWidth(SEPARATOR_SIZE + STRIP_WIDTH);
    else
        SetHeight(GetContentHeight());
    return result;
}

qro_ctrl::AbstractLayout* NoteLayout::GetNextChild(int index, bool forward) const {
    // Child 0 is the separator and is passed over: forward from -1 or 0 leads to child 1, and
    // backward from 1 to null.
    const int next = forward ? std::max(index, 0) + 1 : index - 1;
    return next > 0 ? GetChild(next) : nullptr;
}

}  // namespace qro_write_ctrl
