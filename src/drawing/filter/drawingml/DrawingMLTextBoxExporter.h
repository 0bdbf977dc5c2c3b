#pragma once

namespace qro_drawing {
class ClientTextbox;
}

namespace qro_drawing_filter {

// Writes the text of shapes. The writer of stories implements it.
class DrawingMLTextBoxExporter {
public:
    virtual ~DrawingMLTextBoxExporter() = default;

    // The whole content element.
    virtual void ExportTxbxContent(const qro_drawing::ClientTextbox& textBox) = 0;
};

}  // namespace qro_drawing_filter
