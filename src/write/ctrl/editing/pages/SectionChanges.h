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

// Changes a copy of the properties; false when the section needs no change.
using SectionChange = std::function<bool(qro_write::SectionProperties&)>;
// Of all sections that meet a part of the body. False when none has changed.
bool ChangeSections(EditScope& scope, const TextStretch& part, const SectionChange& change);

}  // namespace qro_write_ctrl
