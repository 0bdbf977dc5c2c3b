/*
 * Turns a range of the file's text into the nodes of one story. Read goes paragraph by paragraph:
 * it finds the mark, decodes the properties stored with it, and then takes the text run by run,
 * sorting characters into plain text, controls and paragraph ends. The builder, the tables and the
 * fields keep their state from one paragraph to the next, and unfinished_ holds a paragraph that
 * is still open. On the way NotePlace records which file positions went where in the story, so
 * that FindPlace can answer for them when the bookmarks are added at the end.
 */
#include "write/filter/doc/read/DocStoryReader.h"

#include <algorithm>
#include <utility>

#include "ctrl/filter/FilterProgress.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocObjects.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::NodeUtils;

namespace {

// Characters that stand for something else.
enum CONTROL : char16_t {
    NO_CHARACTER = 0,
    CELL_MARK = DocTableReader::CELL_MARK,
    TAB = 9,
    OTHER_PARAGRAPH_MARK = 10,
    LINE_BREAK = 11,
    PAGE_BREAK = 12,  // or the end of a section
    PARAGRAPH_MARK = 13,
    COLUMN_BREAK = 14,
    SOFT_HYPHEN = 31,
};

// The same in special runs only.
enum SPECIAL : char16_t {
    PICTURE = 1,  // or data
    NOTE = 2,
    COMMENT = 5,
    SHAPE = 8,
    FIELD_BEGIN = 19,
    FIELD_SEPARATOR = 20,
    FIELD_END = 21,
};

constexpr char16_t FIRST_LETTER = 32;
// This is also the code of an ordinary left parenthesis. It stands for a symbol only where the
// run's properties name one.
constexpr char16_t SYMBOL = 40;

constexpr std::u16string_view PARAGRAPH_MARKS = u"\a\n\r";
constexpr std::u16string_view MARKS_AND_BREAK = u"\a\n\f\r";
// The codes of CONTROL.
constexpr std::u16string_view CONTROLS(u"\0\a\t\n\v\f\r\x0E\x1F", 9);

bool IsParagraphMark(char16_t character) {
    return PARAGRAPH_MARKS.find(character) != std::u16string_view::npos;
}

// Outside a table the depth counts as 0, whatever the properties hold in tableDepth.
int GetTableDepth(const ParagraphProperties& paragraph) {
    return paragraph.inTable ? paragraph.tableDepth : 0;
}

}  // namespace

// The tables and the fields get the same builder, so all of them append to one story. The Data
// stream handed to papx_ is null when the file has none.
DocStoryReader::DocStoryReader(DocImportContext& context, qro_write::Story& story)
    : context_(context),
      builder_(context.document, story),
      tables_(context, builder_),
      fields_(context, builder_),
      papx_(context.document, context.reader.GetDataStream(), context.storage) {}

// False means that a stop was requested. The story is then left as it is, without its tables
// closed, its bookmarks added or its end set.
bool DocStoryReader::Read(int start, int end) {
    end_ = end;
    for (int position = start; position < end;) {
        if (context_.progress.IsStopRequested())
            return false;
        position = ReadParagraph(position, end);
    }
    // The text ended with the paragraph still open, so it is closed as if by an ordinary mark,
    // without a run format.
    if (unfinished_)
        EndParagraph(PARAGRAPH_MARK, -1, *unfinished_);
    tables_.EndTables();
    // Tables are closed before the end is noted, and the bookmarks come after both, once the
    // places are recorded. The last section has no break that would describe it, so this happens
    // here, before the story ends.
    NotePlace(end, 0);
    context_.bookmarks.AddTo(*this, start, end);
    DescribeSection(end);
    builder_.EndStory();
    return true;
}

int DocStoryReader::ReadParagraph(int start, int end) {
    const int mark = FindMark(start, end);
    // The last paragraph of a story may have its mark behind the end.
    const int last = std::min(mark, end - 1);
    // A paragraph's properties are found through its last character. They come before the runs,
    // because decoding these needs the paragraph's style.
    ParagraphProperties properties =
        papx_.Decode(context_.text.ReadParagraphProperties(last), Papx::PARAGRAPH);
    const int style = properties.format.GetStyleIndex();
    Paragraph paragraph = {mark, std::move(properties),
                           Chpx(context_.document, context_.storage, style)};

    // No text goes into a table this way, or out of one.
    if (unfinished_ &&
        GetTableDepth(unfinished_->properties) != GetTableDepth(paragraph.properties))
        EndParagraph(PARAGRAPH_MARK, -1, *unfinished_);
    // If the depths agree, the open paragraph isn't ended: the text that follows joins it, and the
    // next mark that counts gives the properties for both. This is how two paragraphs merge when
    // the mark between them is deleted.
    unfinished_.reset();

    const int next = last + 1;
    // One paragraph may hold all of a long text.
    while (start < next && !context_.progress.IsStopRequested()) {
        const DocText::Run run = context_.text.ReadRun(start, next);
        // An empty run would not move start on, and the loop would not end. The paragraph is still
        // passed as a whole, because next is returned in any case.
        if (run.text.empty())
            break;
        ReadRun(run, paragraph);
        start = run.GetEnd();
    }
    // Still open when its mark was deleted or lies outside the range. The next call, or the end of
    // Read, decides what becomes of it.
    if (builder_.IsParagraphOpen())
        unfinished_.emplace(std::move(paragraph));
    return next;
}

// Page breaks inside a section are passed over, since they are only characters of a paragraph. In
// "ab\fcd\r" from position 0 the result is 5, but 2 if a section ends at 3. Without a mark the
// result isn't below the end.
int DocStoryReader::FindMark(int start, int end) const {
    constexpr std::u16string_view BREAK(u"\f");
    // Both at once: there may be very many sections and no paragraph mark.
    int mark = context_.text.Find(MARKS_AND_BREAK, start, end);
    while (mark < end && !context_.sections.IsSectionEnd(mark) &&
           context_.text.Find(BREAK, mark, mark + 1) == mark)
        mark = context_.text.Find(MARKS_AND_BREAK, mark + 1, end);
    return mark;
}

void DocStoryReader::ReadRun(const DocText::Run& run, Paragraph& paragraph) {
    const CharacterProperties properties = paragraph.characters.Decode(run.properties);
    if (properties.deleted) {
        PassDeletedRun(run, properties, paragraph);
        return;
    }

    const int runFormat =
        context_.document.GetFormatManager().GetRunFormats().Register(properties.format);
    const std::u16string_view text = run.text;
    size_t textStart = 0;
    // Hands over the plain text collected so far and skips the character at its end. For "ab\tc"
    // the tab at index 2 sends off "ab" and moves textStart to 3; the call behind the loop sends
    // "c".
    const auto appendTextTo = [&](size_t end) {
        AppendText(text.substr(textStart, end - textStart), run.start + static_cast<int>(textStart),
                   runFormat);
        textStart = end + 1;
    };
    for (size_t i = 0; i < text.size(); i++) {
        const char16_t character = text[i];
        const int position = run.start + static_cast<int>(i);
        if (IsText(character, position, properties))
            continue;
        if (context_.progress.IsStopRequested())
            return;
        appendTextTo(i);
        // The second test catches the page break that ends a section, which isn't among the
        // paragraph marks.
        if (IsParagraphMark(character) || position == paragraph.mark)
            EndParagraph(character, runFormat, paragraph);
        else
            AppendControl(character, position, properties, runFormat);
    }
    appendTextTo(text.size());
}

// Below 32 a character is text only in a run that isn't special, if it is no control and the file
// knows no field mark at its position. So code 1 is a picture in a special run, and text
// elsewhere.
bool DocStoryReader::IsText(char16_t character, int position,
                            const CharacterProperties& properties) const {
    if (character == SYMBOL)
        return !properties.symbol;
    if (character >= FIRST_LETTER)
        return true;
    // Where the properties of a text are lost, the file still knows the marks of its fields.
    return !properties.special && CONTROLS.find(character) == std::u16string_view::npos &&
           !context_.fields.Find(position);
}

