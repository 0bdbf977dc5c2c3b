#pragma once

namespace qro_text {
class RunFormat;
}

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// Turns the formats of characters into modifiers.
class RunPropertiesWriter {
public:
    explicit RunPropertiesWriter(DocExportContext& context) : context_(context) {}

    // Appends what the format itself sets. That takes at most 235 bytes, so that there is room for
    // what else a character says.
    void Write(const qro_text::RunFormat& format, PrlWriter& list) const;

private:
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter
