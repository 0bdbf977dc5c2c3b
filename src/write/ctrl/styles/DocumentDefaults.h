#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Gives a new, empty document its fonts, list templates, default formats and built-in styles. Every
// document gets them before its file is read into it.
void InitializeDocument(qro_write::Document& document);

// Puts the default theme in force, unless the document has a theme.
void EnsureTheme(qro_write::Document& document);

}  // namespace qro_write_ctrl
