#pragma once

#include <functional>
#include <optional>

#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// The text of the body whose sections a command means: what is selected, or the page with the
// header or footer that the selection is in. None for other stories.
std::optional<TextStretch> FindSelectedBody(WriteDocumentSession& session);
// The section in which that begins. Null without one, and when it has no properties.
const qro_write::SectionProperties* FindSelectedSection(WriteDocumentSession& session);

// A page has the header and footer of the section that it begins with: this part, and what stands
// before it on its first page.
TextStretch ReachToPageStart(WriteDocumentSession& session, const TextStretch& part);

// Changes a copy of the properties; false when the section needs no change.
using SectionChange = std::function<bool(qro_write::SectionProperties&)>;
// Of all sections that meet a part of the body. False when none has changed.
bool ChangeSections(EditScope& scope, const TextStretch& part, const SectionChange& change);
// The same for changes of paper, margins or the direction of text. Columns become wider or narrower
// with their page, and margins that leave the text no room become smaller.
bool ChangePages(EditScope& scope, const TextStretch& part, const SectionChange& change);

}  // namespace qro_write_ctrl
