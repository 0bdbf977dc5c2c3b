/*
 * Turns the host's commands for text, formats, shapes, pictures and charts into actions. Each
 * method ends in at most one call of Run, which puts the document id at position 0 and the values
 * behind it in the order written here. That order, the number of values and their types are the
 * contract with the action behind the id, so changing an argument here means changing the reader
 * too. Methods that take a gallery index or a default look the values up first and then call the
 * method that takes explicit values. The bool is handed back unchanged, and false also covers
 * memory running out while the list is packed or the action runs.
 */
#include "ctrl/NativeInterface.h"

#include "common/colors/Color.h"
#include "ctrl/actions/ActionIds.h"
#include "ctrl/shapes/ShapeEffectUtil.h"
#include "ctrl/shapes/ShapeUIUtil.h"

namespace qro_ctrl {

namespace {

// Goes where InsertAutoShape puts its shape type, so a chart is asked for as one more kind of
// shape.
constexpr int CHART_SHAPE = 201;
// The gradient type that the two linear gradient methods put at position 1, so that their callers
// give only an angle and the scaled flag.
constexpr int LINEAR_GRADIENT = 0;

// Reflections lie below their shape and fade away from it.
constexpr int64_t REFLECTION_BLUR_RADIUS = 6350;
// In 60000ths of a degree: 90 * 60000 = 5400000, a quarter turn, which points straight down.
constexpr int REFLECTION_DIRECTION = 90 * 60000;
// A named constant and not a literal because its address goes into the list; it lives as long as
// the process.
constexpr auto REFLECTION_ALIGNMENT = qro_common::RectAlignmentValue::B;

}  // namespace

bool NativeInterface::InsertText(int type, int docId, const std::u16string& text) {
    // The length counts UTF-16 units, not characters: a letter followed by an emoji outside the
    // basic plane gives 3. The cast matters because Run takes the type of each value from its
    // argument, and size() alone would put a size_t into the list.
    return Run(type, ActionId::INSERT_TEXT, docId, text, static_cast<int>(text.size()));
}

// The list holds nothing but the document id, so what is removed has to come from the document's
// own state, not from the host.
bool NativeInterface::RemoveText(int type, int docId) {
    return Run(type, ActionId::REMOVE_TEXT, docId);
}

// The count is passed on as given; nothing here raises 0 or a negative number to the one step that
// is the least allowed. Redo builds the same list under its own id.
bool NativeInterface::Undo(int type, int docId, int count, bool moveCaret) {
    return Run(type, ActionId::UNDO, docId, count, moveCaret);
}

bool NativeInterface::Redo(int type, int docId, int count, bool moveCaret) {
    return Run(type, ActionId::REDO, docId, count, moveCaret);
}

bool NativeInterface::CopyContents(int type, int docId) {
    return Run(type, ActionId::COPY_CONTENTS, docId);
}

bool NativeInterface::CutContents(int type, int docId) {
    return Run(type, ActionId::CUT_CONTENTS, docId);
}

bool NativeInterface::ChangeBold(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_BOLD, docId, on);
}

bool NativeInterface::ChangeItalic(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_ITALIC, docId, on);
}

// The colour is sent even when the automatic flag is set, so the list keeps its length of four.
// The flag stands before the colour, as in ChangeFontColor.
bool NativeInterface::ChangeUnderline(int type, int docId, int kind, bool automaticColor,
                                      int color) {
    return Run(type, ActionId::CHANGE_UNDERLINE, docId, kind, automaticColor, color);
}

bool NativeInterface::ChangeVertAlign(int type, int docId, int alignment) {
    return Run(type, ActionId::CHANGE_VERT_ALIGN, docId, alignment);
}

bool NativeInterface::ChangeAllCaps(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_ALL_CAPS, docId, on);
}

bool NativeInterface::ChangeSmallCaps(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_SMALL_CAPS, docId, on);
}

bool NativeInterface::ChangeStrike(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_STRIKE, docId, on);
}

bool NativeInterface::ChangeDoubleStrike(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_DOUBLE_STRIKE, docId, on);
}

bool NativeInterface::ChangeOutline(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_OUTLINE, docId, on);
}

