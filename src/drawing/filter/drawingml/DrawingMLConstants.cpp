/*
 * Holds the element and attribute names as two fixed arrays of UTF-16 literals and hands them to
 * the name tables of DrawingMLConstants. No entry states its number: the position in the array,
 * counted from 0, is the number. The order of the entries, the gaps among them and the enum in the
 * header therefore have to agree. Once the constructor has passed the arrays on, lookups go
 * through the tables.
 */
#include "drawing/filter/drawingml/DrawingMLConstants.h"

namespace qro_drawing_filter {

namespace {

// The index of an entry is the number that GetTag takes: chart is at 2, cNvPicPr at 6, ext at 13
// and graphic at 15. A nullptr keeps the place of a number without a name, so removing one would
// shift the later names down and GetTag would return wrong elements without a compile error. A
// name added at the end moves no other.
constexpr const char16_t* TAGS[] = {
    nullptr, nullptr, u"chart", nullptr, nullptr, nullptr, u"cNvPicPr", u"cNvPr",
    u"cNvSpPr", u"cxnSp", nullptr, nullptr, nullptr, u"ext", u"extLst", u"graphic",
    u"graphicData", u"graphicFrame", nullptr, u"grpSp", nullptr, nullptr, nullptr, u"ln",
    nullptr, nullptr, nullptr, u"nvPicPr", nullptr, u"pic", nullptr, nullptr, u"sp",
    u"spLocks", u"spPr", u"spTree", nullptr, u"style", nullptr, nullptr, u"txBody", u"txSp",
    nullptr, u"linkedTxbx", u"alpha", u"alphaMod", u"alphaOff", u"blue", u"blueMod",
    u"blueOff", u"comp", u"gamma", u"gray", u"green", u"greenMod", u"greenOff", u"hslClr",
    u"hue", u"hueMod", u"hueOff", u"inv", u"invGamma", u"lum", u"lumMod", u"lumOff",
    u"prstClr", u"red", u"redMod", u"redOff", u"sat", u"satMod", u"satOff", u"schemeClr",
    u"scrgbClr", u"shade", u"srgbClr", u"sysClr", u"tint", nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, u"fontRef", nullptr, nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, u"chExt", u"chOff", u"off",
    u"xfrm", u"txXfrm", nullptr, nullptr, nullptr, nullptr, u"alphaModFix", nullptr,
    nullptr, u"bevel", u"bgClr", nullptr, u"blip", u"blipFill", nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, u"effectLst", u"fgClr",
    u"fill", nullptr, u"fillRect", u"fillToRect", u"glow", u"gradFill", nullptr, u"gs",
    u"gsLst", u"headEnd", nullptr, u"innerShdw", u"lin", u"miter", u"noFill", u"outerShdw",
    u"path", u"pattFill", u"prstDash", nullptr, u"reflection", nullptr, u"round",
    u"softEdge", u"solidFill", u"srcRect", u"stretch", u"tailEnd", u"tile", u"tileRect",
    nullptr, nullptr, nullptr, nullptr, nullptr, u"effectRef", u"fillRef", nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, nullptr, u"lnRef", nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr,
    nullptr, nullptr, nullptr, u"ahLst", u"ahPolar", u"ahXY", u"arcTo", u"avLst", u"close",
    u"cubicBezTo", u"custGeom", u"cxn", u"cxnLst", u"gd", u"gdLst", u"lnTo", u"moveTo",
    u"pathLst", u"pos", u"prstGeom", nullptr, u"pt", u"quadBezTo", u"rect", u"bodyPr",
    u"noAutofit", nullptr, u"spAutoFit", u"wpc", u"wsp", u"wgp", u"lockedCanvas",
    u"useLocalDpi", u"relIds", u"lstStyle", u"p", u"defPPr", u"lvl1pPr", u"lvl2pPr",
    u"lvl3pPr", u"lvl4pPr", u"lvl5pPr", u"lvl6pPr", u"lvl7pPr", u"lvl8pPr", u"lvl9pPr",
    u"br", u"endParaRPr", u"fld", u"pPr", u"r", u"rPr", u"lnSpc", u"spcBef", u"spcAft",
    u"spcPct", u"spcPts", u"buChar", u"duotone", u"grayscl", u"biLevel", u"imgProps",
    u"imgLayer", u"imgEffect", u"sharpenSoften", u"colorTemperature", u"saturation",
    u"brightnessContrast", u"scene3d", u"backdrop", u"norm", u"up", u"camera", u"lightRig",
    u"rot", u"sp3d", u"bevelB", u"bevelT", u"contourClr", u"extrusionClr", u"latin",
};

// Entry n belongs to the enumerator with the value n in DrawingMLConstants::ATTRIBUTE: uri is at
// 1, embed at 14 and typeface, the last, at 112. The nullptr at 0 fills the number that the enum
// does not use. The compiler compares neither order nor length, so an entry and its enumerator
// have to be added together. Case counts, as XML names are case-sensitive: wR is not w.
constexpr const char16_t* ATTRIBUTES[] = {
    nullptr, u"uri", u"x", u"y", u"z", u"cx", u"cy", u"dx", u"dy", u"dz", u"prst",
    u"prstMaterial", u"idx", u"val", u"embed", u"id", u"name", u"fmla", u"extrusionOk",
    u"fill", u"h", u"stroke", u"w", u"wR", u"hR", u"stAng", u"swAng", u"pos", u"dm", u"lo",
    u"qs", u"cs", u"l", u"t", u"r", u"g", u"b", u"len", u"type", u"clear", u"flip",
    u"flipH", u"flipV", u"rot", u"rotWithShape", u"algn", u"cap", u"cmpd", u"lim", u"descr",
    u"rad", u"blurRad", u"dir", u"dist", u"sx", u"sy", u"stA", u"endA", u"fadeDir", u"kx",
    u"ky", u"stPos", u"endPos", u"lastClr", u"path", u"vert", u"wrap", u"lIns", u"tIns",
    u"rIns", u"bIns", u"anchor", u"anchorCtr", u"upright", u"normalEastAsianFlow", u"ang",
    u"scaled", u"sz", u"i", u"kern", u"noProof", u"strike", u"u", u"spc", u"fontAlgn",
    u"indent", u"lvl", u"rtl", u"marL", u"marR", u"baseline", u"trans", u"pencilSize",
    u"amount", u"colorTemp", u"sat", u"bright", u"contrast", u"thresh", u"amt", u"tx",
    u"ty", u"fov", u"rig", u"lat", u"lon", u"rev", u"contourW", u"extrusionH", u"zoom",
    u"noChangeAspect", u"noRot", u"typeface",
};

}  // namespace

// The arrays and their literals have static storage, so the pointers handed over here stay valid
// however long the tables live.
DrawingMLConstants::DrawingMLConstants() : tags_(TAGS), attributes_(ATTRIBUTES) {}

}  // namespace qro_drawing_filter
