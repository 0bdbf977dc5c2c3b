#pragma once

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// What documents get whose files say nothing about their looks.

// Text of 12 points in the default fonts, in a colour that can be read on any shading.
qro_text::RunFormat MakeDefaultRunFormat(const qro_write::FormatManager& formats);
// Gives the document such text by default, in paragraphs of this format.
void SetDefaultFormats(qro_write::Document& document, qro_text::ParagraphFormat paragraphFormat);
// Gives the section the default page, and the document the drawing grid that goes with it.
void SetDefaultSectionProperties(qro_write::Document& document, qro_write::SectionNode& section);

}  // namespace qro_write_filter
