#include "drawing/filter/vml/VMLConstants.h"

namespace qro_drawing_filter {

namespace {

constexpr const char16_t* TAGS[] = {
    u"shape", u"shapetype", u"group", u"background", u"path", u"formulas", u"f", u"handles",
    u"h", u"fill", u"stroke", u"shadow", u"textbox", u"textpath", u"imagedata", u"line",
    u"polyline", u"curve", u"rect", u"roundrect", u"oval", u"arc", u"image", u"wrap",
    u"lock", u"extrusion",
};

constexpr const char16_t* ATTRIBUTES[] = {
    nullptr, u"id", u"type", u"adj", u"path", u"href", u"target", u"class", u"title",
    u"alt", u"opacity", u"opacity2", u"chromakey", u"stroke", u"stroked", u"strokecolor",
    u"strokeweight", u"fill", u"filled", u"fillcolor", u"v", u"print", u"coordsize",
    u"coordorigin", u"wrapcoords", u"limo", u"fillok", u"strokeok", u"shadowok", u"arrowok",
    u"gradientshapeok", u"textpathok", u"textboxrect", u"position", u"polar", u"map",
    u"invx", u"invy", u"switch", u"xrange", u"yrange", u"radiusrange", u"on", u"color",
    u"color2", u"src", u"size", u"origin", u"aspect", u"alignshape", u"colors", u"angle",
    u"focus", u"focussize", u"focusposition", u"method", u"weight", u"style", u"miterlimit",
    u"joinstyle", u"endcap", u"dashstyle", u"filltype", u"imagesize", u"imagealignshape",
    u"startarrow", u"startarrowwidth", u"startarrowlength", u"endarrow", u"endarrowwidth",
    u"endarrowlength", u"obscured", u"offset", u"offset2", u"matrix", u"fitshape",
    u"fitpath", u"trim", u"xscale", u"string", u"cropleft", u"croptop", u"cropright",
    u"cropbottom", u"gain", u"blacklevel", u"gamma", u"grayscale", u"bilevel", u"from",
    u"to", u"points", u"control1", u"control2", u"arcsize", u"startangle", u"endangle",
    u"embosscolor", u"eqn", u"spt", u"oned", u"connecttype", u"linestyle", u"inset",
    u"rotate", u"aspectratio", u"rotation", u"bordertopcolor", u"recolortarget",
};

constexpr const char16_t* CSS_PROPERTIES[] = {
    u"visibility", u"top", u"margin-top", u"center-y", u"left", u"margin-left", u"center-x",
    u"width", u"height", u"z-index", u"rotation", u"flip", u"position", u"padding-left",
    u"padding-top", u"padding-right", u"padding-bottom", u"v-text-anchor",
    u"v-text-wrapping", u"layout-flow", u"font", u"font-family", u"font-weight",
    u"font-size", u"font-style", u"font-variant", u"text-decoration", u"v-text-spacing",
    u"v-text-spacing-mode", u"text-align", u"v-text-align-alt", u"v-text-kern",
    u"v-rotate-letters", u"v-text-reverse", u"v-same-letter-heights",
    u"mso-position-horizontal", u"mso-position-horizontal-relative",
    u"mso-position-vertical", u"mso-position-vertical-relative", u"mso-wrap-distance-left",
    u"mso-wrap-distance-right", u"mso-wrap-distance-top", u"mso-wrap-distance-bottom",
    u"mso-wrap-style", u"mso-layout-flow-alt", u"mso-fit-shape-to-text", u"mso-next-textbox",
};

}  // namespace

VMLConstants::VMLConstants() : tags_(TAGS), attributes_(ATTRIBUTES), css_(CSS_PROPERTIES) {}

}  // namespace qro_drawing_filter
