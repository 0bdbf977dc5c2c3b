/*
 * Makes, moves and removes drop capitals at the start of the focus range. Edit compares the kind
 * that the paragraph has with the wanted one, and picks one of three ways in DropCapChange: Insert
 * splits the letter off into a framed paragraph, SetKind changes the frame, and Remove joins the
 * letter with the text again. Text and formats change through the scope's edit. Sizes, indices and
 * positions are read before the steps that would shift or replace what they come from.
 */
#include "write/ctrl/editing/formats/ChangeParagraphDropCap.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/ParagraphValue.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/DropCapital.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_write::AnchorValue;
using qro_write::Frame;

namespace {

// The height of the letter in lines of the text, also stored in its frame.
constexpr int LINES = 3;
constexpr float HIGHEST = 31680;  // what files can hold, in twips

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// One change to the drop capital of one paragraph. It keeps references to the scope and the story,
// and so must not outlive them.
class DropCapChange {
public:
    DropCapChange(EditScope& scope, const qro_write::Story& story)
        : scope_(scope),
          session_(scope.GetSession()),
          document_(*session_.GetDocument()),
          story_(story) {}

    // Takes the first letter out of the paragraph. False when that has none to take.
    bool Insert(const ParagraphNode& paragraph, int kind) {
        const std::optional<TextStretch> letter = findFirstLetter(document_, story_, paragraph);
        if (!letter)
            return false;
        // Read before the nodes move; the new caret is worked out from this position.
        const int caret = session_.GetSelection().GetFocusRange()->GetHigh();
        const int start = NodeUtils::GetAbsStart(paragraph);
        const int length = letter->end - letter->start;
        // The run of the letter while it still stands at its old place; its format is the base for
        // the large one.
        const Node* run = GetNode(story_, qro_text::NODE_NONE, letter->start, true);
        // Three lines of 276 twips make 828.
        const float height = std::min(LINES * MeasureLine(start), HIGHEST);
        const int runFormat = MakeRunFormat(run->GetFormatIndex(), letter->start, height);
        const int paragraphFormat = MakeParagraphFormat(kind, height, runFormat);

        // What else stands before the letter stays with the text.
        const Range letterRange(story_.GetId(), letter->start, letter->end, Range::FORWARD,
                                Range::FORWARD, -1, -1);
        qro_ctrl::CompoundEdit* edit = &scope_.GetEdit();
        // Brings the letter to the start of the paragraph, where all positions below expect it.
        // Nothing to do when it is there already.
        if (letter->start > start && !MoveNodes(session_, letterRange, story_.GetId(), start, edit))
            return false;
        // This paragraph end goes right behind the letter and splits the paragraph in two. It has
        // the format of the text at first; the framed one follows below.
        std::unique_ptr<qro_text::CompositeNode> end(
            NodeUtils::CreateParagraphNode(true, runFormat, paragraph.GetFormatIndex()));
        if (!insertContentsTo(session_, story_.GetId(), start + length, std::move(end), edit))
            return false;
        // One more than the letter, to include the new paragraph end.
        ApplyNewRunFormat(session_, story_.GetId(), start, length + 1, runFormat, edit);
        ApplyNewFormat(session_, *GetParagraphNode(story_, start), paragraphFormat, edit);
        // Typing goes on in the text.
        PutCaret(std::max(caret, start + length) + 1);
        return true;
    }

    // Joins the letter with the text that follows it, in the format of that.
    void Remove(const ParagraphNode& letters, const ParagraphNode& text) {
        // Only the paragraph end is left, without a letter to give back.
        if (getSize(letters) < 2)
            return;
        const int start = NodeUtils::GetAbsStart(letters);
        // Without the paragraph end, which is the last position of the paragraph.
        const int length = getSize(letters) - 1;
        // Both formats of the text are read before the paragraph end goes, since joining changes
        // the nodes that they are read from.
        const int paragraphFormat = text.GetFormatIndex();
        const Node* run = FindFirstText(text);
        // Without a usable text run, the last child of the paragraph lends its format.
        const int runFormat =
            (run ? run : text.GetChildNode(text.GetChildCount() - 1))->GetFormatIndex();
        qro_ctrl::CompoundEdit* edit = &scope_.GetEdit();
        // Removing the paragraph end is what joins the two. With the letter at 100, position 101
        // goes, the letter gets the format of the text, and the caret stands at 101.
        if (!RemoveNodes(session_, story_.GetId(), start + length, 1, edit))
            return;
        ApplyNewRunFormat(session_, story_.GetId(), start, length, runFormat, edit);
        ApplyNewFormat(session_, *GetParagraphNode(story_, start), paragraphFormat, edit);
        PutCaret(start + 1);
    }

    // Works on copies of the paragraph format and the frame and registers them anew. Only the
    // place changes; the number of lines and the size of the letter stay.
    void SetKind(ParagraphNode& letters, int kind) {
        auto& formats = document_.GetFormatManager().GetParagraphFormats();
        ParagraphFormat format = *formats.Get(letters.GetFormatIndex());
        Frame frame = *document_.GetFormatManager().GetFrames().Get(format.GetFrameIndex());
        SetPlace(frame, kind);
        format.SetFrameIndex(document_.GetFormatManager().GetFrames().Register(frame));
        ApplyNewFormat(session_, letters, formats.Register(format), &scope_.GetEdit());
    }

private:
    // Null for a paragraph without text, or with a field before it.
    static const Node* FindFirstText(const ParagraphNode& paragraph) {
        for (int index = 0; index < paragraph.GetChildCount(); ++index) {
            const Node* child = paragraph.GetChildNode(index);
            if (child->GetNodeType() == qro_text::NODE_TEXT)
                return child;
            if (child->GetNodeType() == qro_text::NODE_BEGIN_FIELD)
                return nullptr;
        }
        return nullptr;
    }

