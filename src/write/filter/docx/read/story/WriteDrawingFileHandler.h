#pragma once

#include <memory>
#include <string>

#include "drawing/filter/drawingml/DrawingFileHandler.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_write {
class WriteTextBox;
}

namespace qro_write_filter {

class DocxFilterContext;

// Reads the drawing of a diagram: the text of each shape becomes a story.
class WriteDrawingFileHandler : public qro_drawing_filter::DrawingFileHandler {
public:
    WriteDrawingFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                            qro_drawing_filter::DrawingMLFilterContext& drawingContext,
                            qro_write::Document& document, DocxFilterContext& context);
    ~WriteDrawingFileHandler() override;

    void EndDocument() override;
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string& text) override;
    QRO_DOCX_START(TxBody) override;
    QRO_DOCX_END(TxBody) override;
    void StarP(std::u16string& prefix, std::u16string& localName,
               XMLAttributes& attributes) override;
    QRO_DOCX_END(P) override;
    QRO_DOCX_START(Br) override;
    QRO_DOCX_START(EndParaRPr) override;
    QRO_DOCX_END(EndParaRPr) override;
    QRO_DOCX_START(Ppr) override;
    QRO_DOCX_END(Ppr) override;
    QRO_DOCX_START(R) override;
    QRO_DOCX_START(Rpr) override;
    QRO_DOCX_END(Rpr) override;
    QRO_DOCX_START(BuChar) override;

protected:
    // Texts have fills and effects of their own, which aren't those of the shape around them. Only
    // the colour of a run is kept.
    qro_drawing::Shape* GetFormattedShape() const override;
    void TakeFill(const qro_common::FillFormat& fill) override;

private:
    void StartRunProperties(const XMLAttributes& attributes);
    int EndRunProperties();
    // The colour that the shape gives to text without one. Other programs don't look for it in
    // groups, as which diagrams are saved.
    void TakeColorOfShape();
    void SetColor(const qro_common::Color& color);
    void SetStrikeType(const std::u16string& value);
    void CloseParagraph();
    void CloseTextBody();

    qro_write::Document& document_;
    DocxFilterContext& importContext_;
    std::unique_ptr<qro_write::WriteTextBox> textBox_;    // until a shape takes it
    qro_write::Story* story_ = nullptr;                   // null outside a text body
    std::unique_ptr<qro_text::ParagraphNode> paragraph_;  // while it is read
    int paragraphMarkFormatIndex_ = -1;
    int runFormatIndex_ = -1;
    bool inRunProperties_ = false;
    bool inUnderline_ = false;
    // Character data counts only inside "t".
    bool inText_ = false;
    qro_text::RunFormat runFormat_;
    qro_text::ParagraphFormat paragraphFormat_;
};

// As it was called before.
using WriteDrawingFileHanler = WriteDrawingFileHandler;

}  // namespace qro_write_filter
