#pragma once

#include "write/model/resolvers/RunFormatResolver.h"

namespace qro_text {
class Border;
class RunFonts;
class RunFormat;
}  // namespace qro_text
namespace qro_common {
class RunLanguage;
}

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// Turns the formats of characters into modifiers.
class RunPropertiesWriter {
public:
    explicit RunPropertiesWriter(DocExportContext& context);

    // Appends what the format itself sets. That takes at most 235 bytes, so that there is room for
    // what else a character says.
    void Write(const qro_text::RunFormat& format, PrlWriter& list) const;

private:
    void WriteColor(const qro_text::RunFormat& format, PrlWriter& list) const;
    void WriteUnderline(const qro_text::RunFormat& format, PrlWriter& list) const;
    void WriteFonts(const qro_text::RunFonts& fonts, PrlWriter& list) const;
    void WriteBorder(const qro_text::Border& border, PrlWriter& list) const;

    DocExportContext& context_;
    // Knows which fonts the theme stands for.
    const RunFormatResolver theme_;
};

}  // namespace qro_write_filter
