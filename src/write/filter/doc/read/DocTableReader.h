#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/doc/read/DocTableFormats.h"
#include "write/filter/doc/read/DocTableGrid.h"
#include "write/filter/doc/read/Papx.h"

namespace qro_write_filter {

class StoryBuilder;
struct DocImportContext;

// Finds the tables of one story. The file has none as such: its paragraphs say how deep in tables
// they are, and whether their marks end a cell or a row.
class DocTableReader : public qro_base::NonCopyable {
public:
    static constexpr char16_t CELL_MARK = 7;

    // The mark of the open paragraph.
    struct ParagraphEnd {
        char16_t mark = 0;
        const ParagraphProperties& properties;
        // Pool indices, -1 for none.
        int paragraphFormat = -1;
        int markFormat = -1;
        // The mark of a cell or row was deleted with revisions on: an empty cell stays, a row goes.
        bool deleted = false;
    };

    DocTableReader(DocImportContext& context, StoryBuilder& story);

    // Ends the open paragraph, wherever it stands: every paragraph of the story comes here. Tables,
    // rows and cells begin and end as it asks. The mark of a row ends no paragraph.
    void EndParagraph(const ParagraphEnd& end);
    // Completes the open tables: a section or the story ends.
    void EndTables() { SetDepth(0); }

private:
    // A table that is open.
    struct Table {
        int cellCount = 0;  // of the open row
        // Deleted cells at the start of the open row, which doesn't stand in the story yet: it may
        // turn out to be deleted, too.
        int deletedCells = 0;

        DocTableGrid grid;
        // Those of the first row.
        DocTableFormats::TableProperties properties;
        std::optional<qro_write::TablePosition> position;
    };

    // What the story wants to know of a table that ends.
    struct Description {
        int format = -1;
        std::vector<float> columns;
        std::unique_ptr<qro_write::TablePosition> position;
    };

    void SetDepth(int depth);
    void CloseTable();
    void EndCell();
    void KeepDeletedCells();
    void EndRow(const ParagraphEnd& end);
    // Whether the mark is hidden text. Nothing when it doesn't say so itself.
    std::optional<bool> IsMarkHidden(const ParagraphEnd& end) const;
    // The rows so far are a table of their own.
    void SplitTable();
    Description Describe(const Table& table) const;

    DocImportContext& context_;
    StoryBuilder& story_;
    DocTableFormats formats_;
    std::vector<Table> tables_;  // innermost last
};

}  // namespace qro_write_filter