// Deleted text leaves no nodes, but its field marks still go to fields_, which has to see them to
// pair the beginnings with the ends. The -1 stands in for a run format.
void DocStoryReader::PassDeletedRun(const DocText::Run& run, const CharacterProperties& properties,
                                    Paragraph& paragraph) {
    for (size_t i = 0; i < run.text.size(); i++) {
        const int position = run.start + static_cast<int>(i);
        switch (run.text[i]) {
            case FIELD_BEGIN:
                fields_.BeginDeleted();
                break;
            case FIELD_SEPARATOR:
                fields_.Separate(properties, -1);
                break;
            case FIELD_END:
                fields_.End(position, -1);
                break;
            default:
                break;
        }
    }
    // Only a run that reaches the paragraph's mark has more to do.
    if (run.GetEnd() != paragraph.mark + 1)
        return;
    // Marks that shape tables or end sections work even when deleted, or cells and sections would
    // run together. Inner cells and rows are told by the paragraph's properties, not by the
    // character. An ordinary deleted mark ends nothing, so the paragraph stays open for the next
    // one.
    const char16_t mark = run.text.back();
    if (mark == CELL_MARK || paragraph.properties.endsInnerCell ||
        paragraph.properties.endsInnerRow)
        EndParagraph(mark, -1, paragraph, true);
    else if (mark == PAGE_BREAK)
        EndParagraph(mark, -1, paragraph);
}

void DocStoryReader::AppendText(std::u16string_view text, int position, int runFormat) {
    while (!text.empty()) {
        const int end = position + static_cast<int>(text.size());
        // Text is cut in front of each custom note mark, so that the reference can go between the
        // parts. AppendReference has to use the mark up: if the same one were found again, the
        // part would be empty and the loop would not move on.
        const int mark = context_.notes.FindCustomMark(position, end);
        const std::u16string_view part = text.substr(0, static_cast<size_t>(mark - position));
        if (!part.empty()) {
            // Called for its effect: a paragraph must be open before the place is noted, and the
            // place before the text is appended, as it is where the text begins.
            builder_.GetParagraph();
            NotePlace(position, static_cast<int>(part.size()));
            builder_.AppendText(part, runFormat);
            fields_.TakeText(part, runFormat);
        }
        // The reference stands in front of the mark.
        if (mark < end)
            context_.notes.AppendReference(builder_, mark, runFormat);
        text.remove_prefix(part.size());
        position = mark;
    }
}

void DocStoryReader::AppendControl(char16_t character, int position,
                                   const CharacterProperties& properties, int runFormat) {
    if (character == NO_CHARACTER)
        return;
    // A control character can be a custom note mark too, and gets its reference in front. NOTE is
    // left out because AppendSpecial adds the reference for it, which would make two.
    if (context_.notes.FindCustomMark(position, position + 1) == position && character != NOTE)
        context_.notes.AppendReference(builder_, position, runFormat);
    qro_text::ParagraphNode& paragraph = builder_.GetParagraph();
    NotePlace(position);
    switch (character) {
        case TAB:
            NodeUtils::AppendTabNode(paragraph, nullptr, runFormat);
            break;
        case LINE_BREAK:
            NodeUtils::AppendLineBreakNode(
                paragraph, nullptr,
                static_cast<qro_text::NodeValue::BrClear>(properties.breakClear), runFormat);
            break;
        // Only breaks within a section arrive here; one that ends a section is the paragraph's
        // mark and goes to EndParagraph.
        case PAGE_BREAK:
            NodeUtils::AppendPageBreakNode(paragraph, nullptr, runFormat, true);
            break;
        case COLUMN_BREAK:
            NodeUtils::AppendColumnBreakNode(paragraph, nullptr, runFormat);
            break;
        case SOFT_HYPHEN:
            NodeUtils::AppendSoftHyphenNode(paragraph, nullptr, runFormat);
            break;
        // The symbol is there: without one, IsText takes this character for text.
        case SYMBOL:
            NodeUtils::AppendSymbolNode(paragraph, properties.symbol->runFontsIndex,
                                        properties.symbol->character, runFormat, nullptr);
            break;
        default:
            AppendSpecial(character, position, properties, runFormat);
    }
}

