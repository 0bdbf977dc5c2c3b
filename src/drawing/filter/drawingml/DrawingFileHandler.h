/*
 * Joins two bases: OpenXMLSourceHandler, whose tag callbacks are overridden here, and
 * DrawingMLHandler, which makes shapes from the elements that aren't text. Most text operations
 * are empty, so that a derived reader overrides just those it needs and a drawing can also be read
 * without its text. Percentages of spacing are the exception: they are kept in a member for the
 * derived reader.
 */
#pragma once

#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "openxml/OpenXMLSourceHandler.h"

namespace qro_drawing_filter {

// Reads the drawing part of a diagram into one group shape. The text of the shapes is left to a
// derived reader, which overrides the operations of the text elements.
class DrawingFileHandler : public qro_filter_import_openxml::OpenXMLSourceHandler,
                           public DrawingMLHandler {
public:
    // Set the drawing container before Handle.
    DrawingFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                       DrawingMLFilterContext& context);

    // There is nothing to do around the document, because the result is stored when the drawing
    // element ends.
    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string& prefix, std::u16string& localName,
                  Attributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

    // The operations from here on are reached through the table of text elements in the source
    // file. A new one is not called until it has a row there.
    virtual void StartTxBody(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndTxBody(std::u16string&, std::u16string&) {}
    virtual void StartLstStyle(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndLstStyle(std::u16string&, std::u16string&) {}
    // The table refers to this spelling. An override under another name would not be called for a
    // paragraph.
    virtual void StarP(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndP(std::u16string&, std::u16string&) {}
    virtual void StartDefPpr(std::u16string&, std::u16string&, Attributes&) {}
    // The levels report no end. A reader that keeps state for a level has to finish it when the
    // next one starts or in EndLstStyle.
    virtual void StartLvl1pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl2pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl3pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl4pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl5pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl6pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl7pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl8pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartLvl9pPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartBr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartEndParaRPr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndEndParaRPr(std::u16string&, std::u16string&) {}
    virtual void StartFld(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartPpr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndPpr(std::u16string&, std::u16string&) {}
    virtual void StartR(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartRpr(std::u16string&, std::u16string&, Attributes&) {}
    virtual void EndRpr(std::u16string&, std::u16string&) {}
    // These three report their end only. The value stands in an element inside them and is read
    // first; the end then tells which spacing it was meant for.
    virtual void EndLnSpc(std::u16string&, std::u16string&) {}
    virtual void EndSpcAft(std::u16string&, std::u16string&) {}
    virtual void EndSpcBef(std::u16string&, std::u16string&) {}
    // Not empty, unlike its neighbours: an override has to call this one or set the percentage
    // itself.
    virtual void StartSpcPct(std::u16string&, std::u16string&, Attributes& attributes);
    // Doesn't touch the percentage, so a derived reader has to remember by itself which of the two
    // units came last.
    virtual void StartSpcPts(std::u16string&, std::u16string&, Attributes&) {}
    virtual void StartBuChar(std::u16string&, std::u16string&, Attributes&) {}

    // Files the finished group under the name of the part.
    void EndDrawing(std::u16string& prefix, std::u16string& localName);

protected:
    // The text gets automatic margins.
    void CompleteTextFormat(qro_drawing::TextFormat& format) override {
        format.SetDiagramText(true);
    }

    // From the latest spcPct, in the unit of the file. Nothing here resets it between paragraphs.
    unsigned int spacingPercentage_ = 0;
};

}  // namespace qro_drawing_filter
