#pragma once

namespace qro_write_filter {

struct DocImportContext;

class DocStyles {
public:
    // Reads the style sheet into the document. The context learns which styles stand for the file's
    // numbers, and which lists they belong to.
    static void Read(DocImportContext& context);
};

}  // namespace qro_write_filter
