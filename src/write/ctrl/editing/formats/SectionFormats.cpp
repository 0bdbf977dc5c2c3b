/*
 * Changes properties of the sections that the focus range touches. The public changes wrap their
 * work in a function for one section, and ModifySections passes it on to ChangeSections with the
 * range. That function returns whether it has changed the section.
 */
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/editing/pages/SectionChanges.h"
#include "write/ctrl/editing/pages/SectionColumns.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

bool FormatModifier::ModifyColumns(int columns) {
    const bool gutterAtTop = document_.GetDocProperties().GetGutterAtTop();
    return ModifySections([columns, gutterAtTop](SectionProperties& section) {
        section.SetCols(MakeColumns(columns, section, gutterAtTop));
        return true;
    });
}

bool FormatModifier::ModifyColumnsSeperater(bool separator) {
    return ModifySections([separator](SectionProperties& section) {
        // A separator needs at least two columns to stand between. A section that has none to
        // separate, or has the wanted state, reports no change.
        if (section.GetCols().GetCount() < 2 || section.GetCols().GetSeparator() == separator)
            return false;
        section.GetCols().SetSeparator(separator);
        return true;
    });
}

bool FormatModifier::ModifySectionDirection(bool rightToLeft) {
    return ModifySections([rightToLeft](SectionProperties& section) {
        section.SetRightToLeft(rightToLeft);
        return true;
    });
}

bool FormatModifier::ModifySections(
    const std::function<bool(qro_write::SectionProperties&)>& change) {
    // Works on the focus range alone, and refuses stories other than the body. A missing story
    // ends the condition before its type is read.
    const Range& focus = *session_.GetSelection().GetFocusRange();
    const qro_write::Story* story = document_.GetStory(focus.storyId);
    return story && story->GetType() == qro_text::NODE_BODY &&
           ChangeSections(scope_, {focus.GetLow(), focus.GetHigh()}, change);
}

}  // namespace qro_write_ctrl
