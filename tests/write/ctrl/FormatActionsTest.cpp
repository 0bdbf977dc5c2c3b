/*
 * Runs editing actions by their ids on small documents built in memory, then checks the text, the
 * runs, the undo count and the format status that the session reports. A test first fills the
 * document through its builder, then opens it, selects text by character offset and runs an
 * action. Offsets count UTF-16 units, and a paragraph mark takes one, so a paragraph starts one
 * behind the mark of the last. Steps of a test build on each other: a change stays in place after
 * the run unless the test undoes it, and reading the status through the fixture moves the
 * selection.
 */
#include "write/ctrl/editing/formats/FormatActions.h"

#include <functional>
#include <limits>

#include <gtest/gtest.h>

#include <cmath>

#include "base/characters/Utf8.h"
#include "common/JCValue.h"
#include "common/RunLanguage.h"
#include "support/EditedDocument.h"
#include "text/formats/Underline.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/NodeFormatEdit.h"
#include "write/ctrl/editing/formats/ChangeMargin.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/queries/EditingAbilities.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::Style;
using test_support::StyleFormats;

namespace {

class FormatActionsTest : public testing::Test {
protected:
    // The value is kept out of template deduction, so the setter alone decides its type. This lets
    // a caller pass 1 or true to a setter whatever parameter it declares, as long as the value
    // converts.
    template <typename Format, typename Value>
    static Format Make(void (Format::*set)(Value), std::type_identity_t<Value> value) {
        Format format;
        (format.*set)(value);
        return format;
    }

    // Selects the range first and then refreshes the context, so the status belongs to this range
    // and not to the last one. The selection stays there, and several tests run their next action
    // on it without selecting again. The result is a reference into the session, so a test that
    // edits the status or compares it with a later one keeps a copy.
    const WriteFormatStatus& GetStatus(int start, int end) {
        document.Select(start, end);
        FormatContext& context = document.session.GetFormatContext();
        context.Refresh(*document.session.GetDocument(), document.session.GetSelection());
        return context.GetStatus();
    }
    int GetUndoCount() { return document.session.GetUndoManager().GetUndoCount(); }
    // The runs of the first paragraph, each in brackets.
    std::string GetRuns() {
        // Works for the first paragraph only, because there the run's start inside the paragraph
        // is also its offset in the text. The text is UTF-8 and cut by bytes, so the offsets fit
        // only as long as the paragraph is ASCII.
        const auto* paragraph =
            GetParagraphNode(*document.session.GetDocument()->GetMainStory(), 0);
        const std::string text = document.GetText();
        std::string runs;
        // The last child is the paragraph mark, which is left out of the result.
        for (int index = 0; index < paragraph->GetChildCount() - 1; ++index) {
            const auto* run = paragraph->GetChildNode(index);
            runs += "[" + text.substr(static_cast<size_t>(run->GetStart()), run->GetSize()) + "]";
        }
        return runs;
    }

