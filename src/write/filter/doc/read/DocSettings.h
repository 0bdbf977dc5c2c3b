#pragma once

namespace qro_write_filter {

struct DocImportContext;

class DocSettings {
public:
    // Reads the settings of the document, and keeps in the session what only a DOC file can hold.
    static void Read(DocImportContext& context);
};

}  // namespace qro_write_filter
