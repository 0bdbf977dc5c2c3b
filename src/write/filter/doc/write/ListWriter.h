#pragma once

namespace qro_write_filter {

class DocExportContext;

// Writes the lists: their definitions, the lists themselves, and what else the file says of them.
class ListWriter {
public:
    explicit ListWriter(DocExportContext& context) : context_(context) {}

    void Write();

private:
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter
