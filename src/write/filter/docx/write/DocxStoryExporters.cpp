/*
 * Builds the writers for the text, styles, lists and theme of one document and hands them out one
 * at a time, each owned by the caller. What they have in common, such as the style ids, the format
 * and drawing writers and the XML output, is set up once in the constructor and passed on to them.
 * The constructor also settles the list ids, so it has to run before a part is written. A theme is
 * made only if the document has a usable one.
 */
#include "write/filter/docx/write/DocxStoryExporters.h"

#include "common/colors/ThemeManager.h"
#include "drawing/model/Shape.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/ThemeFileExporter.h"
#include "write/filter/docx/write/story/CommentFileExporter.h"
#include "write/filter/docx/write/story/DocumentFileExporter.h"
#include "write/filter/docx/write/story/FtnEdnFileExporter.h"
#include "write/filter/docx/write/story/HeaderFooterFileExporter.h"
#include "write/filter/docx/write/styles/NumberingFileExporter.h"
#include "write/filter/docx/write/styles/StyleFileExporter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

// The initializers follow the declaration order in the class: the format writer is given the style
// ids, and the shared bundle is given the format and drawing writers, so these have to exist
// first.
DocxStoryExporters::DocxStoryExporters(qro_write::Document& document, DocxExportContext& context,
                                       qro_xml::XMLWriter& xml, DocxExporter& progress)
    : progress_(progress),
      styleIds_(document.GetStyleManager()),
      used_(document),
      formats_(document, context, styleIds_, xml),
      drawings_(document, context, xml),
      writers_{document, context, xml, formats_, drawings_} {
    // The returned id is dropped on purpose: asking for it here settles the numbers of the lists
    // in use before the first part refers to them.
    for (const int list : used_.GetLists())
        context.GetNumberingId(list);
}

namespace {

// Anything but a picture may have colours of the theme.
bool HasDrawnShape(const qro_write::Document& document) {
    // Stops at the first shape that isn't a picture. A document without shapes gives false.
    for (const qro_write::Story* story : document.GetOriginalStories()) {
        for (const qro_write::ShapeNode* node : story->GetShapeNodeList()) {
            const qro_drawing::Shape* shape =
                document.GetDrawingGroupContainer().FindShape(node->GetShapeId());
            // A node whose shape can't be found counts as nothing drawn.
            if (shape && !shape->HasImageFormatIndex())
                return true;
        }
    }
    return false;
}

}  // namespace

DocxStoryParts::Part DocxStoryExporters::MakeTheme() {
    const qro_common::ThemeManager& themes = writers_.document.GetThemeManager();
    if (themes.GetThemePart().empty() && !(themes.GetColorScheme() && themes.GetFontScheme()))
        return nullptr;
    // With another theme than none, other programs would show the text in other fonts.
    if (themes.IsStandIn() && writers_.document.GetSummaryProperties().GetGivenByFile() &&
        !HasDrawnShape(writers_.document))
        return nullptr;
    // Set after both early returns, so the flag is raised only when a theme writer is really
    // handed out.
    writers_.context.hasTheme = true;
    return std::make_unique<ThemeFileExporter>(writers_.document, drawings_.GetFormatExporter(),
                                               writers_.xml);
}

// Of the writers made here, this is the only one that is given the progress object.
DocxStoryParts::Part DocxStoryExporters::MakeDocument() {
    return std::make_unique<DocumentFileExporter>(writers_, progress_);
}

DocxStoryParts::Part DocxStoryExporters::MakeComments() {
    return std::make_unique<CommentFileExporter>(writers_);
}

// One writer class serves both kinds of notes; the flag tells them apart.
DocxStoryParts::Part DocxStoryExporters::MakeNotes(bool footnotes) {
    return std::make_unique<FtnEdnFileExporter>(writers_, footnotes);
}

DocxStoryParts::Part DocxStoryExporters::MakeHeaderFooter(bool header, int storyId) {
    return std::make_unique<HeaderFooterFileExporter>(writers_, header, storyId);
}

DocxStoryParts::Part DocxStoryExporters::MakeNumbering() {
    return std::make_unique<NumberingFileExporter>(writers_.document, writers_.context, styleIds_,
                                                   formats_, writers_.xml);
}

// Gets the collected styles in use as well as the ids, which the numbering writer does without.
DocxStoryParts::Part DocxStoryExporters::MakeStyles() {
    return std::make_unique<StyleFileExporter>(writers_.document, used_, styleIds_, formats_,
                                               writers_.xml);
}

}  // namespace qro_write_filter
