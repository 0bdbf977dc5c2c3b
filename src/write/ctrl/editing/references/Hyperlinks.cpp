#include "write/ctrl/editing/references/Hyperlinks.h"

#include <algorithm>
#include <vector>

#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/fields/FieldType.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

namespace {

// The colour stays, whatever the style said; underlined is only what is a link.
int registerPlainFormat(const qro_write::FormatManager& formats, int index) {
    if (index < 0)
        return index;
    qro_text::RunFormat format = *formats.GetRunFormats().Get(index);
    format.ClearStyleIndex();
    format.ClearUnderlineIndex();
    format.SetColor(format.GetColor());
    return formats.GetRunFormats().Register(format);
}

void removeHyperlinkLook(WriteDocumentSession& session, int storyId, int start, int end,
                         qro_ctrl::CompoundEdit* edit) {
    struct Run {
        int start, end, format;
    };
    const qro_write::Document& document = *session.GetDocument();
    std::vector<Run> runs;
    qro_text::RunNodeTracer tracer(*document.GetStory(storyId)->GetRootNode(), start, end);
    while (start < end && tracer.MoveNext()) {
        const qro_text::Node& run = *tracer.GetNode();
        const int runStart = qro_text::NodeUtils::GetAbsStart(run);
        runs.push_back({std::max(runStart, start),
                        std::min(runStart + static_cast<int>(run.GetSize()), end),
                        registerPlainFormat(document.GetFormatManager(), run.GetFormatIndex())});
    }
    for (const Run& run : runs)
        ApplyNewRunFormat(session, storyId, run.start, run.end - run.start, run.format, edit);
}

}  // namespace

bool isInTheHyperlinkField(const qro_write::FieldManager& fields, int position) {
    const qro_write::Field* field = fields.FindInnerField(position);
    return field && field->GetType() == FieldType::HYPERLINK;
}

int getHyperlinkStyleIndex(const qro_write::StyleManager& styles) {
    return styles.FindStyleByName(u"Hyperlink", true);
}

int getFollowedHyperlinkStyleIndex(const qro_write::StyleManager& styles) {
    return styles.FindStyleByName(u"FollowedHyperlink", true);
}

bool removeHyperlink(WriteDocumentSession& session, int storyId, int begin,
                     qro_ctrl::CompoundEdit* edit, int& resultEnd) {
    if (!removeField(session, storyId, begin, edit, resultEnd))
        return false;
    removeHyperlinkLook(session, storyId, begin, resultEnd, edit);
    return true;
}

}  // namespace qro_write_ctrl