bool NativeInterface::ChangeShadow(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_SHADOW, docId, on);
}

bool NativeInterface::ChangeEmboss(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_EMBOSS, docId, on);
}

bool NativeInterface::ChangeEmphasis(int type, int docId, int mark) {
    return Run(type, ActionId::CHANGE_EMPHASIS, docId, mark);
}

bool NativeInterface::ChangeImprint(int type, int docId, bool on) {
    return Run(type, ActionId::CHANGE_IMPRINT, docId, on);
}

bool NativeInterface::ChangeFontColor(int type, int docId, bool automatic, int color) {
    return Run(type, ActionId::CHANGE_FONT_COLOR, docId, automatic, color);
}

// Takes an index into a palette, unlike ChangeFontColor, which takes the colour itself and a flag
// for automatic.
bool NativeInterface::ChangeHighlightColor(int type, int docId, int paletteIndex) {
    return Run(type, ActionId::CHANGE_HIGHLIGHT_COLOR, docId, paletteIndex);
}

bool NativeInterface::ChangeFontName(int type, int docId, const std::string& name) {
    return Run(type, ActionId::CHANGE_FONT_NAME, docId, name);
}

bool NativeInterface::ChangeFontSize(int type, int docId, float size) {
    return Run(type, ActionId::CHANGE_FONT_SIZE, docId, size);
}

// The value is the limit, not the amount of the change. The step isn't in the list, so the action
// has to choose it. The other methods that increase or decrease spacing, position and width work
// in the same way.
bool NativeInterface::IncreaseFontSize(int type, int docId, float maximum) {
    return Run(type, ActionId::INCREASE_FONT_SIZE, docId, maximum);
}

bool NativeInterface::DecreaseFontSize(int type, int docId, float minimum) {
    return Run(type, ActionId::DECREASE_FONT_SIZE, docId, minimum);
}

bool NativeInterface::ChangeFontSpacing(int type, int docId, int spacing) {
    return Run(type, ActionId::CHANGE_FONT_SPACING, docId, spacing);
}

bool NativeInterface::IncreaseFontSpacing(int type, int docId, int maximum) {
    return Run(type, ActionId::INCREASE_FONT_SPACING, docId, maximum);
}

bool NativeInterface::DecreaseFontSpacing(int type, int docId, int minimum) {
    return Run(type, ActionId::DECREASE_FONT_SPACING, docId, minimum);
}

bool NativeInterface::ChangeFontPosition(int type, int docId, int position) {
    return Run(type, ActionId::CHANGE_FONT_POSITION, docId, position);
}

bool NativeInterface::IncreaseFontPosition(int type, int docId, int maximum) {
    return Run(type, ActionId::INCREASE_FONT_POSITION, docId, maximum);
}

bool NativeInterface::DecreaseFontPosition(int type, int docId, int minimum) {
    return Run(type, ActionId::DECREASE_FONT_POSITION, docId, minimum);
}

bool NativeInterface::ChangeFontWidth(int type, int docId, int width) {
    return Run(type, ActionId::CHANGE_FONT_WIDTH, docId, width);
}

bool NativeInterface::IncreaseFontWidth(int type, int docId, int maximum) {
    return Run(type, ActionId::INCREASE_FONT_WIDTH, docId, maximum);
}

bool NativeInterface::DecreaseFontWidth(int type, int docId, int minimum) {
    return Run(type, ActionId::DECREASE_FONT_WIDTH, docId, minimum);
}

bool NativeInterface::CopyFormat(int type, int docId) {
    return Run(type, ActionId::COPY_FORMAT, docId);
}

bool NativeInterface::PasteFormat(int type, int docId) {
    return Run(type, ActionId::PASTE_FORMAT, docId);
}

bool NativeInterface::ChangeParagraphAlign(int type, int docId, int alignment) {
    return Run(type, ActionId::CHANGE_PARAGRAPH_ALIGN, docId, alignment);
}

bool NativeInterface::ChangeParagraphDirection(int type, int docId, bool rightToLeft) {
    return Run(type, ActionId::CHANGE_PARAGRAPH_DIRECTION, docId, rightToLeft);
}

// The three values travel together in each call, and the automatic setting stays an int with 0 or
// 1. Making it a bool here would change the type that Run puts into the list.
bool NativeInterface::ChangeParagraphSpacingAfter(int type, int docId, int spacing, int lines,
                                                  int automatic) {
    return Run(type, ActionId::CHANGE_PARAGRAPH_SPACING_AFTER, docId, spacing, lines, automatic);
}

bool NativeInterface::ChangeParagraphSpacingBefore(int type, int docId, int spacing, int lines,
                                                   int automatic) {
    return Run(type, ActionId::CHANGE_PARAGRAPH_SPACING_BEFORE, docId, spacing, lines, automatic);
}

bool NativeInterface::ChangeParagraphSpacingLine(int type, int docId, int spacing, int rule) {
    return Run(type, ActionId::CHANGE_PARAGRAPH_SPACING_LINE, docId, spacing, rule);
}

// The three indents are sent together, so a caller that wants to change just one gives -32768 for
// the other two. That number isn't filtered here; it reaches the action as an ordinary value.
bool NativeInterface::ChangeMargin(int type, int docId, int left, int right, int firstLine) {
    return Run(type, ActionId::CHANGE_MARGIN, docId, left, right, firstLine);
}

bool NativeInterface::Indent(int type, int docId) {
    return Run(type, ActionId::INDENT, docId);
}

bool NativeInterface::Outdent(int type, int docId) {
    return Run(type, ActionId::OUTDENT, docId);
}

bool NativeInterface::SelectWord(int type, int docId) {
    return Run(type, ActionId::SELECT_WORD, docId);
}

bool NativeInterface::SelectParagraph(int type, int docId) {
    return Run(type, ActionId::SELECT_PARAGRAPH, docId);
}

bool NativeInterface::SelectAll(int type, int docId) {
    return Run(type, ActionId::SELECT_ALL, docId);
}

bool NativeInterface::Navigate(int type, int docId, int key, bool extend, bool byWord) {
    return Run(type, ActionId::NAVIGATE, docId, key, extend, byWord);
}

// Position 1 says what is counted, position 2 which one, and position 3 how the number is to be
// read. The three are plain ints, so the compiler won't notice if two of them are swapped.
bool NativeInterface::GoToWhatNumber(int type, int docId, int what, int number, int mode) {
    return Run(type, ActionId::GO_TO, docId, what, number, mode);
}

bool NativeInterface::ChangeDisplayFormattingMarks(int type, int docId, int marks) {
    return Run(type, ActionId::CHANGE_DISPLAY_FORMATTING_MARKS, docId, marks);
}

bool NativeInterface::InsertPicture(int type, int docId, const std::string& path, int width,
                                    int height) {
    return Run(type, ActionId::INSERT_PICTURE, docId, path, width, height);
}

bool NativeInterface::ChangePicture(int type, int docId, const std::string& path) {
    return Run(type, ActionId::CHANGE_PICTURE, docId, path);
}

bool NativeInterface::InsertAutoShape(int type, int docId, int shapeType, int textDirection) {
    return Run(type, ActionId::INSERT_AUTO_SHAPE, docId, shapeType, textDirection);
}

// Builds the same list as InsertAutoShape with shape type 201, with the chart number in the place
// of the text direction. An action that reads position 2 must therefore look at the shape type
// first.
bool NativeInterface::InsertChart(int type, int docId, int chart) {
    return Run(type, ActionId::INSERT_AUTO_SHAPE, docId, CHART_SHAPE, chart);
}

// Shares its action with InsertScribbleShapeEx, and the first five entries of both lists agree:
// document id, x, y, ink and cap style. This list ends with a constant false at position 5 and so
// has six entries.
bool NativeInterface::InsertScribbleShape(int type, int docId, float x, float y,
                                          const std::string& ink, int capStyle) {
    return Run(type, ActionId::INSERT_SCRIBBLE_SHAPE, docId, x, y, ink, capStyle, false);
}