    test_support::EditedDocument document;
};

TEST_F(FormatActionsTest, ChangeEachPropertyOfTheSelectedCharacters) {
    document.builder.AddParagraph(u"one two three");
    document.Open();
    struct Case {
        const char* name;
        std::function<bool()> run;
        std::function<int(const RunFormatStatus&)> value;
        int expected;
    };
    // Binds an id and its values into a call for the table below. They are captured by value
    // because the call runs later, when the arguments of this lambda are gone.
    const auto change = [this](unsigned int id, auto... values) {
        return [this, id, values...] { return document.RunReversibly(id, values...); };
    };
    // The cases share one document and the order counts, since formats pile up on the same word.
    // "size" sets 11.6, "larger" goes from there to 12, and "smaller" stops at its limit of 11.5
    // instead of a whole step lower. A case that touches the size must not be moved between these.
    // The colour goes in as 0x123456 and is read back with its first and last byte swapped, as
    // 0x563412. Highlight 15 takes the colour away, which the status shows as -1.
    const Case cases[] = {
        {"bold", change(ActionId::CHANGE_BOLD, true), [](auto& run) { return run.bold; }, 1},
        {"strike", change(ActionId::CHANGE_DOUBLE_STRIKE, true),
         [](auto& run) { return run.doubleStrike; }, 1},
        {"raised", change(ActionId::CHANGE_VERT_ALIGN, 1), [](auto& run) { return run.vertAlign; },
         1},
        {"highlight", change(ActionId::CHANGE_HIGHLIGHT_COLOR, 14),
         [](auto& run) { return run.highlightIndex; }, 14},
        {"no highlight", change(ActionId::CHANGE_HIGHLIGHT_COLOR, 15),
         [](auto& run) { return run.highlightIndex; }, -1},
        {"colour", change(ActionId::CHANGE_FONT_COLOR, false, 0x123456),
         [](auto& run) { return static_cast<int>(run.color.GetRGB(nullptr, nullptr).Pack()); },
         0x563412},
        {"underline", change(ActionId::CHANGE_UNDERLINE, 3, true, 0),
         [](auto& run) { return run.underline ? run.underline->GetType() : -1; },
         qro_text::Underline::DOUBLE},
        {"size", change(ActionId::CHANGE_FONT_SIZE, 11.6f),
         [](auto& run) { return static_cast<int>(run.fontSize * 10); }, 116},
        {"larger", change(ActionId::INCREASE_FONT_SIZE, 1638.0f),
         [](auto& run) { return static_cast<int>(run.fontSize); }, 12},
        {"smaller, to the limit", change(ActionId::DECREASE_FONT_SIZE, 11.5f),
         [](auto& run) { return static_cast<int>(run.fontSize * 10); }, 115},
        {"wider", change(ActionId::INCREASE_FONT_SPACING, 15),
         [](auto& run) { return run.spacing; }, 15},
        {"lower", change(ActionId::DECREASE_FONT_POSITION, -1584),
         [](auto& run) { return run.position; }, -20},
        {"narrower", change(ActionId::DECREASE_FONT_WIDTH, 0), [](auto& run) { return run.width; },
         99},
        {"font", change(ActionId::CHANGE_FONT_NAME, std::string("A Font Nobody Has")),
         [](auto& run) { return run.fontIndex >= 0 ? 1 : 0; }, 1},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        document.Select(4, 7);
        EXPECT_TRUE(test.run());
        // The status is read straight from the context, without the fixture's refresh, so this
        // also checks that it is up to date once the action has run.
        EXPECT_EQ(test.value(document.session.GetFormatContext().GetStatus().run), test.expected);
        // The word is split off by the first case and must stay one run: a later change to the
        // same range may neither split it further nor spill into its neighbours.
        EXPECT_EQ(GetRuns(), "[one ][two][ three]");
    }
}

// Formats have some values twice, and Hebrew and Thai text shows the others.
TEST_F(FormatActionsTest, ChangeTextOfEveryScript) {
    const struct {
        std::u16string text;
        RunFormat format;
    } cases[] = {
        {u"Latin", {}},
        {u"עברית", Make(&RunFormat::SetRtl, true)},
        {u"ภาษาไทย", Make(&RunFormat::SetCs, true)},
    };
    for (const auto& [text, format] : cases)
        document.builder.AddParagraph(text, -1, document.builder.Add(format));
    document.Open();
    int start = 0;
    for (const auto& [text, format] : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(text));
        const int end = start + static_cast<int>(text.size());
        // The height of the caret as the layout places it at the start of this paragraph. It shows
        // whether a change reached the drawn text and not just the stored format.
        const auto getHeight = [&] {
            M2VParam query(document.session, -1, start, true);
            document.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
            return query.caretRect.height;
        };
        const float height = getHeight();
        document.Select(start, end);
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_BOLD, true));
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_ITALIC, true));
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_FONT_SIZE, 40.0f));
        EXPECT_TRUE(document.RunReversibly(ActionId::INCREASE_FONT_SIZE, 1638.0f));
        // The size grows to 40 and then by one step to 41. The bound of 2.5 times lies far below
        // that growth from the default 10, so differences between the fonts of the scripts don't
        // matter.
        EXPECT_GT(getHeight(), 2.5f * height);
        const RunFormatStatus status = GetStatus(start, end).run;
        EXPECT_EQ(status.bold, 1);
        EXPECT_EQ(status.italic, 1);
        EXPECT_EQ(status.fontSize, 41);
        // Text in another script may come into it.
        const auto& story = *document.session.GetDocument()->GetMainStory();
        // The status has a single value for bold, italic and size, so the stored format is looked
        // up to see that both of its twins were written.
        const RunFormat& changed =
            *document.session.GetDocument()->GetFormatManager().GetRunFormats().Get(
                GetNode(story, qro_text::NODE_NONE, start, true)->GetFormatIndex());
        EXPECT_TRUE(changed.GetBold() && changed.GetBoldCs());
        EXPECT_TRUE(changed.GetItalic() && changed.GetItalicCs());
        EXPECT_EQ(changed.GetSize(), 41);
        EXPECT_EQ(changed.GetSizeCs(), 41);
        // Steps over the paragraph mark: the Latin text fills 0 to 5, so the Hebrew starts at 6
        // and, with five letters, the Thai at 12.
        start = end + 1;
    }
}

TEST_F(FormatActionsTest, WriteOnlyWhatLooksDifferent) {
    const int style = document.builder.AddStyle(Style::CHARACTER, u"Strong", -1,
                                                {.run = Make(&RunFormat::SetBold, 1)});
    const int strong = document.builder.Add(Make(&RunFormat::SetStyleIndex, style));
    const int small = document.builder.Add(Make(&RunFormat::SetSmallCaps, 1));
    auto& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"plain ");
    document.builder.AddText(u"strong ", strong);
    document.builder.AddText(u"small", small);
    document.builder.EndParagraph();
    document.Open();

    // The text stands at 0 to 6 plain, 6 to 13 strong and 13 to 18 small. The selection starts
    // inside the plain run, which must be split at 2, and ends with the strong one.
    document.Select(2, 13);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_BOLD, true));
    EXPECT_EQ(GetRuns(), "[pl][ain ][strong ][small]");
    // This run is bold through its character style already, so it keeps its format index. It is
    // child 2 because the split put one more run before it.
    EXPECT_EQ(paragraph.GetChildNode(2)->GetFormatIndex(), strong);
    const int count = GetUndoCount();
    // Now the whole selection is bold, so the action still succeeds but must leave no undo step
    // behind.
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_EQ(GetUndoCount(), count);

    // Here the bold comes from the style, so taking it off needs a value in the run itself that
    // overrules the style. Merely dropping the run's own bold would change nothing.
    document.Select(6, 13);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_BOLD, false));
    EXPECT_EQ(GetStatus(6, 13).run.bold, 0);

    document.Select(13, 18);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_ALL_CAPS, true));
    EXPECT_EQ(GetStatus(13, 18).run.allCaps, 1);
    // The two kinds of capitals exclude each other, so turning one on has to turn the other off.
    EXPECT_EQ(GetStatus(13, 18).run.smallCaps, 0);
}

// A long text must not fill the memory with what changes alike.
TEST_F(FormatActionsTest, NeighboursThatChangeAlikeShareTheirUnit) {
    const int bold = document.builder.Add(Make(&RunFormat::SetBold, true));
    for (int index = 0; index < 30; ++index)
        document.builder.AddParagraph(u"text");
    document.builder.BeginParagraph();
    document.builder.AddText(u"some ");
    document.builder.AddText(u"bold", bold);
    document.builder.AddText(u" text");
    document.builder.EndParagraph();
    document.Open();
    // Thirty paragraphs of four letters and a mark fill 0 to 150. The last paragraph starts there,
    // with its bold word at 155 to 159, so the selection ends one character into the text behind
    // it and leaves out the last mark.
    document.Select(0, 160);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_FONT_SIZE, 20.0f));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_ALIGN, 2));
    int stretches = 0;
    // Visits the edits of the last two undo steps, the size and the alignment. The callback
    // captures nothing and gets the sum through the untyped pointer. The id is checked before the
    // cast to the format edit, since a step may hold edits of other types.
    document.session.GetUndoManager().PreUndo(
        [](void* unit, void* sum) {
            auto* edit = static_cast<qro_ctrl::UndoableEdit*>(unit);
            if (edit->GetId() == EditId::NODE_FORMAT)
                *static_cast<int*>(sum) += static_cast<NodeFormatEdit*>(edit)->GetStretchCount();
        },
        2, &stretches);
    // Text, bold text and text again; their paragraphs, whose marks look alike; and their
    // alignment.
    EXPECT_LE(stretches, 6);
}

TEST_F(FormatActionsTest, KeepAFormatForTypingOrChangeTheWordAtTheCaret) {
    document.builder.AddParagraph(u"one two");
    document.builder.AddParagraph(u"");
    document.Open();
    // The caret stands inside "two", so the whole word changes although nothing is selected.
    document.Select(5, 5);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_ITALIC, true));
    EXPECT_EQ(GetRuns(), "[one ][two]");

    const int count = GetUndoCount();
    // At the end of "one" the caret is not inside a word. The format is then kept for the next
    // typed text, and neither the document nor the undo count changes.
    document.Select(3, 3);
    document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                document.session.GetSelection());
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_EQ(GetUndoCount(), count);
    // Read directly from the context, because the fixture's way would select again and refresh,
    // while the kept format is what has to show here.
    EXPECT_EQ(document.session.GetFormatContext().GetStatus().run.bold, 1);
    EXPECT_TRUE(
        document.Run(ActionId::REPLACE_TEXT, 3, 3, std::u16string(u"s"), 1, 0, false, true));
    // The typed letter gets a run of its own with the kept bold, and the text on both sides stays
    // as it was.
    EXPECT_EQ(GetRuns(), "[one][s][ ][two]");
    EXPECT_EQ(GetStatus(3, 4).run.bold, 1);

    // Of an empty paragraph the mark, which list numbers look like, but not behind text.
    document.Select(8, 8);
    const std::string before = document.Describe();
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_EQ(document.Describe(), before);
    document.Select(9, 9);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_BOLD, true));
    const auto* paragraph = GetParagraphNode(*document.session.GetDocument()->GetMainStory(), 9);
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    // The paragraph format carries the index of the mark's run format too, and the two must stay
    // equal when the mark changes.
    EXPECT_EQ(formats.GetParagraphFormats().Get(paragraph->GetFormatIndex())->GetRunIndex(),
              paragraph->GetChildNode(paragraph->GetChildCount() - 1)->GetFormatIndex());
}

TEST_F(FormatActionsTest, TellWhatTheSelectionHasInCommon) {
    RunFormat large = Make(&RunFormat::SetSize, 12.0f);
    large.SetColor(qro_common::ColorValue::Rgb(255, 0, 0));
    ParagraphFormat hanging = Make(&ParagraphFormat::SetLeft, 720);
    hanging.SetHanging(360);
    const int format = document.builder.Add(hanging);
    document.builder.AddParagraph(u"large", format, document.builder.Add(large));
    document.builder.AddParagraph(u"usual", format);
    document.builder.AddParagraph(u"", -1, document.builder.Add(Make(&RunFormat::SetItalic, 1)));
    document.builder.BeginParagraph();
    document.builder.AddText(u"large", document.builder.Add(large));
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"usual");
    document.Open();

    // The paragraphs start at 0, 6, 12, 13 and 19. This selection runs from the large red text
    // into the usual one. The size then reads 10 although the selection begins in text of 12, so
    // only the flag tells that the value doesn't hold for the whole range.
    const WriteFormatStatus both = GetStatus(2, 8);
    EXPECT_FALSE(both.run.fontSizeDecidable);
    EXPECT_EQ(both.run.fontSize, 10);
    EXPECT_FALSE(both.run.colorDecidable);
    // No text or mark from 8 to 13 has a colour of its own, and that counts as undecidable as
    // well. Only the red text alone has a colour to report.
    EXPECT_FALSE(GetStatus(8, 13).run.colorDecidable);
    EXPECT_TRUE(GetStatus(1, 4).run.colorDecidable);
    EXPECT_EQ(both.run.bold, 0);
    // The status gives the left edge of the first line where a paragraph hangs: 720 less the
    // hanging 360 makes 360, and the first line is -360.
    EXPECT_EQ(both.paragraph.left, 360);
    EXPECT_EQ(both.paragraph.firstLine, -360);
    // The range now reaches the empty paragraph, which has no indents, so the left indent differs
    // within it.
    EXPECT_EQ(GetStatus(2, 13).paragraph.left, FormatStatusValue::MIXED_INDENT);
    // An empty paragraph has only its mark to take a format from.
    EXPECT_EQ(GetStatus(12, 12).run.italic, 1);
    // Before the caret, but at the start of a paragraph behind it.
    EXPECT_EQ(GetStatus(5, 5).run.fontSize, 12);
    EXPECT_EQ(GetStatus(6, 6).run.fontSize, 10);

    // A mark that looks like the text behind it doesn't stand for that.
    const int end = static_cast<int>(document.GetText().size()) - 1;
    EXPECT_FALSE(GetStatus(end - 8, end).run.fontSizeDecidable);

    // What the host leaves open, or gives back as it was, changes nothing.
    const RunFormatStatus open;
    const WriteFormatStatus status = GetStatus(0, 11);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_RUN_FORMAT, &open));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PARAGRAPH_FORMAT, &status.paragraph));
    EXPECT_EQ(GetUndoCount(), 0);
}

// A dialog gives back all that it showed, with the one change.
TEST_F(FormatActionsTest, KeepWhatADialogGivesBack) {
    const int style = document.builder.AddStyle(Style::CHARACTER, u"Strong", -1,
                                                {.run = Make(&RunFormat::SetItalic, 1)});
    RunFormat format = Make(&RunFormat::SetSize, 12.0f);
    format.SetStyleIndex(style);
    format.SetSpacing(-3);
    document.builder.AddParagraph(u"word", -1, document.builder.Add(format));
    document.Open();

    // The fixture has selected the word, and the action below works on that selection. The format
    // mixes a size, a negative spacing and a style, which must come through unchanged when the
    // whole status is written back.
    RunFormatStatus status = GetStatus(0, 4).run;
    status.bold = 1;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_RUN_FORMAT, &status));
    const RunFormatStatus changed = GetStatus(0, 4).run;
    EXPECT_EQ(changed.bold, 1);
    EXPECT_EQ(changed.fontSize, 12);
    EXPECT_EQ(changed.spacing, -3);
    EXPECT_EQ(changed.styleIndex, style);
}

TEST_F(FormatActionsTest, ChangeParagraphs) {
    document.builder.AddParagraph(u"one");
    document.builder.AddParagraph(u"two");
    document.builder.AddParagraph(u"three");
    document.Open();
    // The selection touches only parts of the first two paragraphs, yet paragraph formats apply to
    // both as a whole. The third, from 8 on, must stay as it is.
    document.Select(1, 5);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_SPACING_BEFORE, 0, 0, 1));
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_SPACING_LINE, 360, 2));
    // These values count characters. At the default size of 10 points one is 200 twips, so 2 gives
    // a left indent of 400 and -1 a first line of -200.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_MARGIN, 2, 0, -1));
    const ParagraphFormatStatus changed = GetStatus(0, 8).paragraph;
    EXPECT_EQ(changed.align, 1);
    EXPECT_EQ(changed.spacingLine, 360);
    EXPECT_EQ(changed.spacingRule, 2);
    EXPECT_EQ(changed.left, 400);
    EXPECT_EQ(changed.firstLine, -200);
    EXPECT_EQ(GetStatus(9, 9).paragraph.align, 0);

    document.Select(1, 5);
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_MARGIN, 317, 0, 0));
    constexpr int SAME = ChangeMargin::UNCHANGED;
    // With nothing to change in any of the three values, the action reports that it did nothing.
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_MARGIN, SAME, SAME, SAME));
}

