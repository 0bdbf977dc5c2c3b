#include "write/ctrl/editing/formats/FormatChanges.h"

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"

namespace qro_write_ctrl {

void FormatChanges::SetRunFormat(int start, int end, int format) {
    if (!runs_.empty() && runs_.back().end == start && runs_.back().format == format)
        runs_.back().end = end;
    else
        runs_.push_back({start, end, format});
}

void FormatChanges::Apply(WriteDocumentSession& session, int storyId,
                          qro_ctrl::CompoundEdit* edit) const {
    for (const RunChange& run : runs_)
        ApplyNewRunFormat(session, storyId, run.start, run.end - run.start, run.format, edit);
    for (const ParagraphChange& change : paragraphs_)
        ApplyNewFormat(session, *change.paragraph, change.format, edit);
}

}  // namespace qro_write_ctrl