    // The height of the first line of a paragraph.
    float MeasureLine(int position) const {
        M2VParam query(session_, story_.GetId(), position, true);
        query.context.stopAtParagraph = true;
        // A selection without a page has a negative index, and is looked up from the first page.
        session_.GetDocumentView()->GetPageFlowLayout()->ModelToView(
            query, std::max(session_.GetSelection().GetAdjacentPageIndex(), 0), true);
        const ParagraphLayout* paragraph = query.context.hitParagraph;
        // Stands in, in twips, when the layout finds no paragraph or one without lines.
        constexpr float UNKNOWN = 276;
        if (!paragraph || paragraph->GetChildCount() == 0)
            return UNKNOWN;
        return paragraph->GetLine(0)->GetHeight();
    }

    // The letter stands in a paragraph without the style of the text, and looks like that all the
    // same.
    void KeepLook(int position, RunFormat& format) const {
        // Resolves how the letter looks with its styles and writes that into the run format
        // itself. This has to happen while the letter is still in the paragraph of the text. The
        // size is left out, as MakeRunFormat sets it.
        ParagraphFormatReader reader(document_, story_.GetId(), false);
        if (!reader.Init(position))
            return;
        const auto& shown = reader.GetRunResolver();
        format.SetRunFontsIndex(shown.GetFontIndex(document_.GetFormatManager().GetRunFonts()));
        format.SetBold(shown.IsBold());
        format.SetBoldCs(shown.IsBoldCs());
        format.SetItalic(shown.IsItalic());
        format.SetItalicCs(shown.IsItalicCs());
        format.SetColor(shown.GetColor());
    }

    int MakeRunFormat(int textFormat, int position, float height) const {
        // The letter fills four fifths of its lines: 828 twips give 33.12 points, rounded to 33.
        constexpr float LETTER_PART = 0.8f;
        constexpr float TWIPS_PER_POINT = 20;
        auto& formats = document_.GetFormatManager().GetRunFormats();
        RunFormat format = textFormat >= 0 ? *formats.Get(textFormat) : RunFormat();
        KeepLook(position, format);
        // Files hold half points.
        format.SetSize(std::round(height * LETTER_PART / TWIPS_PER_POINT * 2) / 2);
        // The size for complex scripts is the same, so that a letter of either kind fills the
        // lines.
        format.SetSizeCs(format.GetSize());
        return formats.Register(format);
    }

    // Starts from an empty format, so nothing of the text's paragraph format comes along but what
    // is set here.
    int MakeParagraphFormat(int kind, float height, int runFormat) const {
        Frame frame;
        frame.SetLines(LINES);
        frame.SetVerticalAnchor(AnchorValue::PARAGRAPH);
        SetPlace(frame, kind);
        ParagraphFormat format;
        format.SetFrameIndex(document_.GetFormatManager().GetFrames().Register(frame));
        format.SetRunIndex(runFormat);
        // Keeps the letter on the page of the text that follows.
        format.SetKeepNext(true);
        // An exact line height makes the paragraph as high as the measured lines, whatever the
        // font would need.
        format.SetSpacingRule(ParagraphFormat::RULE_EXACT);
        format.SetSpacingLine(qro_base::SaturateCast<uint16_t>(height));
        format.SetTextAlign(qro_text::ParagraphValue::ALIGN_BASELINE);
        return document_.GetFormatManager().GetParagraphFormats().Register(format);
    }

    // Kind and horizontal anchor go together: in the margin the letter is placed from the page,
    // otherwise from the column. Insert and SetKind share this, so that both give the same frame.
    static void SetPlace(Frame& frame, int kind) {
        frame.SetDropCap(static_cast<uint8_t>(kind));
        frame.SetHorizontalAnchor(kind == Frame::DROP_CAP_MARGIN ? AnchorValue::PAGE
                                                                 : AnchorValue::COLUMN);
    }

    // The listeners hear of the caret later, through the scope, and not in the middle of the
    // change.
    void PutCaret(int position) {
        session_.GetSelection().SetCaret(story_.GetId(), position);
        scope_.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    }

    EditScope& scope_;
    WriteDocumentSession& session_;
    qro_write::Document& document_;
    const qro_write::Story& story_;
};

}  // namespace

bool ChangeParagraphDropCap::Edit(EditScope& scope, int kind) {
    const WriteDocumentSession& session = scope.GetSession();
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = scope.GetSession().GetDocument()->GetStory(focus.storyId);
    ParagraphNode* paragraph = story ? GetParagraphNode(*story, focus.GetLow()) : nullptr;
    // Without a paragraph at the focus, or with a kind outside the known ones, nothing is touched.
    if (!paragraph || kind < Frame::DROP_CAP_NONE || kind > Frame::DROP_CAP_MARGIN)
        return false;

    const qro_write::FormatManager& formats = scope.GetSession().GetDocument()->GetFormatManager();
    DropCapChange change(scope, *story);
    ParagraphNode* letters = findDropCapital(formats, *paragraph);
    const int oldKind = letters ? getDropCap(formats, *letters) : Frame::DROP_CAP_NONE;
    // Nothing to change counts as success. It also means that Insert below is never asked for
    // DROP_CAP_NONE.
    if (oldKind == kind)
        return true;
    if (!letters)
        return change.Insert(*paragraph, kind);
    if (kind != Frame::DROP_CAP_NONE)
        change.SetKind(*letters, kind);
    else if (const ParagraphNode* text = getNeighbour(*letters, 1))
        change.Remove(*letters, *text);
    return true;
}

}  // namespace qro_write_ctrl
