#pragma once

#include <optional>

#include "write/ctrl/story/TextStretch.h"

namespace qro_write_ctrl {

class EditScope;
struct NewField;

// Brings the results of the fields that meet a stretch of a story up to date, or only the numbers
// of pages that they refer to. Answers where the fields stand then, nothing when none could be
// updated.
std::optional<TextStretch> updateFields(EditScope& scope, int storyId, TextStretch stretch,
                                        bool onlyPageReferences);

// Inserts a field that works out its own result. Only text can be selected.
bool insertUpdatedField(EditScope& scope, const NewField& field);

}  // namespace qro_write_ctrl
