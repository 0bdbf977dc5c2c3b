/*
 * Declares the one object that makes the text, style, list and theme writers of a save and holds
 * what they share. Footnotes and endnotes go through one private method, headers and footers
 * through another, with a flag for the kind. The shared members live as long as this object.
 */
#pragma once

#include "write/filter/StyleCollector.h"
#include "write/filter/docx/write/DocxStoryParts.h"
#include "write/filter/docx/write/drawings/DrawingExporter.h"
#include "write/filter/docx/write/formats/FormatFileExporter.h"
#include "write/filter/docx/write/story/ContentFileExporter.h"
#include "write/filter/docx/write/styles/StyleIds.h"

namespace qro_write_filter {

class DocxExporter;

// The writers of a document's text, styles, lists and theme, and what they share in a save.
class DocxStoryExporters final : public DocxStoryParts {
public:
    DocxStoryExporters(qro_write::Document& document, DocxExportContext& context,
                       qro_xml::XMLWriter& xml, DocxExporter& progress);

    Part MakeTheme() override;
    Part MakeDocument() override;
    Part MakeComments() override;
    Part MakeFootnotes() override { return MakeNotes(true); }
    Part MakeEndnotes() override { return MakeNotes(false); }
    Part MakeHeader(int storyId) override { return MakeHeaderFooter(true, storyId); }
    Part MakeFooter(int storyId) override { return MakeHeaderFooter(false, storyId); }
    Part MakeNumbering() override;
    Part MakeStyles() override;

private:
    Part MakeNotes(bool footnotes);
    Part MakeHeaderFooter(bool header, int storyId);

    DocxExporter& progress_;
    // From here on the order of the members matters, as they are initialized in it: the formats
    // use the style ids, and the last member bundles the formats and drawings.
    const StyleIds styleIds_;
    const StyleCollector used_;
    FormatFileExporter formats_;
    DrawingExporter drawings_;
    const StoryWriters writers_;
};

}  // namespace qro_write_filter
