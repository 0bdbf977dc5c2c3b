#pragma once

namespace qro_write_filter {

class DocExportContext;

// Writes the fonts that something in the file refers to. Comes when nothing more will.
class FontTableWriter {
public:
    static void Write(DocExportContext& context);
};

}  // namespace qro_write_filter
