#pragma once

#include <cstdint>
#include <vector>

#include "write/filter/doc/FIB.h"
#include "write/model/Forward.h"

namespace qro_base {
class SeekableOutputStream;
}

namespace qro_write_filter {

class DocExportContext;
class DocTextWriter;

// The shapes of the document. Those that float are collected while the text is written.
class DrawingTables {
public:
    explicit DrawingTables(DocExportContext& context) : context_(context) {}

    // Writes what stands for a shape in the line: a picture, or a field around a shape.
    void WriteInline(const qro_write::ShapeNode& node, DocTextWriter& text);
    // The part is the main text or that of the headers, and the position counts from its start. The
    // character there is written already.
    void AddFloating(const qro_write::ShapeNode& node, FIB::TEXT part, uint32_t position);

    // The texts of the boxes whose shapes stand in the main text or in the headers, as the file
    // orders them. Complete when that part is written.
    std::vector<const qro_write::Story*> GetTexts(FIB::TEXT part) const;
    // In the order of the texts. The end counts from the start of the part with the text boxes.
    void AddText(FIB::TEXT part, uint32_t end);

    // Comes after the text. The pictures go where the main stream stands. False when it fails.
    bool Write(qro_base::SeekableOutputStream& main);

private:
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter
