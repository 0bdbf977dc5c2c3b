/*
 * Feeds the text and control words of a story into the builder of the story that the context has
 * open. Text passes through OnText, which holds back what is deleted and gives the rest to
 * AddText. OnWord offers a word to ReadEnd, ReadNode and the format words, then, in the body only,
 * to the section and document words, and last to the table words; the first taker ends the search.
 * The ends build on each other: a cell closes its paragraph before itself, and a row first closes
 * a cell that still holds text.
 */
#include "write/filter/rtf/story/StoryDestination.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/characters/CharacterType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/DocumentWords.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/SectionWords.h"
#include "write/filter/rtf/story/TableWords.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_filter {

using qro_write::NodeUtils;

namespace {

// The others stand for what isn't text.
std::u16string KeepText(std::u16string_view characters) {
    // The limit itself stays, so a space is kept while a tab or line feed goes: "a", tab, "b"
    // becomes "ab". Tabs and line breaks get into a story as nodes, through ReadNode.
    constexpr char16_t FIRST_CHARACTER = u' ';
    std::u16string text(characters);
    std::erase_if(text, [](char16_t unit) { return unit < FIRST_CHARACTER; });
    return text;
}

// Whether a file says the same of deleted text and of living text in front of a deleted paragraph
// mark. Some programs have no word for the script and the direction of text in complex scripts that
// looks like all of its paragraph.
bool IsDeletionDoubtful(const CharacterState& state, std::u16string_view text) {
    using qro_base::CharacterType;
    // One unit of a complex script is enough. Each UTF-16 unit is looked up by itself, so a
    // surrogate pair is judged by its halves.
    return state.isOnlyDeleted && std::ranges::any_of(text, [](char16_t unit) {
               const int type = CharacterType::charTypes[unit] & CharacterType::TYPE_MASK;
               return type == CharacterType::TYPE_COMPLEX;
           });
}

}  // namespace

void StoryDestination::OnText(std::u16string_view text) {
    RTFContext& context = GetContext();
    RTFStory& story = context.GetStory();
    const TextState& state = context.GetState();
    // Deleted text never gets to AddText, so classes that override that needn't test for it.
    // Doubtful text is given to the story together with the run format of this moment.
    if (!story.PassDeleted(context))
        AddText(text);
    else if (IsDeletionDoubtful(*state.characters, text))
        story.AddDoubtfulText(KeepText(text), context.GetFormats().GetRunFormat(state));
}

void StoryDestination::AddText(std::u16string_view text) {
    RTFContext& context = GetContext();
    // Comes before the append, as in ReadNode. It also happens for text of which KeepText leaves
    // nothing.
    context.GetStory().BeginContent(context);
    context.GetStory().builder.AppendText(KeepText(text),
                                          context.GetFormats().GetRunFormat(context.GetState()));
}

void StoryDestination::OnWord(const ControlWord& word) {
    RTFContext& context = GetContext();
    if (ReadEnd(word) || ReadNode(word) || ApplyFormatWord(word, context))
        return;
    // Elsewhere than in the body these two aren't asked, and the word goes on to the table words.
    if (context.IsInBody() &&
        (ApplySectionWord(word, context) || ApplyDocumentWord(word, context))) {
        return;
    }
    // GetRowDepth is virtual, so a derived class can steer the words to the row of a nested table.
    // The result isn't needed: a word that is unknown here too is dropped.
    ApplyTableWord(word, context.GetStory().tables.GetRow(GetRowDepth()), context);
}

bool StoryDestination::ReadNode(const ControlWord& word) {
    RTFContext& context = GetContext();
    if (word.kind != ControlWord::SYMBOL)
        return false;
    // In deleted text each symbol that gets here counts as taken, even one that the switch doesn't
    // know, so nothing further down sees it.
    if (context.GetStory().PassDeleted(context))
        return true;
    context.GetStory().BeginContent(context);
    const TextState& state = context.GetState();
    StoryBuilder& builder = context.GetStory().builder;
    // Called in the cases only, so a symbol that ends in the default needs no run format.
    const auto runFormat = [&] { return context.GetFormats().GetRunFormat(state); };
    switch (word.word) {
        case RTFWord::TAB:
            NodeUtils::AppendTabNode(builder.GetParagraph(), nullptr, runFormat());
            return true;
        case RTFWord::LINE: {
            // The number is brought into 0 to 3 before the cast to the enumeration: 7 becomes 3,
            // and -1 becomes 0.
            const int clear = std::clamp(state.paragraph->lineBreakClear, 0, 3);
            NodeUtils::AppendLineBreakNode(builder.GetParagraph(), nullptr,
                                           static_cast<qro_text::NodeValue::BrClear>(clear),
                                           runFormat());
            return true;
        }
        case RTFWord::COLUMN:
            NodeUtils::AppendColumnBreakNode(builder.GetParagraph(), nullptr, runFormat());
            return true;
        case RTFWord::PAGE:
            NodeUtils::AppendPageBreakNode(builder.GetParagraph(), nullptr, runFormat(), true);
            return true;
        case RTFWord::OPTIONAL_HYPHEN:
            NodeUtils::AppendSoftHyphenNode(builder.GetParagraph(), nullptr, runFormat());
            return true;
        case RTFWord::CHPGN:
            AddPageNumber(runFormat());
            return true;
        case RTFWord::CHFTN:
            AddNoteNumber(runFormat());
            return true;
        default:
            return false;
    }
}

void StoryDestination::AddPageNumber(int runFormat) {
    StoryBuilder& builder = GetContext().GetStory().builder;
    // The parts of a field have a fixed order: begin, instruction, separator, result, end. The "1"
    // is a fixed result and not worked out from the page.
    builder.BeginField(runFormat);
    builder.AppendText(u" PAGE ", runFormat);
    builder.SeparateField(runFormat);
    builder.AppendText(u"1", runFormat);
    builder.EndField(runFormat);
}

void StoryDestination::AddNoteNumber(int runFormat) {
    RTFStory& story = GetContext().GetStory();
    // Without a note there is nothing to refer to yet, so only the format of the number is
    // remembered. A second such word replaces it.
    if (!story.note) {
        story.noteNumberFormat = runFormat;
        return;
    }
    story.note->GetNoteRefNode()->SetCustomMark(false);
    // A remembered format goes before that of the word at hand. The exchange empties it, so it
    // serves for one number only.
    const int format = std::exchange(story.noteNumberFormat, std::nullopt).value_or(runFormat);
    NodeUtils::AppendFootnoteRefNode(story.builder.GetParagraph(), nullptr, format, story.note,
                                     false);
}

bool StoryDestination::ReadEnd(const ControlWord& word) {
    RTFContext& context = GetContext();
    RTFTables& tables = context.GetStory().tables;
    // Found from the state of the paragraph. Only \par and \nestcell use it, as \cell and \row are
    // about the outermost table, at depth 1.
    const int depth = tables.FindDepth(*context.GetState().paragraph);
    switch (word.word) {
        case RTFWord::PAR:
            // The word counts as taken even if PassDeletedMark keeps the paragraph from ending
            // here.
            if (!context.GetStory().PassDeletedMark(depth, context))
                EndParagraph(depth);
            return true;
        case RTFWord::CELL:
            EndCell(1);
            return true;
        case RTFWord::NESTCELL:
            // A nested cell is at depth 2 at least, whatever the paragraph says: 0 or 1 becomes 2,
            // while 3 stays.
            EndCell(std::max(depth, 2));
            return true;
        case RTFWord::ROW:
            EndRow(1);
            return true;
        case RTFWord::NESTROW:
            EndRow(GetRowDepth());
            return true;
        case RTFWord::TROWD:
            tables.BeginDefinition(GetRowDepth());
            return true;
        // Only the body has sections. Some programs write \sectd behind each field, wherever it
        // stands.
        case RTFWord::SECT:
            // Outside of the body the word is taken all the same, so that no other table gets it.
            if (context.IsInBody())
                EndSection();
            return true;
        case RTFWord::SECTD:
            if (context.IsInBody())
                ResetSection(context);
            return true;
        default:
            return false;
    }
}

void StoryDestination::EndParagraph(int tableDepth) {
    RTFContext& context = GetContext();
    context.GetStory().EndParagraph(tableDepth, context);
    context.ReportParagraph();
}

void StoryDestination::EndCell(int tableDepth) {
    RTFStory& story = GetContext().GetStory();
    // An empty cell that is merged with the one before has nothing to add to it.
    if (!story.IsParagraphEmpty() || !story.tables.IsInMergedCell(tableDepth))
        EndParagraph(tableDepth);
    // Not bound to the condition above: a cell whose paragraph is left out still counts as a cell.
    story.tables.EndCell();
}

void StoryDestination::EndRow(int tableDepth) {
    RTFStory& story = GetContext().GetStory();
    // Text that no \cell has ended.
    if (story.builder.IsParagraphOpen() && story.builder.GetParagraph().GetSize() > 0)
        EndCell(tableDepth);
    // Has to come after EndCell, or the text left over would miss its row.
    story.tables.EndRow(tableDepth, GetContext());
}

void StoryDestination::EndSection() {
    GetContext().GetStory().EndSection(GetContext());
    GetContext().ReportParagraph();
}

}  // namespace qro_write_filter
