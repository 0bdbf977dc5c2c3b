/*
 * Leads each XML element of a shape's formatting to the method that reads it. Find looks the local
 * name up in one table; StartFormatElement then runs the start handler of the row with the
 * attributes, and EndFormatElement runs its end handler. The handlers share work_, which holds the
 * records whose elements are open, so starts and ends have to arrive in document order. While a
 * colour is open, starts bypass the table and go to HandleEffectClr.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

namespace qro_drawing_filter {

// Only the local name counts, so elements of different namespaces, such as blip and svgBlip, stand
// in the same table. The callers ignore an element for which this returns null.
const ShapeFormatReader::Element* ShapeFormatReader::Find(std::u16string_view localName) {
    using Reader = ShapeFormatReader;
    // The table is static, so the row that is returned stays valid after the call. A row may lack
    // either handler: lin has no end handler, and custDash has no start handler. Rows may also
    // share handlers, as effectDag is read like effectLst. StartColorOf merely notes what the
    // colour inside the element is for, so it has to run before that colour is read.
    static constexpr Element ELEMENTS[] = {
        {u"srgbClr", &Reader::StartSrgbClr, &Reader::EndColor},
        {u"schemeClr", &Reader::StartSchemeClr, &Reader::EndColor},
        {u"prstClr", &Reader::StartPrstClr, &Reader::EndColor},
        {u"sysClr", &Reader::StartSysClr, &Reader::EndColor},
        {u"scrgbClr", &Reader::StartScrgbClr, &Reader::EndColor},
        {u"hslClr", &Reader::StartHslClr, &Reader::EndColor},

        {u"fill", &Reader::StartFill},
        {u"solidFill", &Reader::StartSolidFill, &Reader::CloseFill},
        {u"noFill", &Reader::StartNoFill, &Reader::CloseFill},
        {u"pattFill", &Reader::StartPattFill, &Reader::EndPattFill},
        {u"fgClr", &Reader::StartColorOf<ColorTarget::PATTERN_FORE>, &Reader::EndColorOf},
        {u"bgClr", &Reader::StartColorOf<ColorTarget::PATTERN_BACK>, &Reader::EndColorOf},
        {u"gradFill", &Reader::StartGradFill, &Reader::EndGradFill},
        {u"gs", &Reader::StartGs, &Reader::EndColorOf},
        {u"lin", &Reader::StartLin},
        {u"path", &Reader::StartGradientPath},
        {u"fillToRect", &Reader::StartFillToRect},
        {u"tileRect", &Reader::StartTileRect},

        {u"blipFill", &Reader::StartBlipFill, &Reader::EndBlipFill},
        {u"blip", &Reader::StartBlip},
        {u"svgBlip", &Reader::StartSvgBlip},
        {u"srcRect", &Reader::StartSrcRect},
        {u"stretch", &Reader::StartStretch},
        {u"fillRect", &Reader::StartFillRect},
        {u"tile", &Reader::StartTile},
        {u"duotone", &Reader::StartDuotone, &Reader::EndDuotone},
        {u"grayscl", &Reader::StartGrayScl},
        {u"biLevel", &Reader::StartBiLevel},
        {u"lum", &Reader::StartLum},
        {u"alphaModFix", &Reader::StartAlphaModFix},
        {u"clrChange", &Reader::StartClrChange, &Reader::EndClrChange},
        {u"clrFrom", &Reader::StartColorOf<ColorTarget::CHANGED_FROM>, &Reader::EndColorOf},
        {u"clrTo", &Reader::StartColorOf<ColorTarget::CHANGED_TO>, &Reader::EndColorOf},
        {u"imgLayer", &Reader::StartImgLayer, &Reader::EndImgLayer},
        {u"brightnessContrast", &Reader::StartBrightnessContrast},

        {u"ln", &Reader::StartLn, &Reader::EndLn},
        {u"prstDash", &Reader::StartPrstDash},
        {u"custDash", nullptr, &Reader::EndCustDash},
        {u"ds", &Reader::StartDs},
        {u"miter", &Reader::StartMiter},
        {u"bevel", &Reader::StartBevel},
        {u"round", &Reader::StartRound},
        {u"headEnd", &Reader::StartHeadEnd},
        {u"tailEnd", &Reader::StartTailEnd},

        {u"effectLst", &Reader::StartEffectLst},
        {u"effectDag", &Reader::StartEffectLst},
        {u"outerShdw", &Reader::StartOuterShdw, &Reader::EndOuterShdw},
        {u"innerShdw", &Reader::StartInnerShdw, &Reader::EndInnerShdw},
        {u"glow", &Reader::StartGlow, &Reader::EndGlow},
        {u"softEdge", &Reader::StartSoftEdge, &Reader::EndSoftEdge},
        {u"reflection", &Reader::StartReflection, &Reader::EndReflection},

        {u"scene3d", &Reader::StartScene3d, &Reader::EndScene3d},
        {u"camera", &Reader::StartCamera, &Reader::EndCamera},
        {u"lightRig", &Reader::StartLightRig},
        {u"rot", &Reader::StartRot},
        {u"anchor", &Reader::StartAnchor},
        {u"norm", &Reader::StartNorm},
        {u"up", &Reader::StartUp},
        {u"sp3d", &Reader::StartSp3d, &Reader::EndSp3d},
        {u"bevelT", &Reader::StartBevelT},
        {u"bevelB", &Reader::StartBevelB},
        {u"extrusionClr", &Reader::StartColorOf<ColorTarget::EXTRUSION>, &Reader::EndColorOf},
        {u"contourClr", &Reader::StartColorOf<ColorTarget::CONTOUR>, &Reader::EndColorOf},

        {u"style", &Reader::StartStyle},
        {u"lnRef", &Reader::StartLnRef, &Reader::EndColorOf},
        {u"fillRef", &Reader::StartFillRef, &Reader::EndColorOf},
        {u"effectRef", &Reader::StartEffectRef, &Reader::EndEffectRef},
        {u"fontRef", &Reader::StartFontRef, &Reader::EndColorOf},
    };
    return FindElement(ELEMENTS, localName);
}

void ShapeFormatReader::StartFormatElement(std::u16string_view localName,
                                           const Attributes& attributes) {
    // In a colour there is nothing else.
    if (work_.color) {
        // The table must not be asked here, because names overlap: lum inside a colour alters that
        // colour, while the row for lum is about a picture. No start handler runs as long as
        // work_.color is set, so it has to be emptied when the colour ends.
        HandleEffectClr(localName, attributes);
        return;
    }
    const Element* element = Find(localName);
    // Both tests are needed. An unknown element has no row, and custDash has a row whose start is
    // null; calling through a null member pointer is undefined.
    if (element && element->start)
        (this->*element->start)(attributes);
}

// There is no test for an open colour here, since the end of the colour itself must reach EndColor
// through the table. The ends of the elements inside a colour are looked up too: lum finds its
// row, which has no end handler, and nothing happens. Before giving a row an end handler, check
// whether its name can also occur inside a colour.
void ShapeFormatReader::EndFormatElement(std::u16string_view localName) {
    const Element* element = Find(localName);
    if (element && element->end)
        (this->*element->end)();
}

}  // namespace qro_drawing_filter
