/*
 * Fills in a document's default run and paragraph formats, and a section's properties with a
 * matching drawing grid. Formats go into the document's pools and are referred to by index, so
 * each must be complete before it is registered.
 */
#include "write/filter/FilterDefaults.h"

#include <memory>

#include "text/formats/RunFonts.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

qro_text::RunFormat MakeDefaultRunFormat(const qro_write::FormatManager& formats) {
    constexpr float SIZE = 12;
    constexpr int NO_HINT = 0;
    qro_text::RunFormat format;
    format.SetColor(qro_common::Color());
    format.SetSize(SIZE);
    format.SetSizeCs(SIZE);
    format.SetRunFontsIndex(formats.GetRunFonts().Register({-1, -1, -1, -1, NO_HINT, 0}));
    return format;
}

void SetDefaultFormats(qro_write::Document& document, qro_text::ParagraphFormat paragraphFormat) {
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int runFormatIndex = formats.GetRunFormats().Register(MakeDefaultRunFormat(formats));
    // The paragraph format points to the same run format as the document's default. It is a copy,
    // so the caller's format stays as it was.
    paragraphFormat.SetRunIndex(runFormatIndex);
    document.SetDefaultRunFormatIndex(runFormatIndex);
    document.SetDefaultParagraphFormatIndex(
        formats.GetParagraphFormats().Register(paragraphFormat));
}

void SetDefaultSectionProperties(qro_write::Document& document, qro_write::SectionNode& section) {
    constexpr int GRID_PITCH = 170;
    constexpr int SHOWN_GRID_LINES = 2;

    auto properties = std::make_unique<qro_write::SectionProperties>();
    properties->SetGridType(qro_write::SectionProperties::GRID_DEFAULT);
    properties->SetGridLinePitch(GRID_PITCH);
    properties->SetGridCharacterPitch(GRID_PITCH);
    // The section takes over ownership here; the unique_ptr holds nothing afterwards.
    section.SetSectionProperties(properties.release());

    qro_write::DocProperties& settings = document.GetDocProperties();
    // With a spacing of 170 and every second line shown, visible lines are 340 apart.
    settings.SetDisplayHorizontalDrawingGridEvery(SHOWN_GRID_LINES);
    settings.SetDisplayVerticalDrawingGridEvery(SHOWN_GRID_LINES);
    settings.SetDrawingGridHorizontalSpacing(GRID_PITCH);
    settings.SetDrawingGridVerticalSpacing(GRID_PITCH);
    settings.SetUseMarginsForGridOrigin(true);
}

}  // namespace qro_write_filter
