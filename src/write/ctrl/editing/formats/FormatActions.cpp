#include "write/ctrl/editing/formats/FormatActions.h"

#include <cmath>
#include <limits>

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/formats/ChangeFontName.h"
#include "write/ctrl/editing/formats/ChangeMargin.h"
#include "write/ctrl/editing/formats/ChangeParagraphDropCap.h"
#include "write/ctrl/editing/formats/ChangeParagraphFormat.h"
#include "write/ctrl/editing/formats/ChangeParagraphStyle.h"
#include "write/ctrl/editing/formats/ChangeRunFormat.h"
#include "write/ctrl/editing/formats/ChangeUnderline.h"
#include "write/ctrl/editing/formats/CopyFormat.h"
#include "write/ctrl/editing/formats/HighlightPalette.h"
#include "write/ctrl/editing/formats/PasteFormat.h"
#include "write/ctrl/editing/formats/PropertyActions.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using Limits = FormatModifier::Limits;

namespace {

// The host writes colours as 0xRRGGBB.
qro_common::ColorValue::Rgb toRgb(int color) {
    return qro_common::ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)).ToRgb();
}

void setColor(RunFormat& format, bool automatic, int color) {
    format.SetColor(automatic ? qro_common::Color() : qro_common::Color(toRgb(color)));
}

void setHighlightColor(RunFormat& format, int paletteIndex) {
    format.SetHightlightColor(GetHighlightColor(paletteIndex));
}

bool isLength(int value) {
    return value >= 0 && value <= std::numeric_limits<uint16_t>::max();
}

void setSpacingBefore(ParagraphFormat& format, int twips, int lines, int automatic) {
    format.SetSpacingBefore(static_cast<uint16_t>(twips));
    format.SetSpacingBeforeLines(static_cast<uint16_t>(lines));
    format.SetSpacingBeforeAuto(automatic != 0);
}

void setSpacingAfter(ParagraphFormat& format, int twips, int lines, int automatic) {
    format.SetSpacingAfter(static_cast<uint16_t>(twips));
    format.SetSpacingAfterLines(static_cast<uint16_t>(lines));
    format.SetSpacingAfterAuto(automatic != 0);
}

void setSpacingLine(ParagraphFormat& format, int spacing, int rule) {
    format.SetSpacingLine(static_cast<uint16_t>(spacing));
    format.SetSpacingRule(static_cast<uint8_t>(rule));
}

// Values that no document can hold are refused.

class ChangeFontSize final : public ChangeRunProperty<&RunFormat::SetSize, float> {
public:
    using ChangeRunProperty::ChangeRunProperty;

    bool CanEdit(const WriteDocumentSession& /*session*/, float points) override {
        return std::isfinite(points) && points >= 1;
    }
};

template <auto set>
class ChangeSpacing final : public ChangeParagraphProperty<set, int, int, int> {
public:
    using ChangeParagraphProperty<set, int, int, int>::ChangeParagraphProperty;

    bool CanEdit(const WriteDocumentSession& /*session*/, int twips, int lines,
                 int /*automatic*/) override {
        return isLength(twips) && isLength(lines);
    }
};

class ChangeLineSpacing final : public ChangeParagraphProperty<&setSpacingLine, int, int> {
public:
    using ChangeParagraphProperty::ChangeParagraphProperty;

    bool CanEdit(const WriteDocumentSession& /*session*/, int spacing, int rule) override {
        return isLength(spacing) && rule >= ParagraphFormat::RULE_AUTO &&
               rule <= ParagraphFormat::RULE_EXACT;
    }
};

template <typename Change, int minimum, int maximum>
class Within : public Change {
public:
    using Change::Change;

    bool CanEdit(const WriteDocumentSession& /*session*/, int value) override {
        return value >= minimum && value <= maximum;
    }
};

template <auto set>
using Switch = ChangeRunProperty<set, bool>;
template <auto set>
using Number = ChangeRunProperty<set, int>;

// Hosts know the steps of the history by number, and some go by that of a related command.
template <typename Action, unsigned int listedId>
class ListedAs final : public Action {
public:
    ListedAs() : Action(listedId) {}
};

void registerCharacterActions(WriteActionHandler& handler) {
    handler.Register<Switch<&RunFormat::SetBold>>(ActionId::CHANGE_BOLD);
    handler.Register<Switch<&RunFormat::SetItalic>>(ActionId::CHANGE_ITALIC);
    handler.Register<Switch<&RunFormat::SetCaps>>(ActionId::CHANGE_ALL_CAPS);
    handler.Register<Switch<&RunFormat::SetSmallCaps>>(ActionId::CHANGE_SMALL_CAPS);
    handler.Register<Switch<&RunFormat::SetStrike>>(ActionId::CHANGE_STRIKE);
    handler.Register<Switch<&RunFormat::SetDoubleStrike>>(ActionId::CHANGE_DOUBLE_STRIKE);
    handler.Register<Switch<&RunFormat::SetOutline>>(ActionId::CHANGE_OUTLINE);
    handler.Register<Switch<&RunFormat::SetShadow>>(ActionId::CHANGE_SHADOW);
    handler.Register<Switch<&RunFormat::SetEmboss>>(ActionId::CHANGE_EMBOSS);
    handler.Register<Switch<&RunFormat::SetImprint>>(ActionId::CHANGE_IMPRINT);

    handler.Register<Number<&RunFormat::SetVertAlign>>(ActionId::CHANGE_VERT_ALIGN);
    handler.Register<Number<&RunFormat::SetEm>>(ActionId::CHANGE_EMPHASIS);
    constexpr int FARTHEST = 31680;  // in twips
    constexpr int WIDEST = 600;      // in percent
    handler.Register<Within<Number<&RunFormat::SetSpacing>, -FARTHEST, FARTHEST>>(
        ActionId::CHANGE_FONT_SPACING);
    handler.Register<ListedAs<Within<Number<&RunFormat::SetPosition>, -FARTHEST, FARTHEST>,
                              ActionId::CHANGE_FONT_SPACING>>(ActionId::CHANGE_FONT_POSITION);
    handler.Register<Within<Number<&RunFormat::SetWidth>, 1, WIDEST>>(ActionId::CHANGE_FONT_WIDTH);
    handler.Register<ListedAs<Number<&setHighlightColor>, ActionId::CHANGE_FONT_COLOR>>(
        ActionId::CHANGE_HIGHLIGHT_COLOR);
    handler.Register<ChangeFontSize>(ActionId::CHANGE_FONT_SIZE);
    handler.Register<ChangeRunProperty<&setColor, bool, int>>(ActionId::CHANGE_FONT_COLOR);
    handler.Register<ChangeUnderline>(ActionId::CHANGE_UNDERLINE);
    handler.Register<ChangeFontName>(ActionId::CHANGE_FONT_NAME);
    handler.Register<ChangeRunFormat>(ActionId::CHANGE_RUN_FORMAT);
}