// Gives eleven entries where the short form gives six. From position 5 on come shape type,
// rotation, flip, the two arrow flags and the arrow kind, so position 5 is an int here and a bool
// in the short form.
bool NativeInterface::InsertScribbleShapeEx(int type, int docId, float x, float y,
                                            const std::string& ink, int capStyle, int shapeType,
                                            float rotation, bool flip, bool startArrow,
                                            bool endArrow, int arrowKind) {
    return Run(type, ActionId::INSERT_SCRIBBLE_SHAPE, docId, x, y, ink, capStyle, shapeType,
               rotation, flip, startArrow, endArrow, arrowKind);
}

bool NativeInterface::AddTextInShape(int type, int docId) {
    return Run(type, ActionId::ADD_TEXT_IN_SHAPE, docId);
}

bool NativeInterface::EditTextInShape(int type, int docId) {
    return Run(type, ActionId::EDIT_TEXT_IN_SHAPE, docId);
}

bool NativeInterface::AlignShape(int type, int docId, int alignment, int relativeTo) {
    return Run(type, ActionId::ALIGN_SHAPE, docId, alignment, relativeTo);
}

bool NativeInterface::DistributeShape(int type, int docId, int kind) {
    return Run(type, ActionId::DISTRIBUTE_SHAPE, docId, kind);
}

bool NativeInterface::ChangeShapeLockAspectRatio(int type, int docId, bool lock) {
    return Run(type, ActionId::CHANGE_SHAPE_LOCK_ASPECT_RATIO, docId, lock);
}

bool NativeInterface::ChangeShapeStyle(int type, int docId, int style) {
    return Run(type, ActionId::CHANGE_SHAPE_STYLE, docId, style);
}

bool NativeInterface::ChangeShapePresetStyle(int type, int docId, int style) {
    return Run(type, ActionId::CHANGE_SHAPE_PRESET_STYLE, docId, style);
}

bool NativeInterface::ChangeShapeFillColor(int type, int docId, int color) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_COLOR, docId, color);
}

// Four kinds of list go to the fill gradient action, and only their contents tell them apart. With
// the document id this one has seven entries, the linear form four, the form with type and preset
// three, and the form with stops alone two. A new form needs a shape that none of these has.
bool NativeInterface::ChangeShapeFillGradient(int type, int docId, int gradientType, int angle,
                                              bool scaled, int flip, bool rotateWithShape,
                                              int stops) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_GRADIENT, docId, gradientType, angle, scaled, flip,
               rotateWithShape, stops);
}

bool NativeInterface::ChangeShapeFillGradientByIndex(int type, int docId, int gradientType,
                                                     int angle, int scaled, bool flip,
                                                     int rotateWithShape, bool stops) {
    // The parameters have other types than those of ChangeShapeFillGradient, so they are converted
    // to give the same list: bool, int, bool, int after the angle. For example, scaled 2 becomes
    // true and flip true becomes 1. The stops arrive as a bool and can therefore only be 0 or 1.
    return Run(type, ActionId::CHANGE_SHAPE_FILL_GRADIENT, docId, gradientType, angle, scaled != 0,
               static_cast<int>(flip), rotateWithShape != 0, static_cast<int>(stops));
}

// Sends type and preset without an angle. Its counterpart for lines is
// ChangeShapeLineGradientByIndex, not a method with the same ending.
bool NativeInterface::ChangeShapeFillGradientByIndexEx(int type, int docId, int gradientType,
                                                       int preset) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_GRADIENT, docId, gradientType, preset);
}

bool NativeInterface::ChangeShapeFillLinearGradient(int type, int docId, int angle, bool scaled) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_GRADIENT, docId, LINEAR_GRADIENT, angle, scaled);
}

// The single value stands at position 1, where the other forms have the gradient type. Reading it
// as a type without looking at the length of the list would mix up the two.
bool NativeInterface::ChangeShapeFillGradientStopsByIndex(int type, int docId, int stops) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_GRADIENT, docId, stops);
}

bool NativeInterface::ChangeShapeFillImage(int type, int docId, const std::string& path) {
    return Run(type, ActionId::CHANGE_SHAPE_FILL_IMAGE, docId, path);
}

bool NativeInterface::ClearShapeFill(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_FILL, docId);
}

bool NativeInterface::ChangeShapeLineColor(int type, int docId, int color) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_COLOR, docId, color);
}

bool NativeInterface::ChangeShapeLineWidth(int type, int docId, float width) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_WIDTH, docId, width);
}

bool NativeInterface::ChangeShapeLineStyle(int type, int docId, int dash, int cap, int join) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_STYLE, docId, dash, cap, join);
}

bool NativeInterface::ChangeShapeLineEnd(int type, int docId, int startArrow, int endArrow) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_END, docId, startArrow, endArrow);
}

bool NativeInterface::ChangeShapeLineStartArrow(int type, int docId, int arrow, int length,
                                                int width) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_START_ARROW, docId, arrow, length, width);
}

bool NativeInterface::ChangeShapeLineEndArrow(int type, int docId, int arrow, int length,
                                              int width) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_END_ARROW, docId, arrow, length, width);
}

// Carries both ends in one action, the start first and each as arrow, length and width. Calling
// the methods for the start and the end instead would run two actions.
bool NativeInterface::ChangeShapeLinePairArrow(int type, int docId, int startArrow, int startLength,
                                               int startWidth, int endArrow, int endLength,
                                               int endWidth) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_PAIR_ARROW, docId, startArrow, startLength,
               startWidth, endArrow, endLength, endWidth);
}

// The line gradients repeat the scheme of the fills under their own id: seven entries here, then
// three, four and two in the methods below. A change to the layout of one family doesn't reach the
// other by itself.
bool NativeInterface::ChangeShapeLineGradient(int type, int docId, int gradientType, int angle,
                                              bool scaled, int flip, bool rotateWithShape,
                                              int stops) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_GRADIENT, docId, gradientType, angle, scaled, flip,
               rotateWithShape, stops);
}

bool NativeInterface::ChangeShapeLineGradientByIndex(int type, int docId, int gradientType,
                                                     int preset) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_GRADIENT, docId, gradientType, preset);
}

bool NativeInterface::ChangeShapeLineLinearGradient(int type, int docId, int angle, bool scaled) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_GRADIENT, docId, LINEAR_GRADIENT, angle, scaled);
}

bool NativeInterface::ChangeShapeLineGradientStopsByIndex(int type, int docId, int stops) {
    return Run(type, ActionId::CHANGE_SHAPE_LINE_GRADIENT, docId, stops);
}

bool NativeInterface::ClearShapeLine(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_LINE, docId);
}

// The colour goes into the list as an address, not as a value, so the caller's object must outlive
// whatever reads it. The two lengths stay int64_t, and the direction is an int.
bool NativeInterface::ChangeShapeInnerShadow(int type, int docId, const qro_common::Color& color,
                                             int64_t blurRadius, int64_t distance, int direction) {
    return Run(type, ActionId::CHANGE_SHAPE_INNER_SHADOW, docId, &color, blurRadius, distance,
               direction);
}

bool NativeInterface::ChangeShapeOuterShadow(int type, int docId, const qro_common::Color& color,
                                             int64_t blurRadius, int64_t distance, int direction,
                                             float verticalScale, int horizontalSkew,
                                             qro_common::RectAlignmentValue::Alignment alignment,
                                             bool rotateWithShape) {
    // The alignment is passed by address too, here that of this method's own parameter, which is
    // gone once the method returns. The constant 1.0f before the vertical scale keeps the full
    // width, and the 0 after the horizontal skew means no vertical skew.
    return Run(type, ActionId::CHANGE_SHAPE_OUTER_SHADOW, docId, &color, blurRadius, distance,
               direction, &alignment, 1.0f, verticalScale, horizontalSkew, 0, rotateWithShape);
}

// The last entry is a constant 0 that callers can't set; it brings the list to four entries.
bool NativeInterface::ChangeShapeGlow(int type, int docId, const qro_common::Color& color,
                                      int64_t radius) {
    return Run(type, ActionId::CHANGE_SHAPE_GLOW, docId, &color, radius, 0);
}

bool NativeInterface::ChangeShapeReflection(int type, int docId, float endAlpha, float endPosition,
                                            int64_t distance) {
    // The reflection starts half opaque (0.5f) at position 0 and fades to the given end values.
    // The direction is used twice, first for the offset and then for the fade. The scales 1.0f and
    // -1.0f keep the width and turn the image upside down; both skews are 0, and it doesn't rotate
    // with the shape.
    return Run(type, ActionId::CHANGE_SHAPE_REFLECTION, docId, REFLECTION_BLUR_RADIUS, distance,
               REFLECTION_DIRECTION, &REFLECTION_ALIGNMENT, 0.5f, 0.0f, endAlpha, endPosition,
               REFLECTION_DIRECTION, 1.0f, -1.0f, 0, 0, false);
}

bool NativeInterface::ChangeShapeSoftEdge(int type, int docId, int64_t radius) {
    return Run(type, ActionId::CHANGE_SHAPE_SOFT_EDGE, docId, radius);
}

bool NativeInterface::ClearShapeInnerShadow(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_INNER_SHADOW, docId);
}

bool NativeInterface::ClearShapeOuterShadow(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_OUTER_SHADOW, docId);
}

bool NativeInterface::ClearShapeGlow(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_GLOW, docId);
}

bool NativeInterface::ClearShapeReflection(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_REFLECTION, docId);
}

bool NativeInterface::ClearShapeSoftEdge(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_SOFT_EDGE, docId);
}

bool NativeInterface::ClearShapeBevel(int type, int docId) {
    return Run(type, ActionId::CLEAR_SHAPE_BEVEL, docId);
}

bool NativeInterface::ChangeShapeInnerShadowByIndex(int type, int docId, int index) {
    // An index without an entry gives null, and the method then answers false without running an
    // action. The other lookups of shadows, glow, reflection and soft edge follow the same
    // pattern.
    const auto* shadow = ShapeEffectUtil::GetInnerShadow(index);
    return shadow &&
           ChangeShapeInnerShadow(type, docId, shadow->GetColor(), shadow->GetBlurRadius(),
                                  shadow->GetDistance(), shadow->GetDirection());
}

bool NativeInterface::ChangeShapeOuterShadowByIndex(int type, int docId, int index) {
    const auto* shadow = ShapeEffectUtil::GetOuterShadow(index);
    return shadow && ChangeShapeOuterShadow(
                         type, docId, shadow->GetColor(), shadow->GetBlurRadius(),
                         shadow->GetDistance(), shadow->GetDirection(), shadow->GetYScale(),
                         shadow->GetXSkew(), shadow->GetAlignment(), shadow->GetRotateWithShape());
}

bool NativeInterface::ChangeShapeGlowByIndex(int type, int docId, int index) {
    const auto* glow = ShapeEffectUtil::GetGlow(index);
    return glow && ChangeShapeGlow(type, docId, glow->GetColor(), glow->GetRadius());
}

// Takes only end alpha, end position and distance from the gallery. Blur, direction, alignment and
// scales come from the fixed values in ChangeShapeReflection, so a gallery entry that differs in
// those would not show it.
bool NativeInterface::ChangeShapeReflectionByIndex(int type, int docId, int index) {
    const auto* reflection = ShapeEffectUtil::GetReflection(index);
    return reflection &&
           ChangeShapeReflection(type, docId, reflection->GetEndAlpha(),
                                 reflection->GetEndPosition(), reflection->GetDistance());
}

bool NativeInterface::ChangeShapeSoftEdgeByIndex(int type, int docId, int index) {
    const auto* softEdge = ShapeEffectUtil::GetSoftEdge(index);
    return softEdge && ChangeShapeSoftEdge(type, docId, softEdge->GetRadius());
}

bool NativeInterface::ChangeShapeTopBevelByIndex(int type, int docId, int index) {
    return ChangeShapeBevel(type, docId, true, index);
}

bool NativeInterface::ChangeShapeBottomBevelByIndex(int type, int docId, int index) {
    return ChangeShapeBevel(type, docId, false, index);
}

