#include "write/filter/docx/write/story/FtnEdnFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/Document.h"
#include "write/model/annotations/Note.h"

namespace qro_write_filter {

using qro_xml::XMLElement;

FtnEdnFileExporter::FtnEdnFileExporter(const StoryWriters& writers, bool footnotes)
    : CommentedFileExporter(footnotes ? "w:footnotes" : "w:endnotes", writers),
      footnotes_(footnotes),
      element_(footnotes ? "w:footnote" : "w:endnote") {}

void FtnEdnFileExporter::ExportPart() {
    StartDocument();
    ExportSeparator("separator", -1);
    ExportSeparator("continuationSeparator", 0);
    int id = 0;
    for (const qro_write::Note* note : footnotes_ ? context_.footnotes : context_.endnotes) {
        const XMLElement element(xml_, element_, "w:id", ++id);
        ExportStory(document_.GetStory(note->GetId()));
    }
    EndDocument();
}

void FtnEdnFileExporter::ExportSeparator(std::string_view type, int id) {
    constexpr int SINGLE_LINE = 240;
    const XMLElement element(xml_, element_, "w:type", type, "w:id", id);
    const XMLElement paragraph(xml_, "w:p");
    {
        const XMLElement properties(xml_, "w:pPr");
        xml_.Empty("w:spacing", "w:after", 0, "w:line", SINGLE_LINE, "w:lineRule", "auto");
    }
    const XMLElement run(xml_, "w:r");
    xml_.Empty(id < 0 ? "w:separator" : "w:continuationSeparator");
}

}  // namespace qro_write_filter
