/*
 * Lists DrawingML elements as X-macros: whoever includes this passes a macro X, and a list calls
 * it once for each of its elements. The lists differ in which operations an element has, a start
 * and an end or a start alone. X gets the element's name as XML spells it and the form used inside
 * identifiers. Nothing separates the calls, so X has to bring its own semicolons or commas, and
 * one list can serve for declarations as well as for other code by element.
 */
#pragma once

// The elements of DrawingML that have operations of their own name in its handler, besides those that
// the handler declares one by one.

// clang-format off

// A start and an end. The first group makes shapes.
#define QRO_DRAWINGML_SHAPE_ELEMENTS(X)                                                           \
    X(cxnSp, CxnSp) X(graphicFrame, GraphicFrame)

// The second argument is not always the first with a capital: grayscl goes with GrayScl below, so
// X cannot derive one from the other. Which list an element is in says nothing about whether it
// has content in XML: ln and gradFill can hold children and still have only a start. Moving an
// element between lists changes which functions the handler needs. Each line but the last must end
// in a backslash, or the list stops there.
#define QRO_DRAWINGML_ELEMENTS(X)                                                                 \
    X(arcTo, ArcTo) X(avLst, AvLst) X(backdrop, Backdrop) X(bevelB, BevelB) X(bevelT, BevelT)     \
    X(blip, Blip) X(camera, Camera) X(close, Close) X(contourClr, ContourClr)                     \
    X(cubicBezTo, CubicBezTo) X(custGeom, CustGeom) X(duotone, Duotone) X(effectRef, EffectRef)   \
    X(extLst, ExtLst) X(extrusionClr, ExtrusionClr) X(fillRef, FillRef) X(fontRef, FontRef)       \
    X(gdLst, GdLst) X(glow, Glow) X(graphic, Graphic) X(graphicData, GraphicData) X(gs, Gs)       \
    X(gsLst, GsLst) X(imgEffect, ImgEffect) X(imgLayer, ImgLayer) X(imgProps, ImgProps)           \
    X(innerShdw, InnerShdw) X(lightRig, LightRig) X(lin, Lin) X(lnRef, LnRef) X(lnTo, LnTo)       \
    X(moveTo, MoveTo) X(norm, Norm) X(nvPicPr, NvPicPr) X(outerShdw, OuterShdw)                   \
    X(pathLst, PathLst) X(pattFill, PattFill) X(prstDash, PrstDash) X(prstGeom, PrstGeom)         \
    X(pt, Pt) X(quadBezTo, QuadBezTo) X(reflection, Reflection) X(rot, Rot) X(satMod, SatMod)     \
    X(scene3d, Scene3d) X(softEdge, SoftEdge) X(sp3d, Sp3d) X(spPr, SpPr) X(stretch, Stretch)     \
    X(style, Style) X(tint, Tint) X(txXfrm, TxXfrm) X(up, Up) X(xfrm, Xfrm)

// Only a start.
#define QRO_DRAWINGML_EMPTY_ELEMENTS(X)                                                           \
    X(alpha, Alpha) X(alphaMod, AlphaMod) X(alphaModFix, AlphaModFix) X(bevel, Bevel)             \
    X(bgClr, BgClr) X(biLevel, BiLevel) X(blipFill, BlipFill) X(blue, Blue) X(blueMod, BlueMod)   \
    X(blueOff, BlueOff) X(bodyPr, BodyPr) X(brightnessContrast, BrightnessContrast)               \
    X(chExt, ChExt) X(chOff, ChOff) X(cNvPicPr, CNvPicPr) X(cNvPr, CNvPr) X(cNvSpPr, CNvSpPr)     \
    X(colorTemperature, ColorTemperature) X(comp, Comp) X(ext, Ext) X(fgClr, FgClr)               \
    X(fillRect, FillRect) X(fillToRect, FillToRect) X(gamma, Gamma) X(gd, Gd)                     \
    X(gradFill, GradFill) X(gray, Gray) X(grayscl, GrayScl) X(green, Green) X(greenMod, GreenMod) \
    X(greenOff, GreenOff) X(headEnd, HeadEnd) X(hslClr, HslClr) X(hue, Hue) X(hueMod, HueMod)     \
    X(hueOff, HueOff) X(inv, Inv) X(invGamma, InvGamma) X(ln, Ln) X(lum, Lum) X(lumMod, LumMod)   \
    X(lumOff, LumOff) X(miter, Miter) X(noAutofit, NoAutofit) X(noFill, NoFill) X(off, Off)       \
    X(prstClr, PrstClr) X(red, Red) X(redMod, RedMod) X(redOff, RedOff) X(round, Round)           \
    X(sat, Sat) X(satOff, SatOff) X(saturation, Saturation) X(scrgbClr, ScrgbClr) X(shade, Shade) \
    X(sharpenSoften, SharpenSoften) X(solidFill, SolidFill) X(spAutoFit, SpAutoFit)               \
    X(spLocks, SpLocks) X(srcRect, SrcRect) X(sysClr, SysClr) X(tailEnd, TailEnd) X(tile, Tile)   \
    X(tileRect, TileRect) X(useLocalDpi, UseLocalDpi)

// clang-format on
