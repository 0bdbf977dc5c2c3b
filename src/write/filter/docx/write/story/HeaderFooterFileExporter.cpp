#include "write/filter/docx/write/story/HeaderFooterFileExporter.h"

#include "write/model/Document.h"

namespace qro_write_filter {

HeaderFooterFileExporter::HeaderFooterFileExporter(const StoryWriters& writers, bool header,
                                                   int storyId)
    : ContentFileExporter(header ? "w:hdr" : "w:ftr", writers), storyId_(storyId) {}

void HeaderFooterFileExporter::ExportPart() {
    StartDocument();
    ExportStory(document_.GetStory(storyId_));
    EndDocument();
}

}  // namespace qro_write_filter
