/*
 * Builds the node tree of one story from a stream of calls for text, paragraphs, tables, sections
 * and fields. Text gathers in a detached paragraph that is made on demand and put into the
 * innermost open frame when it ends. The frames are shared with the helpers for tables and fields,
 * so all of them agree on what is open. Missing rows and cells are opened as needed, and open ones
 * are closed by what follows them. EndStory closes what is left and then adds the bookmarks, which
 * need the complete tree.
 */
#include "write/filter/story/StoryBuilder.h"

#include <algorithm>
#include <new>
#include <utility>

#include "base/environment/RequireMemory.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/filter/story/TableGridRepair.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellDirection.h"
#include "write/model/nodes/HyphenatedText.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;
using qro_write::SectionNode;
using qro_write::Story;
using qro_write::TableNode;

namespace {

// Room for nodes while they are read, and what is left of it afterwards.
constexpr size_t TEXT_CAPACITY = 100;
constexpr size_t RUN_CAPACITY = 10;
constexpr int PARAGRAPH_SPARE = 3;
constexpr size_t SECTION_CAPACITY = 1000;
constexpr int SECTION_SPARE = 100;

}  // namespace

Story& StoryBuilder::AddStory(qro_write::Document& document, int type, Story* owner) {
    auto* story = new Story(document.IncreaseLastStoryId(), type);
    document.AddStory(story);
    story->SetOwnerStory(owner);
    return *story;
}

StoryBuilder::StoryBuilder(qro_write::Document& document, Story& story)
    : document_(document),
      story_(story),
      tables_(frames_, document.GetFormatManager()),
      fields_(frames_, document.GetFormatManager()) {
    // A body has an open section from the start. Other stories have none, and the calls for
    // sections do nothing there.
    frames_.PushStory(story);
    if (story.GetType() == qro_text::NODE_BODY)
        OpenSection();
}

// Where there is no memory left to end the story, the document goes, too.
StoryBuilder::~StoryBuilder() {
    // An exception that left a destructor would end the program. EndStory may have been called
    // before, and returns at once then.
    try {
        EndStory();
    } catch (const std::bad_alloc&) {
    }
}

// Paragraphs.

ParagraphNode& StoryBuilder::GetParagraph() {
    if (!paragraph_)
        paragraph_ = std::make_unique<ParagraphNode>(TEXT_CAPACITY, RUN_CAPACITY, -1);
    return *paragraph_;
}

void StoryBuilder::EndParagraph(int paragraphFormat, int markFormat) {
    ParagraphNode& paragraph = GetParagraph();
    // The paragraphs that cells must have are nothing to see outside of them. Between two tables
    // there must be one, or they would be the same.
    if (tables_.IsFlattening() && paragraph.GetSize() == 0 && !holdsPlaces_ &&
        !frames_.EndsWithTable()) {
        // A paragraph that GetPlace has named is kept even if empty, because places hold a pointer
        // to it.
        paragraph_.reset();
        return;
    }
    NodeUtils::AppendParagraphBreakNode(paragraph, nullptr, markFormat);
    PlaceParagraph(paragraphFormat);
}

void StoryBuilder::EndParagraphBeforeTable(int paragraphFormat, int markFormat) {
    // The paragraph goes to the node around the open table instead of into a cell. Without such a
    // node it ends like any other.
    CompositeNode* parent = GetTable() ? frames_.FindAround(ContentFrames::TABLE) : nullptr;
    if (!parent) {
        EndParagraph(paragraphFormat, markFormat);
        return;
    }
    NodeUtils::AppendParagraphBreakNode(GetParagraph(), nullptr, markFormat);
    PlaceParagraph(paragraphFormat, *parent);
}

void StoryBuilder::EndParagraphWithoutMark(int paragraphFormat) {
    // An empty paragraph is not placed but stays open for what comes next.
    if (paragraph_ && paragraph_->GetSize() > 0)
        PlaceParagraph(paragraphFormat);
}

void StoryBuilder::PlaceParagraph(int paragraphFormat) {
    // Paragraphs in a table have to stand in a cell, and BeginCell opens a row, too, if there is
    // none.
    if (GetTable() && !IsCellOpen())
        BeginCell();
    PlaceParagraph(paragraphFormat, *frames_.GetNode());
}

void StoryBuilder::PlaceParagraph(int paragraphFormat, CompositeNode& parent) {
    constexpr int PARAGRAPHS_PER_CHECK = 30;
    if (++paragraphCount_ % PARAGRAPHS_PER_CHECK == 0)
        qro_base::RequireMemory();
    paragraph_->SetFormatIndex(paragraphFormat);
    paragraph_->Pack(PARAGRAPH_SPARE);
    paragraph_->GetText().Pack(PARAGRAPH_SPARE);
    // The parent owns the paragraph from here on. The pointer is null now, so GetParagraph starts
    // a new one.
    parent.AppendChildNode(paragraph_.release());
    holdsPlaces_ = false;
}