// They count from the edges of the page.
TEST_F(FormatActionsTest, TakeAwayTheIndentsOfOldDocuments) {
    constexpr int SAME = ChangeMargin::UNCHANGED;
    ParagraphFormat format;
    format.SetPhysicalLeft(2100);
    format.SetPhysicalRight(900);
    // Makes six paragraphs of one letter, so they start at 0, 2, 4 for left-to-right and 6, 8, 10
    // for right-to-left.
    for (const bool rightToLeft : {false, true}) {
        format.SetBidi(rightToLeft);
        for (int count = 0; count < 3; ++count)
            document.builder.AddParagraph(u"x", document.builder.Add(format));
    }
    document.Open();
    for (const int start : {0, 6}) {
        ParagraphFormatStatus status = GetStatus(start, start).paragraph;
        // The status counts from the side where the text starts. In a right-to-left paragraph that
        // is the physical right, so its left indent reads 900 and not 2100.
        EXPECT_EQ(status.left, start ? 900 : 2100);
        status.left = 0;
        status.right = 0;
        // The first paragraph of the direction loses its indents through the whole status, the
        // next through the margin action. Both ways must end at zero, even though the stored
        // values are physical ones.
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_FORMAT, &status));
        document.Select(start + 2, start + 2);
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_MARGIN, 0, 0, SAME));
        for (const int changed : {start, start + 2}) {
            status = GetStatus(changed, changed).paragraph;
            EXPECT_EQ(status.left, 0) << changed;
            EXPECT_EQ(status.right, 0) << changed;
        }
        // The indents are zero by now, so the same call has nothing left to do and must say so.
        EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_MARGIN, 0, 0, SAME));
        document.Select(start + 4, start + 4);
        // Changes only the first line. The physical indent must survive that, and is then undone
        // so that the outdenting starts from the indents as built.
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_MARGIN, SAME, SAME, -1));
        EXPECT_EQ(GetStatus(start + 4, start + 4).paragraph.left, start ? 900 : 2100);
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        // Outdents until the action refuses. The bound of 20 keeps the test from running forever
        // if it never does.
        for (int count = 0; count < 20 && document.Run(ActionId::OUTDENT); ++count) {
        }
        EXPECT_EQ(GetStatus(start + 4, start + 4).paragraph.left, 0);
    }
}

// Their alignment and indents would change sides with the text.
TEST_F(FormatActionsTest, TurnTheTextOfOldDocuments) {
    ParagraphFormat format;
    format.SetPhysicalLeft(2100);
    format.SetPhysicalRight(900);
    format.SetPhysicalAlign(qro_common::JCValue::LEFT);
    for (const bool rightToLeft : {false, true}) {
        format.SetBidi(rightToLeft);
        for (int count = 0; count < 2; ++count)
            document.builder.AddParagraph(u"x", document.builder.Add(format));
    }
    document.Open();
    // The paragraphs at 0 and 2 run left to right, those at 4 and 6 right to left.
    for (const int start : {0, 2, 4, 6}) {
        ParagraphFormatStatus wanted = GetStatus(start, start).paragraph;
        wanted.bidi = !wanted.bidi;
        // One paragraph of each direction, at 0 and 4, also loses its left indent in the same
        // change. The other two only turn, so their values have to be carried over to the other
        // side.
        if (start % 4 == 0)
            wanted.left = 0;
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_FORMAT, &wanted));
        const ParagraphFormatStatus status = GetStatus(start, start).paragraph;
        // The logical values must come out as asked, although the physical sides they stand for
        // have been swapped by the turn.
        EXPECT_EQ(status.bidi, wanted.bidi);
        EXPECT_EQ(status.align, wanted.align) << start;
        EXPECT_EQ(status.left, wanted.left) << start;
        EXPECT_EQ(status.right, wanted.right) << start;
    }
}

TEST_F(FormatActionsTest, GiveAStyle) {
    Style heading(Style::PARAGRAPH);
    heading.SetName(u"heading 1");
    heading.SetBuiltIn(true);
    heading.SetStyleId(u"Heading1");
    // The link names the character style by its id, not by its name. Both styles use the same run
    // format, so letters look alike whichever of them they get.
    heading.SetLink(u"Heading1Char");
    heading.SetRunFormatIndex(document.builder.Add(Make(&RunFormat::SetSize, 20.0f)));
    heading.SetParagraphFormatIndex(
        document.builder.Add(Make(&ParagraphFormat::SetOutlineLevel, uint8_t{0})));
    Style letters(Style::CHARACTER);
    letters.SetName(u"Heading 1 Char");
    letters.SetBuiltIn(true);
    letters.SetStyleId(u"Heading1Char");
    letters.SetRunFormatIndex(heading.GetRunFormatIndex());
    auto& styles = document.session.GetDocument()->GetStyleManager();
    const int paragraphStyle = styles.AddStyle(heading);
    const int characterStyle = styles.AddStyle(letters);

    RunFormat marked = Make(&RunFormat::SetBold, 1);
    marked.SetHightlightColor(7);
    document.builder.BeginParagraph();
    document.builder.AddText(u"one ");
    document.builder.AddText(u"two", document.builder.Add(marked));
    document.builder.AddText(u" three");
    document.builder.EndParagraph();
    document.Open();

    // Letters of the paragraph get the linked style.
    const std::u16string name = u"heading 1 and more";
    document.Select(8, 13);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_STYLE, name, 9));
    EXPECT_EQ(GetStatus(8, 13).run.styleIndex, characterStyle);
    EXPECT_NE(GetStatus(8, 13).paragraph.styleIndex, paragraphStyle);

    // All of it loses its own formats but the highlight colour.
    document.Select(2, 2);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_STYLE, name, 9));
    EXPECT_EQ(GetStatus(2, 2).paragraph.styleIndex, paragraphStyle);
    EXPECT_EQ(GetStatus(4, 7).run.bold, 0);
    // The status counts highlight colours differently from the format: the 7 set above reads as 0,
    // while -1 would mean none.
    EXPECT_EQ(GetStatus(4, 7).run.highlightIndex, 0);
    EXPECT_EQ(GetStatus(4, 7).run.fontSize, 20);
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_STYLE, name, 12));
}

