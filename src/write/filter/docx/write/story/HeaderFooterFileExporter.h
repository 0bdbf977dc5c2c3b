#pragma once

#include "write/filter/docx/write/story/ContentFileExporter.h"

namespace qro_write_filter {

// Writes one header or footer.
class HeaderFooterFileExporter final : public ContentFileExporter {
public:
    HeaderFooterFileExporter(const StoryWriters& writers, bool header, int storyId);

    void ExportPart() override;

private:
    const int storyId_;
};

}  // namespace qro_write_filter
