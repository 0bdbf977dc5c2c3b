/*
 * Holds the names of the style properties and hands them to the table of VMLConstants, which finds
 * a name by its number.
 */
#include "drawing/filter/vml/VMLConstants.h"

namespace qro_drawing_filter {

namespace {

// The place of a name is its number in the enum CSS, so both lists must keep the same order:
// "flip" stands at place 11, which is CSS_FLIP. A name put in between would shift those after it.
constexpr const char16_t* CSS_PROPERTIES[] = {
    u"visibility",
    u"top",
    u"margin-top",
    u"center-y",
    u"left",
    u"margin-left",
    u"center-x",
    u"width",
    u"height",
    u"z-index",
    u"rotation",
    u"flip",
    u"position",
    u"padding-left",
    u"padding-top",
    u"padding-right",
    u"padding-bottom",
    u"v-text-anchor",
    u"v-text-wrapping",
    u"layout-flow",
    u"font",
    u"font-family",
    u"font-weight",
    u"font-size",
    u"font-style",
    u"font-variant",
    u"text-decoration",
    u"v-text-spacing",
    u"v-text-spacing-mode",
    u"text-align",
    u"v-text-align-alt",
    u"v-text-kern",
    u"v-rotate-letters",
    u"v-text-reverse",
    u"v-same-letter-heights",
    u"mso-position-horizontal",
    u"mso-position-horizontal-relative",
    u"mso-position-vertical",
    u"mso-position-vertical-relative",
    u"mso-wrap-distance-left",
    u"mso-wrap-distance-right",
    u"mso-wrap-distance-top",
    u"mso-wrap-distance-bottom",
    u"mso-wrap-style",
    u"mso-layout-flow-alt",
    u"mso-fit-shape-to-text",
    u"mso-next-textbox",
};

}  // namespace

VMLConstants::VMLConstants() : css_(CSS_PROPERTIES) {}

}  // namespace qro_drawing_filter
