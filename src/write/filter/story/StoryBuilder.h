#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/story/ContentFrames.h"
#include "write/filter/story/StoryBookmarks.h"
#include "write/filter/story/StoryFields.h"
#include "write/filter/story/StoryRange.h"
#include "write/filter/story/StoryTables.h"
#include "write/model/Forward.h"
#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

class ShapeAnchor;

// Fills one story from front to back, whatever the file format: the body, a header, a note, a
// comment, the text of a shape. A text box inside the text is a story of its own, with a builder of
// its own.
//
// Formats are pool indices, -1 for none. They come with the end of what they belong to, because
// some files tell them only there.
//
// Calls may come in any order and number, as damaged files ask for them: text is never lost, what
// doesn't fit does nothing, and the story is sound when it ends. No table is without rows, no row
// without cells and no cell without a paragraph at its end; no field reaches out of the story.
// Where a file would fill the memory, std::bad_alloc ends its import.
class StoryBuilder : public qro_base::NonCopyable {
public:
    // Tables nested deeper leave their text in the cell around them. Whoever opens tables up to a
    // depth that a file names may stop here.
    static constexpr int MAX_TABLE_DEPTH = StoryTables::MAX_NESTING;

    // Adds an empty story to the document, of a node type (qro_text::NODE_HEADER...). A text box
    // has the story with its shape as its owner.
    static qro_write::Story& AddStory(qro_write::Document& document, int type,
                                      qro_write::Story* owner = nullptr);

    // The story is empty and stays the document's. The body gets its first section.
    StoryBuilder(qro_write::Document& document, qro_write::Story& story);
    // Ends the story, if nobody has.
    ~StoryBuilder() override;

    qro_write::Story& GetStory() const { return story_; }

    // Paragraphs.
    //
    // An open paragraph stands nowhere yet: it goes into the cell or section that is the innermost
    // one when it ends. So tables, rows and cells may begin and end while it is open, as DOC and
    // RTF need it. Whoever knows beforehand ends the paragraph before a table, and before a cell
    // ends.

    bool IsParagraphOpen() const { return paragraph_ != nullptr; }
    // Opens one where none is open. qro_write::NodeUtils appends tabs, breaks, references and the
    // like to it; text, shapes and fields have verbs below.
    qro_text::ParagraphNode& GetParagraph();
    // Puts the paragraph mark. Without an open paragraph it makes an empty one.
    void EndParagraph(int paragraphFormat = -1, int markFormat = -1);
    // The same for text that stands in a table, but in none of its cells: it goes in front of the
    // innermost table. Nobody may hold a place in that table.
    void EndParagraphBeforeTable(int paragraphFormat = -1, int markFormat = -1);
    // The last paragraph of copied text, which has no mark. Does nothing without an open one.
    void EndParagraphWithoutMark(int paragraphFormat = -1);

    // Nothing happens for an empty text.
    void AppendText(std::u16string_view text, int runFormat = -1);
    // The shape that the anchor has taken, with its size and position. It is in the document's
    // drawings already, and has its text boxes. The node keeps the position from now on.
    qro_write::ShapeNode& AppendShape(ShapeAnchor& anchor, int runFormat = -1);

    // Tables. Each verb is about the innermost open table, and closes what is still open in the
    // part that it begins anew or ends.

    // How many tables are open, those too deep to stand in the document included.
    int GetTableDepth() const { return tables_.GetDepth(); }
    // The innermost open table, whose children are the rows that have ended. Null outside tables,
    // and in those too deep.
    qro_write::TableNode* GetTable() const;
    // Whether a row or a cell of that table is open.
    bool IsRowOpen() const;
    bool IsCellOpen() const { return tables_.GetPart(ContentFrames::CELL); }