// Serves both sides of the shape; the flag at position 1 tells the action which one is meant.
// Unlike the other galleries there is no null to test, because the lookup gives a style and not a
// pointer, so the action is run for any index.
bool NativeInterface::ChangeShapeBevel(int type, int docId, bool top, int index) {
    constexpr float EMU_PER_POINT = 12700;
    const auto style = ShapeEffectUtil::GetBevelStyle(index);
    // The default sizes are in points and are turned into EMU: 6 points give 6 * 12700 = 76200.
    // The products are floating point, while the radii and distances of the other effects are
    // int64_t.
    return Run(type, ActionId::CHANGE_SHAPE_BEVEL, docId, top, static_cast<int>(style),
               ShapeEffectUtil::GetDefaultBevelWidth(style) * EMU_PER_POINT,
               ShapeEffectUtil::GetDefaultBevelHeight(style) * EMU_PER_POINT);
}

bool NativeInterface::ChangeImageEffect(int type, int docId, int effect, int value) {
    return Run(type, ActionId::CHANGE_IMAGE_EFFECT, docId, effect, value);
}

bool NativeInterface::ChangeImageStyle(int type, int docId, int style) {
    return Run(type, ActionId::CHANGE_IMAGE_STYLE, docId, style);
}

bool NativeInterface::ChangeImageSourceRectangle(int type, int docId, float top, float left,
                                                 float bottom, float right, bool keepOutOfUndo) {
    // The edges go in the order top, left, bottom, right. As they are four floats in a row, a
    // swapped pair compiles without a warning.
    return Run(type, ActionId::CHANGE_IMAGE_SOURCE_RECTANGLE, docId, top, left, bottom, right,
               keepOutOfUndo);
}

bool NativeInterface::ChangeImageEffectsGrayscale(int type, int docId) {
    return Run(type, ActionId::CHANGE_IMAGE_EFFECTS_GRAYSCALE, docId);
}

bool NativeInterface::ChangeImageEffectsBiLevel(int type, int docId, float threshold) {
    return Run(type, ActionId::CHANGE_IMAGE_EFFECTS_BI_LEVEL, docId, threshold);
}

// Sepia and the duotone gallery end here as well, with the dark colour first and the light one
// second.
bool NativeInterface::ChangeImageEffectsDuotone(int type, int docId, int first, int second) {
    return Run(type, ActionId::CHANGE_IMAGE_EFFECTS_DUOTONE, docId, first, second);
}

bool NativeInterface::ChangeImageEffectsBiLevelDefault(int type, int docId) {
    return ChangeImageEffectsBiLevel(type, docId, ShapeUIUtil::GetThresholdDefault());
}

bool NativeInterface::ChangeImageEffectsSepia(int type, int docId) {
    const auto [dark, light] = ShapeUIUtil::GetSepiaColors();
    // The casts bring the colours to the int that the list carries. An opaque ARGB colour has its
    // top bit set and becomes negative: 0xFF000000 turns into -16777216 with the same bits.
    return ChangeImageEffectsDuotone(type, docId, static_cast<int>(dark), static_cast<int>(light));
}

bool NativeInterface::ChangeImageEffectsDuotoneByIndex(int type, int docId, int index) {
    // The index is handed on as it is, and a pair of colours comes back in any case, so no early
    // false is possible here as it is with the shape effects.
    const auto [dark, light] = ShapeUIUtil::GetDuotoneColors(index);
    return ChangeImageEffectsDuotone(type, docId, static_cast<int>(dark), static_cast<int>(light));
}

bool NativeInterface::ChangeImageEffectsLuminance(int type, int docId, float brightness,
                                                  float contrast) {
    return Run(type, ActionId::CHANGE_IMAGE_EFFECTS_LUMINANCE, docId, brightness, contrast);
}

bool NativeInterface::ClearImageEffects(int type, int docId) {
    return Run(type, ActionId::CLEAR_IMAGE_EFFECTS, docId);
}

bool NativeInterface::CompressPictures(int type, int docId, bool removeCropped,
                                       bool reduceResolution, bool all) {
    return Run(type, ActionId::COMPRESS_PICTURE, docId, removeCropped, reduceResolution, all);
}

bool NativeInterface::ChangeChartFormat(int type, int docId) {
    return Run(type, ActionId::CHANGE_CHART_FORMAT, docId);
}