// Whatever a text looks like, its letters stay raised, its links links and its direction the same.
TEST_F(FormatActionsTest, LeaveTextWhatItMeans) {
    const StyleFormats look{.run = Make(&RunFormat::SetSize, 20.0f)};
    const int text = document.builder.AddStyle(Style::PARAGRAPH, u"text");
    document.builder.SetDefaultStyle(text);
    document.builder.AddStyle(Style::PARAGRAPH, u"title", text, look);
    const int link = document.builder.AddStyle(Style::CHARACTER, u"link", -1, look);
    const int linked = document.builder.AddStyle(Style::CHARACTER, u"old title", -1, look);
    auto& styles = document.session.GetDocument()->GetStyleManager();
    Style ofTitle = *styles.GetStyle(linked);
    ofTitle.SetLink(u"title");
    styles.SetStyle(linked, ofTitle);

    const auto& formats = document.session.GetDocument()->GetFormatManager();
    RunFormat hebrew = Make(&RunFormat::SetRtl, true);
    hebrew.SetRunLanguageIndex(formats.GetRunLanguages().Register(qro_common::RunLanguage()));
    // What must be left of each run once a style has been given, and so what the formats are
    // compared with. The last entry belongs to the footnote's mark. The empty one is the run with
    // the linked style, which goes away because it is only a look.
    const RunFormat meant[] = {
        Make(&RunFormat::SetStyleIndex, link),
        Make(&RunFormat::SetVertAlign, uint8_t{RunFormat::SUPERSCRIPT}),
        Make(&RunFormat::SetPosition, int16_t{-60}),
        hebrew,
        RunFormat(),
        Make(&RunFormat::SetVertAlign, uint8_t{RunFormat::SUPERSCRIPT}),
    };
    constexpr int LINKED = 4;
    constexpr int NOTE = 5;
    // Takes the format by value, so the entries above stay without the bold that is added here.
    // The bold gives the style something to remove.
    const auto addLook = [&](RunFormat format, int index) {
        format.SetBold(true);
        if (index == LINKED)
            format.SetStyleIndex(linked);
        return document.builder.Add(format);
    };
    document.builder.BeginParagraph();
    for (int index = 0; index < NOTE; ++index)
        document.builder.AddText(u"x", addLook(meant[index], index));
    document.builder.AddFootnote(u"note", addLook(meant[NOTE], NOTE));
    document.builder.AddText(u"rest");
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"italic", -1,
                                  document.builder.Add(Make(&RunFormat::SetItalic, 1)));
    document.Open();
    const auto getFormat = [&](int offset) {
        const auto* run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                  qro_text::NODE_NONE, offset, true);
        return *formats.GetRunFormats().Get(run->GetFormatIndex());
    };
    // The characters at 0 to 4 are the letters, 5 is the footnote's mark, and "rest" follows from
    // 6. The title is given at a caret, the other style to a selection that covers the six checked
    // characters. Undoing in between starts both from the same formats.
    for (const std::u16string style : {u"title", u"text"}) {
        document.Select(0, style == u"text" ? 7 : 0);
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_STYLE, style,
                                           static_cast<int>(style.size())));
        for (int index = 0; index <= NOTE; ++index)
            EXPECT_EQ(getFormat(index), meant[index]) << index;
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }

    // The second paragraph starts at 11, so this copies from inside "italic".
    document.Select(12, 14);
    EXPECT_TRUE(document.Run(ActionId::COPY_FORMAT));
    document.Select(0, 7);
    const RunFormat mark = getFormat(NOTE);
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_FORMAT));
    // The mark must come through the paste wholly unchanged. The Hebrew letter takes the italic
    // but keeps its direction, and that direction must not spread to the letter before it.
    EXPECT_EQ(getFormat(NOTE), mark);
    EXPECT_TRUE(getFormat(3).GetRtl());
    EXPECT_TRUE(getFormat(3).GetItalic());
    EXPECT_FALSE(getFormat(2).GetRtl());
}

TEST_F(FormatActionsTest, GiveAStyleToTextOfEitherDirection) {
    document.builder.AddStyle(Style::PARAGRAPH, u"title", -1,
                              {.paragraph = Make(&ParagraphFormat::SetOutlineLevel, uint8_t{0})});
    document.builder.AddStyle(Style::PARAGRAPH, u"english", -1,
                              {.paragraph = Make(&ParagraphFormat::SetBidi, false)});
    document.builder.AddParagraph(u"טוב",
                                  document.builder.Add(Make(&ParagraphFormat::SetBidi, true)));
    document.Open();
    // The order matters, since nothing is undone between the two. The first style says nothing
    // about direction, so the paragraph stays right-to-left; the second sets it, and overrules the
    // direction the paragraph was built with.
    for (const std::u16string style : {u"title", u"english"}) {
        document.Select(0, 0);
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_STYLE, style,
                                           static_cast<int>(style.size())));
        EXPECT_EQ(GetStatus(0, 0).paragraph.bidi, style == u"title");
    }
}

TEST_F(FormatActionsTest, PaintFormats) {
    const int centered = document.builder.Add(Make(&ParagraphFormat::SetLogicalAlign, uint8_t{1}));
    document.builder.AddParagraph(u"bold", centered,
                                  document.builder.Add(Make(&RunFormat::SetBold, 1)));
    document.builder.AddParagraph(u"some text");
    document.Open();
    document.Select(5, 14);
    // Nothing has been copied yet, so there is nothing to paste.
    EXPECT_FALSE(document.RunReversibly(ActionId::PASTE_FORMAT));

    document.Select(2, 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_FORMAT));
    // Covers only "some", so the letters turn bold but the paragraph keeps its own alignment.
    document.Select(5, 9);
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_FORMAT));
    EXPECT_EQ(GetStatus(5, 9).run.bold, 1);
    EXPECT_EQ(GetStatus(5, 9).paragraph.align, 0);

    // Some words of a paragraph don't stand for all of it.
    document.Select(0, 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_FORMAT));
    EXPECT_EQ(document.session.GetCopiedParagraphFormat(), -1);
    // The whole text counts as the whole paragraph even without its mark. Pasted over 5 to 15,
    // which takes in the mark at 14, it brings the centring along as well.
    document.Select(0, 4);
    EXPECT_TRUE(document.Run(ActionId::COPY_FORMAT));
    document.Select(5, 15);
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_FORMAT));
    EXPECT_EQ(GetStatus(5, 14).run.bold, 1);
    EXPECT_EQ(GetStatus(5, 14).paragraph.align, 1);
}

TEST_F(FormatActionsTest, TakeALetterOutAsADropCapAndPutItBack) {
    document.builder.AddParagraph(u"before");
    document.builder.AddParagraph(u"\U0001F600nce upon a time there was");
    document.builder.AddParagraph(u" indented");
    document.Open();
    const std::string text = document.GetText();
    // The second paragraph starts at 7 with a character of two UTF-16 units, which must be taken
    // out in one piece. The caret stands further on, since it is the paragraph that counts and not
    // the letter at the caret.
    document.Select(12, 12);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
    EXPECT_EQ(document.GetText(), "before\n\U0001F600\nnce upon a time there was\n indented\n");
    EXPECT_EQ(GetStatus(7, 8).paragraph.dropCap, 1);
    const float size = GetStatus(7, 8).run.fontSize;
    EXPECT_GT(size, 20);
    EXPECT_EQ(size * 2, std::round(size * 2)) << "files hold half points";
    EXPECT_EQ(GetStatus(12, 13).paragraph.dropCap, 0);

    // The caret is now in the text behind the drop cap. The action must find the one before it and
    // change its kind, and not take out a second letter.
    document.Select(12, 12);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 2));
    EXPECT_EQ(GetStatus(7, 8).paragraph.dropCap, 2);

    document.Select(12, 12);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 0));
    // Putting the letter back must also remove the paragraph that was made for it and its large
    // size.
    EXPECT_EQ(document.GetText(), text);
    EXPECT_EQ(GetStatus(7, 12).run.fontSize, 10);
    EXPECT_EQ(GetStatus(7, 12).paragraph.dropCap, 0);

    // The third paragraph starts at 35. It begins with a space, which gives no letter to take out.
    document.Select(40, 40);
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
}

TEST_F(FormatActionsTest, ADropCapIsNoLargerForTheSpaceAroundItsParagraph) {
    ParagraphFormat spaced;
    spaced.SetSpacingBefore(200);
    spaced.SetSpacingAfter(400);
    document.builder.AddParagraph(u"First");
    document.builder.AddParagraph(u"Second", document.builder.Add(spaced));
    document.Open();
    // The second paragraph goes first, because a drop cap adds a paragraph mark. The other way
    // round, everything behind the first would move by one and 6 would no longer be its start.
    document.Select(6, 6);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
    const float size = GetStatus(6, 7).run.fontSize;
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
    EXPECT_EQ(GetStatus(0, 1).run.fontSize, size);
}

TEST_F(FormatActionsTest, ADropCapIsNoLargerThanFilesCanHold) {
    RunFormat huge;
    huge.SetSize(1000);
    document.builder.AddParagraph(u"Huge", -1, document.builder.Add(huge));
    document.Open();
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
    // One line of 1000 points is 20000 twips already, so two would need 40000. The height is cut
    // to 31680, and the letter must stay within the largest font size too.
    EXPECT_EQ(GetStatus(0, 1).paragraph.spacingLine, 31680);
    EXPECT_LE(GetStatus(0, 1).run.fontSize, 1638);
}