    // Whether a new table would follow another one without any text between them. Other programs
    // take the two for one.
    bool IsBehindTable() const { return !paragraph_ && frames_.EndsWithTable(); }
    // In a table without an open cell it opens one for the new table.
    void BeginTable();
    void BeginRow();
    // Opens a row where none is open.
    void BeginCell();
    void EndCell(int cellFormat = -1);
    // The formats are those of the cells from the first one on, -1 to leave one as it is; cells
    // that they have in addition are made, empty. The exception is the table format that this row
    // has in place of the table's own. Without a row and formats for its cells nothing happens.
    void EndRow(int rowFormat = -1, const std::vector<int>& cellFormats = {},
                int tableException = -1);
    // The widths of the grid's columns are in twips. Without any, and wherever the rows don't fit
    // them, they are made from the cells; this may change them until the story has ended. Without a
    // position the table stands in the text.
    void EndTable(int tableFormat = -1, std::vector<float> columns = {},
                  std::unique_ptr<qro_write::TablePosition> position = nullptr);
    // For a row that never ended: what its cells hold moves behind the table. Without finished rows
    // there was no table.
    void DissolveTable(int tableFormat = -1, std::vector<float> columns = {},
                       std::unique_ptr<qro_write::TablePosition> position = nullptr);
    // For a row that tells at its end that it belongs to a new table: the rows before it end as a
    // table of their own, of this format. Nothing happens when there are none.
    void SplitTable(int tableFormat = -1, std::vector<float> columns = {},
                    std::unique_ptr<qro_write::TablePosition> position = nullptr);

    // Sections, in the body only. Both may get null, for a section without properties of its own.

    // The open one; null in other stories.
    qro_write::SectionNode* GetSection() const;
    // The properties of the open section. The last one of the body, which no break ends, gets them
    // this way.
    void SetSectionProperties(std::unique_ptr<qro_write::SectionProperties> properties);
    // The open paragraph, or an empty one, ends with a section break, and the next section begins.
    // Open tables end before.
    void EndSection(std::unique_ptr<qro_write::SectionProperties> properties,
                    int paragraphFormat = -1, int markFormat = -1);

    // Fields: their instruction is the text up to the separator, their result the text behind it.
    // The story finds out by the instruction what kind a field is.

    // The field is the story's, for its flags and data.
    qro_write::Field& BeginField(int runFormat = -1);
    // These belong to the innermost open field, and do nothing without one.
    void SeparateField(int runFormat = -1);
    void EndField(int runFormat = -1);
    // The same for a form field: the state in its data becomes the result, when the file has none.
    void EndFormField(const qro_write::FormData& form, int runFormat = -1);
    // The innermost one, or null.
    qro_write::Field* GetOpenField() const { return fields_.GetOpen(); }

    // Ranges.

    // Where the text has come to. A StoryRange between two places of this story can be anchored as
    // soon as the story has ended. A place in the open paragraph goes wherever that goes: open it
    // first to note where its text begins.
    StoryPlace GetPlace();
    // Columns are those of a table, -1 for none. Ranges that end before they start make no
    // bookmark.
    void AddBookmark(std::u16string name, const StoryRange& range, int firstColumn = -1,
                     int lastColumn = -1);

    // Closes whatever is open. The story gets its fields and bookmarks, its tables their columns;
    // it has a paragraph at its end. This is the last call.
    void EndStory();

private:
    void AppendLine(std::u16string_view text, int runFormat);
    void PlaceParagraph(int paragraphFormat);
    void PlaceParagraph(int paragraphFormat, qro_text::CompositeNode& parent);
    void DescribeTable(int format, std::vector<float> columns,
                       std::unique_ptr<qro_write::TablePosition> position);
    void EndTables();
    void OpenSection();
    void CloseSection();

    qro_write::Document& document_;
    qro_write::Story& story_;
    ContentFrames frames_;  // without the paragraph
    StoryTables tables_;
    StoryFields fields_;
    std::vector<StoryBookmark> bookmarks_;
    std::unique_ptr<qro_text::ParagraphNode> paragraph_;
    // Something may point into the open paragraph.
    bool holdsPlaces_ = false;
    int paragraphCount_ = 0;
};

}  // namespace qro_write_filter
