#pragma once

namespace qro_write_filter {

class DocExportContext;

// Writes the settings of the document, and the tables that the session has kept from the DOC file
// that it opened.
class DocSettingsWriter {
public:
    static void Write(DocExportContext& context);
};

}  // namespace qro_write_filter
