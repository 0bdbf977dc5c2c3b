#pragma once

#include "Editor.h"

namespace edit_trial {

// Selects up to three shapes of a text. False when the document has none.
bool selectShapes(Editor& editor);
bool removeShape(Editor& editor);
// Moves, resizes or turns a shape, as its grips do.
bool dragShape(Editor& editor);

}  // namespace edit_trial