void registerStepActions(WriteActionHandler& handler) {
    handler.Register<StepRunProperty<&RunFormat::SetSize, FormatModifier::INCREASE_FONT_SIZE,
                                     &Limits::maximumSize, float>>(ActionId::INCREASE_FONT_SIZE);
    handler.Register<StepRunProperty<&RunFormat::SetSize, FormatModifier::DECREASE_FONT_SIZE,
                                     &Limits::minimumSize, float>>(ActionId::DECREASE_FONT_SIZE);
    handler.Register<StepRunProperty<&RunFormat::SetSpacing, FormatModifier::INCREASE_FONT_SPACING,
                                     &Limits::maximumSpacing, int>>(
        ActionId::INCREASE_FONT_SPACING);
    handler.Register<StepRunProperty<&RunFormat::SetSpacing, FormatModifier::DECREASE_FONT_SPACING,
                                     &Limits::minimumSpacing, int>>(
        ActionId::DECREASE_FONT_SPACING);
    handler
        .Register<StepRunProperty<&RunFormat::SetPosition, FormatModifier::INCREASE_FONT_POSITION,
                                  &Limits::maximumPosition, int>>(ActionId::INCREASE_FONT_POSITION);
    handler
        .Register<StepRunProperty<&RunFormat::SetPosition, FormatModifier::DECREASE_FONT_POSITION,
                                  &Limits::minimumPosition, int>>(ActionId::DECREASE_FONT_POSITION);
    handler.Register<StepRunProperty<&RunFormat::SetWidth, FormatModifier::INCREASE_FONT_WIDTH,
                                     &Limits::maximumWidth, int>>(ActionId::INCREASE_FONT_WIDTH);
    handler.Register<StepRunProperty<&RunFormat::SetWidth, FormatModifier::DECREASE_FONT_WIDTH,
                                     &Limits::minimumWidth, int>>(ActionId::DECREASE_FONT_WIDTH);
}

void registerParagraphActions(WriteActionHandler& handler) {
    handler.Register<ChangeParagraphProperty<&ParagraphFormat::SetLogicalAlign, int>>(
        ActionId::CHANGE_PARAGRAPH_ALIGN);
    handler.Register<ChangeParagraphProperty<&ParagraphFormat::SetBidi, bool>>(
        ActionId::CHANGE_PARAGRAPH_DIRECTION);
    handler.Register<Within<ChangeParagraphProperty<&ParagraphFormat::SetOutlineLevel, int>, 0,
                            ParagraphFormat::BODY_TEXT_LEVEL>>(
        ActionId::CHANGE_PARAGRAPH_OUTLINE_LEVEL);
    handler.Register<ChangeSpacing<&setSpacingBefore>>(ActionId::CHANGE_PARAGRAPH_SPACING_BEFORE);
    handler.Register<ChangeSpacing<&setSpacingAfter>>(ActionId::CHANGE_PARAGRAPH_SPACING_AFTER);
    handler.Register<ChangeLineSpacing>(ActionId::CHANGE_PARAGRAPH_SPACING_LINE);
    handler.Register<ListedAs<ChangeMargin, ActionId::CHANGE_BOLD>>(ActionId::CHANGE_MARGIN);
    handler.Register<ChangeParagraphStyle>(ActionId::CHANGE_PARAGRAPH_STYLE);
    handler.Register<ChangeParagraphDropCap>(ActionId::CHANGE_PARAGRAPH_DROP_CAP);
    handler.Register<ChangeParagraphFormat>(ActionId::CHANGE_PARAGRAPH_FORMAT);
}

void registerSectionActions(WriteActionHandler& handler) {
    handler.Register<ChangeSectionProperty<&FormatModifier::ModifyColumns, int>>(
        ActionId::CHANGE_COLUMNS);
    handler.Register<ChangeSectionProperty<&FormatModifier::ModifyColumnsSeperater, bool>>(
        ActionId::CHANGE_COLUMNS_SEPARATOR);
    handler.Register<ChangeSectionProperty<&FormatModifier::ModifySectionDirection, bool>>(
        ActionId::CHANGE_SECTION_DIRECTION);
}

}  // namespace

void registerFormatActions(WriteActionHandler& handler) {
    registerCharacterActions(handler);
    registerStepActions(handler);
    registerParagraphActions(handler);
    registerSectionActions(handler);
    handler.Register<CopyFormat>(ActionId::COPY_FORMAT);
    handler.Register<PasteFormat>(ActionId::PASTE_FORMAT);
}

}  // namespace qro_write_ctrl
