#pragma once

namespace qro_write_filter {

struct DocImportContext;

class DocFonts {
public:
    // Makes the fonts of the file known, and the context learns which ones stand for its numbers.
    static void Read(DocImportContext& context);
};

}  // namespace qro_write_filter
