#pragma once

#include <map>
#include <set>
#include <vector>

#include "write/filter/story/ContentFrames.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Builds the tables of stories among their open containers. No table ends without rows, no row
// without cells and no cell without a paragraph at its end: the text would have places that no
// caret reaches.
//
// A verb that doesn't fit the innermost container does nothing.
class StoryTables {
public:
    // The margins of the cells around a deeper one leave no room for its text.
    static constexpr int MAX_NESTING = 30;

    StoryTables(ContentFrames& frames, const qro_write::FormatManager& formats)
        : frames_(frames), formats_(formats) {}

    // A table that can't stand where it begins, or lies deeper than a document may nest them, is
    // flattened: its text goes into what is around it.
    void BeginTable();
    void EndTable();
    void BeginRow();
    void EndRow();
    // The open row was deleted: it goes at its end, unless its cells still hold something. A table
    // that loses all its rows goes, too.
    void DeleteRow();
    void BeginCell();
    void EndCell();
    // Ends the innermost table without its open row, whose paragraphs and tables follow it. A table
    // without any other row goes.
    void DissolveTable();

    // Ends the innermost table without its open row, which begins the next one. Does nothing while
    // the table has no other row.
    void SplitTable();

    bool IsFlattening() const { return flattenedTables_ > 0; }
    // How many tables are open in the story, the flattened ones included.
    int GetDepth() const { return frames_.Count(ContentFrames::TABLE) + flattenedTables_; }
    // The innermost container, when it is a part of a table of this kind; else null.
    qro_text::CompositeNode* GetPart(ContentFrames::KIND kind) const {
        return !IsFlattening() && frames_.GetKind() == kind ? frames_.GetNode() : nullptr;
    }

    // Gives the tables of a story that is complete the columns that had to wait for its pages.
    void CompleteColumns(const qro_write::Story& story);

private:
    // Ends a part of a table and puts it into the one around it. Null when none ends.
    qro_text::CompositeNode* ClosePart(ContentFrames::KIND kind, int spare);
    void DropRow(const qro_text::CompositeNode& table);
    // Cells that are merged with the one before them only widen it. Their text goes on there.
    void JoinCells(qro_text::CompositeNode& row) const;
    void RepairColumns(qro_write::TableNode& table);

    ContentFrames& frames_;
    const qro_write::FormatManager& formats_;
    int flattenedTables_ = 0;
    // By table: columns in which a merge began whose first row is gone.
    std::map<const qro_text::CompositeNode*, std::set<int>> cutMerges_;
    // By story id: tables whose columns can only be told when the page is known.
    std::map<int, std::vector<qro_write::TableNode*>> unfinishedTables_;
};

}  // namespace qro_write_filter