void StoryBuilder::AppendText(std::u16string_view text, int runFormat) {
    const qro_write::Field* field = GetOpenField();
    // A field without a separator is still in its instruction, whose text goes in as it is,
    // without the treatment of hyphens.
    const bool isInstruction = field && !field->GetSeparatorNode();
    if (text.empty())
        return;
    if (isInstruction) {
        AppendLine(text, runFormat);
        return;
    }
    qro_write::appendHyphenatedText(GetParagraph(), text, runFormat,
                                    [&](std::u16string_view part) { AppendLine(part, runFormat); });
}

// Line ends would end paragraphs.
void StoryBuilder::AppendLine(std::u16string_view text, int runFormat) {
    constexpr std::u16string_view LINE_ENDS = u"\r\n";
    while (!text.empty()) {
        const size_t length = std::min(text.find_first_of(LINE_ENDS), text.size());
        if (length > 0)
            NodeUtils::AppendTextNode(GetParagraph(), text.substr(0, length), nullptr, runFormat);
        if (length == text.size())
            return;
        // Each line end becomes one space, so a\r\nb turns into a, two spaces and b.
        NodeUtils::AppendTextNode(GetParagraph(), u" ", nullptr, runFormat);
        text.remove_prefix(length + 1);
    }
}

qro_write::ShapeNode& StoryBuilder::AppendShape(ShapeAnchor& anchor, int runFormat) {
    return anchor.Append(document_, story_, GetParagraph(), runFormat);
}

// Tables.

TableNode* StoryBuilder::GetTable() const {
    // While tables are flattened, callers see no table, so paragraphs don't open cells and table
    // formats are dropped.
    return tables_.IsFlattening() ? nullptr
                                  : static_cast<TableNode*>(frames_.Find(ContentFrames::TABLE));
}

bool StoryBuilder::IsRowOpen() const {
    return tables_.GetPart(ContentFrames::ROW) || IsCellOpen();
}

void StoryBuilder::BeginTable() {
    // A table within a table needs a cell to stand in.
    if (GetTable() && !IsCellOpen())
        BeginCell();
    tables_.BeginTable();
}

void StoryBuilder::BeginRow() {
    if (IsRowOpen())
        EndRow();
    tables_.BeginRow();
}

void StoryBuilder::BeginCell() {
    // Closes the cell before, so that a reader needs to announce only the beginnings.
    EndCell();
    if (!IsRowOpen())
        BeginRow();
    tables_.BeginCell();
}

void StoryBuilder::EndCell(int cellFormat) {
    CompositeNode* cell = tables_.GetPart(ContentFrames::CELL);
    if (!cell)
        return;
    cell->SetFormatIndex(cellFormat);
    tables_.EndCell();
}

void StoryBuilder::EndRow(int rowFormat, const std::vector<int>& cellFormats, int tableException) {
    EndCell();
    // Formats without an open row still describe cells, so a row is made to hold them.
    if (!IsRowOpen() && !cellFormats.empty())
        BeginRow();
    CompositeNode* row = tables_.GetPart(ContentFrames::ROW);
    if (!row)
        return;
    for (size_t index = 0; index < cellFormats.size(); ++index) {
        // Adds empty cells where there are more formats than cells: three formats for a row of one
        // cell add two. Cells beyond the formats keep their own, as do those with a negative
        // format.
        if (static_cast<int>(index) == row->GetChildCount()) {
            tables_.BeginCell();
            tables_.EndCell();
        }
        if (cellFormats[index] >= 0)
            row->GetChildNode(static_cast<int>(index))->SetFormatIndex(cellFormats[index]);
    }
    row->SetFormatIndex(rowFormat);
    static_cast<qro_write::RowNode*>(row)->SetExceptionIndex(tableException);
    tables_.EndRow();
}

void StoryBuilder::EndTable(int tableFormat, std::vector<float> columns,
                            std::unique_ptr<qro_write::TablePosition> position) {
    if (IsRowOpen())
        EndRow();
    // The table must be described while it is still open, since GetTable finds it by its frame.
    DescribeTable(tableFormat, std::move(columns), std::move(position));
    tables_.EndTable();
}

void StoryBuilder::DissolveTable(int tableFormat, std::vector<float> columns,
                                 std::unique_ptr<qro_write::TablePosition> position) {
    DescribeTable(tableFormat, std::move(columns), std::move(position));
    tables_.DissolveTable();
}

void StoryBuilder::SplitTable(int tableFormat, std::vector<float> columns,
                              std::unique_ptr<qro_write::TablePosition> position) {
    const TableNode* table = GetTable();
    // Without any rows there is nothing to split off, and the description is dropped.
    if (!table || table->GetChildCount() == 0)
        return;
    DescribeTable(tableFormat, std::move(columns), std::move(position));
    tables_.SplitTable();
}

void StoryBuilder::DescribeTable(int format, std::vector<float> columns,
                                 std::unique_ptr<qro_write::TablePosition> position) {
    TableNode* table = GetTable();
    if (!table)
        return;
    table->SetFormatIndex(format);
    table->SetTablePosition(position.release());
    // Without columns the table keeps the grid that it has.
    if (columns.empty())
        return;
    // Widths are limited in place before the grid takes the vector over.
    std::ranges::transform(columns, columns.begin(), TableGridRepair::LimitWidth);
    table->SetTableGrid(new qro_write::TableGrid(std::move(columns)));
}

void StoryBuilder::EndTables() {
    while (GetTableDepth() > 0)
        EndTable();
}

// Sections.

void StoryBuilder::OpenSection() {
    frames_.Push(ContentFrames::SECTION, std::make_unique<SectionNode>(SECTION_CAPACITY, 0));
}

void StoryBuilder::CloseSection() {
    std::unique_ptr<CompositeNode> section = frames_.Pop(ContentFrames::SECTION);
    // A section joins the tree only here, after its frame is popped, so that GetNode gives the
    // node around it.
    section->Pack(SECTION_SPARE);
    frames_.GetNode()->AppendChildNode(section.release());
}

SectionNode* StoryBuilder::GetSection() const {
    return static_cast<SectionNode*>(frames_.Find(ContentFrames::SECTION));
}

void StoryBuilder::SetSectionProperties(std::unique_ptr<qro_write::SectionProperties> properties) {
    SectionNode* section = GetSection();
    if (!section || !properties)
        return;
    properties->MakeRoomForText();
    section->SetSectionProperties(properties.release());
    qro_write::letCellsFollowPage(*section, document_);
}

void StoryBuilder::EndSection(std::unique_ptr<qro_write::SectionProperties> properties,
                              int paragraphFormat, int markFormat) {
    if (!GetSection())
        return;
    // Tables end first, or the paragraph with the section break would land in a cell.
    EndTables();
    SetSectionProperties(std::move(properties));
    NodeUtils::AppendSectionBreakNode(GetParagraph(), nullptr, markFormat);
    PlaceParagraph(paragraphFormat);
    CloseSection();
    // The next section opens at once, so that later content has a place to go.
    OpenSection();
}

// Fields.

qro_write::Field& StoryBuilder::BeginField(int runFormat) {
    fields_.Begin(GetParagraph(), runFormat);
    return *fields_.GetOpen();
}

void StoryBuilder::SeparateField(int runFormat) {
    // A separator or end without an open field is ignored.
    if (fields_.GetOpen())
        fields_.Separate(GetParagraph(), runFormat);
}

void StoryBuilder::EndField(int runFormat) {
    if (fields_.GetOpen())
        fields_.End(GetParagraph(), runFormat);
}

void StoryBuilder::EndFormField(const qro_write::FormData& form, int runFormat) {
    // The form data go to the open field, so they must be set before it ends.
    fields_.SetForm(form);
    EndField(runFormat);
}

// Ranges.

// Only a paragraph keeps its text wherever it goes; all else stands where it was read.
StoryPlace StoryBuilder::GetPlace() {
    // Without an open paragraph, a place counts from the root of the story. Otherwise it is an
    // offset in the paragraph: after five characters, the paragraph and 5.
    if (!paragraph_)
        return {story_.GetRootNode(), frames_.GetTextLength()};
    holdsPlaces_ = true;
    return {paragraph_.get(), static_cast<int>(paragraph_->GetSize())};
}

void StoryBuilder::AddBookmark(std::u16string name, const StoryRange& range, int firstColumn,
                               int lastColumn) {
    // Kept until EndStory, since the range may still be open and its paragraph not yet in the
    // tree.
    bookmarks_.push_back({std::move(name), range, firstColumn, lastColumn});
}

void StoryBuilder::EndStory() {
    // No frame is left after PopStory, which makes a second call harmless.
    if (frames_.GetKind() == ContentFrames::NONE)
        return;
    // The last paragraph ends before the tables do, so that it still goes into its open cell.
    if (paragraph_)
        EndParagraph();
    EndTables();
    frames_.EnsureParagraph();
    if (frames_.GetKind() == ContentFrames::SECTION)
        CloseSection();
    frames_.PopStory();
    // Bookmarks have to wait until the last section is in the tree, because their places are
    // looked up from the root.
    AddBookmarks(story_, bookmarks_);
    tables_.CompleteColumns(story_);
    fields_.Register(document_);
}

}  // namespace qro_write_filter