TEST_F(FormatActionsTest, TakeNoDropCapFromBehindWhatStandsInTheLine) {
    qro_write::ShapePosition floating;
    floating.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    struct Case {
        const char* name;
        std::function<void(qro_text::ParagraphNode&)> begin;
        bool isTaken;
    };
    // A case puts something at the start of the line, before the bold text. What takes up room in
    // the line itself prevents a drop cap; a floating shape doesn't, and neither does a tab that
    // comes after the first letter.
    const Case cases[] = {
        {"tab", [](auto& line) { qro_text::NodeUtils::AppendTabNode(line, nullptr, 0); }, false},
        {"page break",
         [](auto& line) { qro_write::NodeUtils::AppendPageBreakNode(line, nullptr, 0, true); },
         false},
        {"picture", [this](auto&) { document.builder.AddShape(200, 200); }, false},
        {"note", [this](auto&) { document.builder.AddFootnote(u"note"); }, false},
        {"floating shape", [&](auto&) { document.builder.AddShape(200, 200, &floating); }, true},
        {"tab behind the letter",
         [this](auto& line) {
             document.builder.AddText(u"A", document.builder.Add(Make(&RunFormat::SetBold, true)));
             qro_text::NodeUtils::AppendTabNode(line, nullptr, 0);
         },
         true},
    };
    std::vector<int> starts;
    for (const Case& test : cases) {
        qro_text::ParagraphNode& line = document.builder.BeginParagraph();
        // Recorded while building, and used after opening. The offsets stay right only because the
        // loop below puts a letter back before it goes on to the next line.
        starts.push_back(qro_text::NodeUtils::GetAbsStart(line));
        test.begin(line);
        document.builder.AddText(u"INNEN", document.builder.Add(Make(&RunFormat::SetBold, true)));
        document.builder.EndParagraph();
    }
    document.Open();
    for (size_t index = 0; index < std::size(cases); ++index) {
        SCOPED_TRACE(cases[index].name);
        const std::string text = document.GetText();
        const int start = starts[index];
        document.Select(start, start);
        // The query that tells whether the action is available and the action itself must agree.
        EXPECT_EQ(canApplyDropCap(document.session), cases[index].isTaken);
        EXPECT_EQ(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1),
                  cases[index].isTaken);
        EXPECT_EQ(document.GetText() != text, cases[index].isTaken);
        if (!cases[index].isTaken)
            continue;
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 0));
        // The letter must come back with the bold it had, so the texts above are built bold.
        EXPECT_EQ(GetStatus(start, start + 1).run.bold, 1);
    }
}

TEST_F(FormatActionsTest, ChangeTheColumnsOfAllSelectedSections) {
    qro_write::SectionProperties page;
    page.SetPageWidth(12240);
    page.SetLeftMargin(1800);
    page.SetRightMargin(1800);
    document.builder.SetSectionProperties(page);
    document.builder.AddParagraph(u"first");
    document.builder.BeginSection(page);
    document.builder.AddParagraph(u"second");
    document.Open();

    document.Select(2, 10);
    // A separator stands between columns, and with just one column it is refused.
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_COLUMNS_SEPARATOR, true));
    const auto& section = static_cast<const qro_write::SectionNode&>(
        *document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildNode(0));
    constexpr int NARROW = 2596;
    // The page leaves 12240 less twice 1800, so 8640 for the text. What the narrow column and the
    // space between them don't use goes to the wide one.
    constexpr int WIDE = 8640 - qro_write::Cols::DEFAULT_SPACE - NARROW;
    for (const int type : {ColumnsType::RIGHT, ColumnsType::LEFT}) {
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_COLUMNS, type));
        EXPECT_EQ(GetStatus(2, 10).columns, type);
        // Fetched anew in each round, since the action may replace the properties of the section.
        const qro_write::Cols& columns = section.GetSectionProperties()->GetCols();
        const bool isLeft = type == ColumnsType::LEFT;
        EXPECT_EQ(columns.GetCol(0)->GetWidth(), isLeft ? NARROW : WIDE);
        EXPECT_EQ(columns.GetCol(1)->GetWidth(), isLeft ? WIDE : NARROW);
    }

    // Only the first section gets the separator here, so a range over both reports it as mixed
    // until the next step gives it to the second as well.
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_COLUMNS_SEPARATOR, true));
    EXPECT_EQ(GetStatus(2, 10).separator, FormatStatusValue::MIXED);
    document.Select(2, 10);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_COLUMNS_SEPARATOR, true));
    EXPECT_EQ(GetStatus(2, 10).separator, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_SECTION_DIRECTION, true));
}

TEST_F(FormatActionsTest, RefuseWhatNoDocumentCanHold) {
    document.builder.AddParagraph(u"text");
    document.Open();
    document.Select(0, 4);
    // NaN is worth its own case: comparisons with it are false, so a check that only asks whether
    // the size is too small or too large would let it through.
    for (const float size : {0.0f, -3.0f, std::numeric_limits<float>::quiet_NaN()})
        EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_FONT_SIZE, size));
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_SPACING_LINE, 240, 7));
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_SPACING_AFTER, -5, 0, 0));
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_OUTLINE_LEVEL, 10));
    for (const unsigned int change : {ActionId::CHANGE_FONT_SPACING, ActionId::CHANGE_FONT_POSITION,
                                      ActionId::CHANGE_FONT_WIDTH})
        EXPECT_FALSE(document.RunReversibly(change, 0x10040));
    // The same action with a value that fits succeeds, so the refusal above is due to the -5.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_SPACING_AFTER, 5, 0, 0));
}

}  // namespace
