/*
 * Fills the element table with rows that pass elements on to the DrawingML, VML and math handlers.
 * The Start and End templates take a handler method as a compile-time argument, so an
 * instantiation fits the table and makes the call only when the handler exists. Names that
 * vocabularies share get methods of their own, which choose by prefix, by IsInDrawingML or by
 * whether run properties are open. An equation also sets a target paragraph and the math mode,
 * which its end tags check, so starts and ends must stay paired. Run properties of equations are
 * stored in formats_.mathRun.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "math/filter/OMathFilterContext.h"
#include "math/filter/OMathHandler.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/DocxFilterContext.h"

namespace qro_write_filter {

using qro_drawing_filter::DrawingMLHandler;
using qro_drawing_filter::VMLHandler;
using qro_math_filter::OMathHandler;

namespace {

// The effects that later versions of the format added to runs.
bool IsTextEffect(const std::u16string& prefix) {
    return prefix == u"w14";
}

}  // namespace

// Operation is a pointer to a method of DrawingMLHandler, fixed at compile time.
// StartDrawingML<&DrawingMLHandler::StartSpTree> is thus an ordinary method of this class that a
// row of the table can point at. When there is no handler, the element is skipped without an
// error.
template <auto Operation>
void ContentFileHandler::StartDrawingML(std::u16string& prefix, std::u16string& localName,
                                        XMLAttributes& attributes) {
    if (drawingMLHandler_)
        (drawingMLHandler_->*Operation)(prefix, localName, attributes);
}

template <auto Operation>
void ContentFileHandler::EndDrawingML(std::u16string& prefix, std::u16string& localName) {
    if (drawingMLHandler_)
        (drawingMLHandler_->*Operation)(prefix, localName);
}

template <auto Operation>
void ContentFileHandler::StartVML(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    if (vmlHandler_)
        (vmlHandler_->*Operation)(prefix, localName, attributes);
}

template <auto Operation>
void ContentFileHandler::EndVML(std::u16string& prefix, std::u16string& localName) {
    if (vmlHandler_)
        (vmlHandler_->*Operation)(prefix, localName);
}

template <auto Operation>
void ContentFileHandler::StartMath(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    if (oMathHandler_)
        (oMathHandler_->*Operation)(prefix, localName, attributes);
}

template <auto Operation>
void ContentFileHandler::EndMath(std::u16string& prefix, std::u16string& localName) {
    if (oMathHandler_)
        (oMathHandler_->*Operation)(prefix, localName);
}

// The run properties inside the element are those of the object's own characters.
template <auto Operation>
void ContentFileHandler::EndMathProperties(std::u16string& prefix, std::u16string& localName) {
    if (!oMathHandler_)
        return;
    (oMathHandler_->*Operation)(prefix, localName);
    // Runs after the end operation, because the format goes to whichever math node the handler
    // holds as the last one at that moment, and the operation may change which node that is.
    oMathHandler_->SetFormatIndexOfLastMathNode(state_.runFormatIndex);
}

template <auto Operation>
void ContentFileHandler::StartEffect(std::u16string& prefix, std::u16string& localName,
                                     XMLAttributes& attributes) {
    // Inside run properties an effect is counted and not passed on: an effectLst that holds a glow
    // takes runEffectDepth_ from 0 to 1 to 2, and the two ends bring it back to 0. Elsewhere the
    // effect goes to the DrawingML handler.
    if (state_.insideRunProperties)
        ++runEffectDepth_;
    else
        StartDrawingML<Operation>(prefix, localName, attributes);
}

template <auto Operation>
void ContentFileHandler::EndEffect(std::u16string& prefix, std::u16string& localName) {
    // Asks the same question as StartEffect, so insideRunProperties must have the same value at
    // both tags. Otherwise the count stays raised, or the handler gets an end without a start. The
    // test for a count above zero keeps a stray end from making it negative.
    if (!state_.insideRunProperties)
        EndDrawingML<Operation>(prefix, localName);
    else if (runEffectDepth_ > 0)
        --runEffectDepth_;
}

void ContentFileHandler::AddHandOffElements() {
    using Reader = ContentFileHandler;
// An empty char16_t literal next to the quoted name makes the whole key UTF-16. With spTree and
// SpTree the row is u"spTree", StartSpTree and EndSpTree. Vocabulary selects the template, whose
// handler must be of the class given as Handler.
#define QRO_ROW(Vocabulary, Handler, name, Name)                   \
    {u"" #name, &Reader::Start##Vocabulary<&Handler::Start##Name>, \
     &Reader::End##Vocabulary<&Handler::End##Name>},
#define QRO_START_ROW(Vocabulary, Handler, name, Name) \
    {u"" #name, &Reader::Start##Vocabulary<&Handler::Start##Name>},
// The end method is the third member of a row, so nullptr has to hold the place of the start. A
// row with a start alone can simply stop after it.
#define QRO_END_ROW(Vocabulary, Handler, name, Name) \
    {u"" #name, nullptr, &Reader::End##Vocabulary<&Handler::End##Name>},

// These macros fix the vocabulary and the handler, which leaves the two parameters that the lists
// of elements below supply when they are given a macro to apply.
#define QRO_DRAWINGML(name, Name) QRO_ROW(DrawingML, DrawingMLHandler, name, Name)
#define QRO_DRAWINGML_START(name, Name) QRO_START_ROW(DrawingML, DrawingMLHandler, name, Name)
#define QRO_DRAWINGML_END(name, Name) QRO_END_ROW(DrawingML, DrawingMLHandler, name, Name)
// Goes through StartEffect and EndEffect, since the same names occur in the properties of runs and
// in those of shapes.
#define QRO_EFFECT(name, Name)                                        \
    {u"" #name, &Reader::StartEffect<&DrawingMLHandler::Start##Name>, \
     &Reader::EndEffect<&DrawingMLHandler::End##Name>},
#define QRO_VML(name, Name) QRO_ROW(VML, VMLHandler, name, Name)
#define QRO_VML_START(name, Name) QRO_START_ROW(VML, VMLHandler, name, Name)
#define QRO_VML_END(name, Name) QRO_END_ROW(VML, VMLHandler, name, Name)
#define QRO_MATH(name, Name) QRO_ROW(Math, OMathHandler, name, Name)
#define QRO_MATH_START(name, Name) QRO_START_ROW(Math, OMathHandler, name, Name)
// Differs from QRO_MATH only in its end, which also gives the math node its character format.
#define QRO_MATH_PROPERTIES(name, Name)                         \
    {u"" #name, &Reader::StartMath<&OMathHandler::Start##Name>, \
     &Reader::EndMathProperties<&OMathHandler::End##Name>},

    // clang-format off
    elements_.Add({
        QRO_DRAWINGML_SHAPE_ELEMENTS(QRO_DRAWINGML)
        QRO_DRAWINGML_ELEMENTS(QRO_DRAWINGML)
        QRO_DRAWINGML_EMPTY_ELEMENTS(QRO_DRAWINGML_START)
        QRO_DRAWINGML(spTree, SpTree)
        QRO_DRAWINGML_END(solidFill, SolidFill)
        QRO_DRAWINGML_END(blipFill, BlipFill)
        QRO_DRAWINGML_END(gradFill, GradFill)
        QRO_DRAWINGML_END(bodyPr, BodyPr)
        QRO_DRAWINGML_END(srgbClr, SrgbClr)
        QRO_DRAWINGML_END(schemeClr, SchemeClr)
        // Where these start, the shape also gets its place in the text.
        QRO_DRAWINGML_END(sp, Sp)
        QRO_DRAWINGML_END(wsp, Sp)
        QRO_DRAWINGML_END(grpSp, GrpSp)
        QRO_DRAWINGML_END(wgp, GrpSp)
        QRO_DRAWINGML_END(wpc, GrpSp)
        QRO_DRAWINGML_END(lockedCanvas, GrpSp)
        QRO_DRAWINGML_END(pic, Pic)
        QRO_DRAWINGML_END(chart, Chart)
    });
    elements_.Add({
        QRO_VML_SHAPE_ELEMENTS(QRO_VML)
        QRO_VML_ELEMENTS(QRO_VML)
        QRO_VML_EMPTY_ELEMENTS(QRO_VML_START)
        QRO_VML(group, Group)
        QRO_VML_START(textbox, TextBox)
        QRO_VML_START(wrap, Wrap)
    });
    // The rows for lit, nor, scr and sty need no end method, because their start stores the whole
    // value at once.
    elements_.Add({
        QRO_MATH_PROPERTIES_ELEMENTS(QRO_MATH_PROPERTIES)
        QRO_MATH_ELEMENTS(QRO_MATH)
        QRO_MATH_EMPTY_ELEMENTS(QRO_MATH_START)
        {u"oMathPara", &Reader::StartOMathPara, &Reader::EndOMathPara},
        {u"oMath", &Reader::StartOMath, &Reader::EndOMath},
        {u"lit", &Reader::StartLit},
        {u"nor", &Reader::StartNor},
        {u"scr", &Reader::StartScr},
        {u"sty", &Reader::StartSty},
    });
    // Outside run properties, effectLst and props3d both run the ExtLst methods of the handler.
    // They have rows of their own because inside run properties they must be counted like the
    // other effects.
    elements_.Add({
        QRO_EFFECT(glow, Glow)
        QRO_EFFECT(reflection, Reflection)
        QRO_EFFECT(effectLst, ExtLst)
        QRO_EFFECT(props3d, ExtLst)
        QRO_EFFECT(ln, Ln)
        {u"shadow", &Reader::StartShadow, &Reader::EndShadow},
    });
    // One handler method cannot serve these names, as the vocabulary is known only when the
    // element is read. The prefix decides for f, bar and pos, the kind of drawing that is open for
    // fill, path and rect.
    elements_.Add({
        {u"f", &Reader::StartF, &Reader::EndF},
        {u"bar", &Reader::StartBar, &Reader::EndBar},
        {u"pos", &Reader::StartPos},
        {u"fill", &Reader::StartFill, &Reader::EndFill},
        {u"path", &Reader::StartPath, &Reader::EndPath},
        {u"rect", &Reader::StartRect, &Reader::EndRect},
    });
    // clang-format on

#undef QRO_MATH_PROPERTIES
#undef QRO_MATH_START
#undef QRO_MATH
#undef QRO_VML_END
#undef QRO_VML_START
#undef QRO_VML
#undef QRO_EFFECT
#undef QRO_DRAWINGML_END
#undef QRO_DRAWINGML_START
#undef QRO_DRAWINGML
#undef QRO_END_ROW
#undef QRO_START_ROW
#undef QRO_ROW
}

// The shadow of a run is on or off, or an effect with a colour; elsewhere it is that of a shape.
void ContentFileHandler::StartShadow(std::u16string& prefix, std::u16string& localName,
                                     XMLAttributes& attributes) {
    // The place is tested before the prefix, so a shadow outside run properties goes to VML
    // whatever its prefix is. Inside them, w14 marks an effect that is only counted, and any other
    // prefix sets the shadow of the run on or off.
    if (!state_.insideRunProperties)
        StartVML<&VMLHandler::StartShadow>(prefix, localName, attributes);
    else if (IsTextEffect(prefix))
        ++runEffectDepth_;
    else
        formats_.run.SetShadow(GetOnOff(attributes));
}

void ContentFileHandler::EndShadow(std::u16string& prefix, std::u16string& localName) {
    // An on or off shadow did not raise the count at its start, so its end must not lower it.
    // Without the test of the prefix it would close an effect that is still open around it.
    if (!state_.insideRunProperties)
        EndVML<&VMLHandler::EndShadow>(prefix, localName);
    else if (IsTextEffect(prefix) && runEffectDepth_ > 0)
        --runEffectDepth_;
}

void ContentFileHandler::StartOMathPara(std::u16string& prefix, std::u16string& localName,
                                        XMLAttributes& attributes) {
    // Without a paragraph the equations have no place to go, so no target is set here.
    // EndOMathPara looks for that target and skips its work when there is none.
    if (!oMathHandler_ || !GetParagraph())
        return;
    oMathHandler_->SetTargetParagraph(GetParagraph());
    // Tells EndOMath to keep the target. With two oMath elements in one oMathPara, the first end
    // would otherwise clear it, and the second equation would be taken for one that stands alone.
    oMathHandler_->SetMathParagraphOpen(true);
    oMathHandler_->StartOMathPara(prefix, localName, attributes);
}

void ContentFileHandler::EndOMathPara(std::u16string& prefix, std::u16string& localName) {
    if (!oMathHandler_ || !oMathHandler_->GetTargetParagraph())
        return;
    oMathHandler_->EndOMathPara(prefix, localName);
    // Cleared only after the handler has finished with it. A target left behind would make a later
    // oMath look as if it were still inside this paragraph of equations.
    oMathHandler_->SetTargetParagraph(nullptr);
}

// An equation inside a paragraph of equations stands in the paragraph that was open when that
// began.
void ContentFileHandler::StartOMath(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    if (!oMathHandler_ || !GetParagraph())
        return;
    // No target means that no oMathPara has set one, so the equation stands alone. It takes the
    // current paragraph and sets the flag to false, which also overrides a true left by an earlier
    // oMathPara.
    if (!oMathHandler_->GetTargetParagraph()) {
        oMathHandler_->SetTargetParagraph(GetParagraph());
        oMathHandler_->SetMathParagraphOpen(false);
    }
    oMathHandler_->StartOMath(prefix, localName, attributes);
    // Reached only when both the handler and a paragraph were found. EndOMath relies on this: it
    // checks the math mode and then uses oMathHandler_ without testing it again.
    frames_.SetMathMode(true);
}

void ContentFileHandler::EndOMath(std::u16string& prefix, std::u16string& localName) {
    if (!GetCurrentMathMode())
        return;
    oMathHandler_->EndOMath(prefix, localName);
    // An equation that stands alone gives up its target here. One inside an oMathPara leaves it
    // for the next equation and for EndOMathPara.
    if (!oMathHandler_->GetMathParagraphOpen())
        oMathHandler_->SetTargetParagraph(nullptr);
    frames_.SetMathMode(false);
}

void ContentFileHandler::StartF(std::u16string& prefix, std::u16string& localName,
                                XMLAttributes& attributes) {
    // The same name is a fraction in math and a formula in VML, and the prefix tells which. EndF
    // makes the same test, so both tags reach the same handler.
    if (IsMath(prefix))
        StartMath<&OMathHandler::StartF>(prefix, localName, attributes);
    else
        StartVML<&VMLHandler::StartF>(prefix, localName, attributes);
}

void ContentFileHandler::EndF(std::u16string& prefix, std::u16string& localName) {
    if (IsMath(prefix))
        EndMath<&OMathHandler::EndF>(prefix, localName);
    else
        EndVML<&VMLHandler::EndF>(prefix, localName);
}

void ContentFileHandler::StartBar(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    // With any other prefix the element is ignored and not offered to another handler.
    if (IsMath(prefix))
        StartMath<&OMathHandler::StartBar>(prefix, localName, attributes);
}

void ContentFileHandler::EndBar(std::u16string& prefix, std::u16string& localName) {
    if (IsMath(prefix))
        EndMath<&OMathHandler::EndBar>(prefix, localName);
}

void ContentFileHandler::StartPos(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    if (IsMath(prefix))
        StartMath<&OMathHandler::StartPos>(prefix, localName, attributes);
}

void ContentFileHandler::StartType(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    if (IsMath(prefix))
        StartMath<&OMathHandler::StartType>(prefix, localName, attributes);
}

void ContentFileHandler::StartFill(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    // The prefix plays no part here: the choice follows the drawing that is open. EndFill asks
    // again, so the answer must not change between the tags. The methods for path and rect work in
    // the same way.
    if (IsInDrawingML())
        StartDrawingML<&DrawingMLHandler::StartFill>(prefix, localName, attributes);
    else
        StartVML<&VMLHandler::StartFill>(prefix, localName, attributes);
}

void ContentFileHandler::EndFill(std::u16string& prefix, std::u16string& localName) {
    if (IsInDrawingML())
        EndDrawingML<&DrawingMLHandler::EndFill>(prefix, localName);
    else
        EndVML<&VMLHandler::EndFill>(prefix, localName);
}

void ContentFileHandler::StartPath(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    if (IsInDrawingML())
        StartDrawingML<&DrawingMLHandler::StartPath>(prefix, localName, attributes);
    else
        StartVML<&VMLHandler::StartPath>(prefix, localName, attributes);
}

void ContentFileHandler::EndPath(std::u16string& prefix, std::u16string& localName) {
    if (IsInDrawingML())
        EndDrawingML<&DrawingMLHandler::EndPath>(prefix, localName);
    else
        EndVML<&VMLHandler::EndPath>(prefix, localName);
}

void ContentFileHandler::StartRect(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    if (IsInDrawingML())
        StartDrawingML<&DrawingMLHandler::StartRect>(prefix, localName, attributes);
    else
        StartVML<&VMLHandler::StartRect>(prefix, localName, attributes);
}

void ContentFileHandler::EndRect(std::u16string& prefix, std::u16string& localName) {
    if (IsInDrawingML())
        EndDrawingML<&DrawingMLHandler::EndRect>(prefix, localName);
    else
        EndVML<&VMLHandler::EndRect>(prefix, localName);
}

// The properties of a run in an equation.

void ContentFileHandler::StartLit(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The element alone means on, so the value starts as true and stays so unless
    // GetAttrBooleanValue writes another one. StartNor does the same.
    bool literal = true;
    OMathHandler::GetAttrBooleanValue(attributes, literal);
    formats_.mathRun.SetLiteral(literal);
}

void ContentFileHandler::StartNor(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    bool normal = true;
    OMathHandler::GetAttrBooleanValue(attributes, normal);
    formats_.mathRun.SetNormalText(normal);
}

void ContentFileHandler::StartScr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // This is the script when the attribute supplies none. The default passes through
    // GetScriptType like a value that was read, so it must be a name which the importer knows.
    std::u16string script = u"roman";
    OMathHandler::GetAttrStringValue(attributes, script);
    formats_.mathRun.SetScript(context_.oMathContext.valueImporter.GetScriptType(script));
}

void ContentFileHandler::StartSty(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Italic is the default style, and it is converted by the same path as a style from the
    // document.
    std::u16string style = u"i";
    OMathHandler::GetAttrStringValue(attributes, style);
    formats_.mathRun.SetStyle(context_.oMathContext.valueImporter.GetStyleType(style));
}

}  // namespace qro_write_filter