bool NativeInterface::ChangeChartType(int type, int docId, int first, int second) {
    return Run(type, ActionId::CHANGE_CHART_TYPE, docId, first, second);
}

bool NativeInterface::SwitchChartRowColumnData(int type, int docId) {
    return Run(type, ActionId::SWITCH_CHART_ROW_COLUMN_DATA, docId);
}

bool NativeInterface::ChangeChartElement(int type, int docId, int element) {
    return Run(type, ActionId::CHANGE_CHART_ELEMENT, docId, element);
}

bool NativeInterface::ChangeChartColor(int type, int docId, int first, int second) {
    return Run(type, ActionId::CHANGE_CHART_COLOR, docId, first, second);
}

bool NativeInterface::ChangeChartLayout(int type, int docId, int layout) {
    return Run(type, ActionId::CHANGE_CHART_LAYOUT, docId, layout);
}

bool NativeInterface::ChangeChartStyle(int type, int docId, int style) {
    return Run(type, ActionId::CHANGE_CHART_STYLE, docId, style);
}

bool NativeInterface::GetChartData(int type, int docId, ChartData& rows) {
    // The address lets the action fill the caller's own table; the bool only tells how the command
    // went. SetChartData passes a pointer to const instead, so the two lists differ in type.
    return Run(type, ActionId::GET_CHART_DATA, docId, &rows);
}

bool NativeInterface::SetChartData(int type, int docId, const ChartData& rows) {
    return Run(type, ActionId::SET_CHART_DATA, docId, &rows);
}

// The list has no place for a result, so the bool is the whole answer. False can therefore mean
// that the element is off, but also that the document isn't open.
bool NativeInterface::GetChartElementStatus(int type, int docId, int element) {
    return Run(type, ActionId::GET_CHART_ELEMENT_STATUS, docId, element);
}

// The record travels as a bare void pointer, so the compiler can't check that host and action mean
// the same type. Here the pointer stands before the number; SetChartDataLabel and SetChartAxis
// have the number first.
bool NativeInterface::GetChartTitleProperty(int type, int docId, void* property, int title) {
    return Run(type, ActionId::GET_CHART_TITLE_PROPERTY, docId, property, title);
}

bool NativeInterface::SetChartTitleProperty(int type, int docId, void* property, int title) {
    return Run(type, ActionId::SET_CHART_TITLE_PROPERTY, docId, property, title);
}

bool NativeInterface::SetChartDataLabel(int type, int docId, int series, void* label) {
    return Run(type, ActionId::SET_CHART_DATA_LABEL, docId, series, label);
}

bool NativeInterface::SetChartAxis(int type, int docId, int axis, void* property) {
    return Run(type, ActionId::SET_CHART_AXIS, docId, axis, property);
}

bool NativeInterface::SetChartLegend(int type, int docId, void* legend) {
    return Run(type, ActionId::SET_CHART_LEGEND, docId, legend);
}

// The three methods for tile images put the environment at position 1 and the receiver at position
// 2, with the numbers after them. Both are void pointers, so swapping them would go unnoticed by
// the compiler.
bool NativeInterface::GetChartQuickLayoutTileImage(int type, int docId, void* environment,
                                                   void* receiver, int first, int second,
                                                   int third) {
    return Run(type, ActionId::GET_CHART_QUICK_LAYOUT_TILE_IMAGE, docId, environment, receiver,
               first, second, third);
}

bool NativeInterface::GetChartSeriesChangeColorTileImage(int type, int docId, void* environment,
                                                         void* receiver, int first, int second,
                                                         int third, int fourth) {
    // Has four numbers where the other two tile methods have three, so its list is seven entries
    // long instead of six.
    return Run(type, ActionId::GET_CHART_SERIES_CHANGE_COLOR_TILE_IMAGE, docId, environment,
               receiver, first, second, third, fourth);
}

bool NativeInterface::GetChartStyleTileImage(int type, int docId, void* environment, void* receiver,
                                             int first, int second, int third) {
    return Run(type, ActionId::GET_CHART_STYLE_TILE_IMAGE, docId, environment, receiver, first,
               second, third);
}

}  // namespace qro_ctrl