// Codes without a case here are dropped without a node, though their position has been noted.
void DocStoryReader::AppendSpecial(char16_t character, int position,
                                   const CharacterProperties& properties, int runFormat) {
    switch (character) {
        case PICTURE:
            if (properties.pictureLocation)
                AppendPicture(*properties.pictureLocation, position, properties, runFormat);
            break;
        case SHAPE:
            context_.drawings.AppendShape(builder_, position, runFormat);
            break;
        case NOTE:
            context_.notes.AppendReference(builder_, position, runFormat);
            break;
        case COMMENT:
            context_.comments.AppendReference(builder_, position, runFormat);
            break;
        case FIELD_BEGIN:
            fields_.Begin(position, runFormat);
            break;
        case FIELD_SEPARATOR:
            fields_.Separate(properties, runFormat);
            break;
        case FIELD_END:
            fields_.End(position, runFormat);
            break;
        default:
            break;
    }
}

// The same location means different things: data for a field, a picture, or an object whose
// picture DocObjects reads. Data is tested first, and an object without a readable picture adds
// nothing.
void DocStoryReader::AppendPicture(uint32_t location, int position,
                                   const CharacterProperties& properties, int runFormat) {
    if (properties.data) {
        fields_.AppendData(location, runFormat);
    } else if (!properties.ole2) {
        context_.drawings.AppendPicture(builder_, location, position, runFormat);
    } else if (auto picture = DocObjects::ReadPicture(context_.reader, location)) {
        context_.drawings.AppendPicture(builder_, std::move(*picture), position, runFormat);
    }
}

// Numbering and the format of the mark go into the paragraph format before it is registered, since
// the index stands for the finished format. Row ends and deleted marks open no paragraph; any
// other mark does, so an empty paragraph also gets its node.
void DocStoryReader::EndParagraph(char16_t mark, int markFormat, Paragraph& paragraph,
                                  bool deleted) {
    context_.lists.SetNumbering(context_, paragraph.properties);
    paragraph.properties.format.SetRunIndex(markFormat);
    const int format = context_.document.GetFormatManager().GetParagraphFormats().Register(
        paragraph.properties.format);
    if (!deleted && !paragraph.properties.endsRow && !paragraph.properties.endsInnerRow) {
        builder_.GetParagraph();
        NotePlace(paragraph.mark);
    }
    // The last section ends with the text.
    if (mark == PAGE_BREAK && paragraph.mark + 1 < end_) {
        // With the range ending at 20, a page break at 18 comes here, but one at 19 ends an
        // ordinary paragraph and Read describes the section. Tables are closed first, and the
        // section is described while it is still the current one.
        tables_.EndTables();
        DescribeSection(paragraph.mark);
        builder_.EndSection(nullptr, format, markFormat);
    } else {
        tables_.EndParagraph({mark, paragraph.properties, format, markFormat, deleted});
    }
}

// Does nothing in a story without sections. The position may be any in the section; the file's
// properties bring their header stories with them, and the defaults serve a file without a section
// table.
void DocStoryReader::DescribeSection(int position) {
    qro_write::SectionNode* section = builder_.GetSection();
    if (!section)
        return;
    context_.drawings.SetSection(section);
    if (auto properties = context_.sections.MakeProperties(context_, position))
        builder_.SetSectionProperties(std::move(properties));
    else
        SetDefaultSectionProperties(context_.document, *section);
}

// Extends the last stretch if the position follows it both in the file and in the story. With 100
// to 105 noted at offset 0, position 105 at offset 5 of the same node goes on with it. A gap in
// the file, or a node put in between, starts a new stretch.
void DocStoryReader::NotePlace(int position, int length) {
    const StoryPlace place = builder_.GetPlace();
    if (!stretches_.empty()) {
        Stretch& last = stretches_.back();
        if (last.end == position && last.place.node == place.node &&
            last.place.offset + last.end - last.start == place.offset) {
            last.end += length;
            return;
        }
    }
    stretches_.push_back({position, position + length, place});
}

// The search needs the stretches in the order of their ends. With stretches of 0 to 5 and 8 to 12,
// position 10 is 2 behind the start of the second. Position 6, perhaps deleted text, lies in
// neither and gets the start of the second.
StoryPlace DocStoryReader::FindPlace(int position) const {
    const auto found = std::ranges::upper_bound(stretches_, position, {}, &Stretch::end);
    if (found == stretches_.end())
        return stretches_.empty() ? StoryPlace() : stretches_.back().place;
    const int offset = std::max(position - found->start, 0);
    return {found->place.node, found->place.offset + offset};
}

}  // namespace qro_write_filter
