#pragma once

namespace qro_write_filter {

class DocExportContext;

// Writes the style sheet.
class StyleSheetWriter {
public:
    explicit StyleSheetWriter(DocExportContext& context) : context_(context) {}

    // Gives all styles that the file holds their numbers. Comes before anything refers to them.
    void SetStyleNumbers();
    void Write();

private:
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter
