#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>

#include "base/Saturate.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/PatternImageManager.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLGeometry.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::GradientStop;
using qro_common::ImageFill;
using qro_common::PatternImageValue;
using qro_graphics::Insets;
using qro_xml::XMLAttribute;
using Words = VMLValueImporter;

namespace {

constexpr int PARTS_PER_DEGREE = 60000;

struct FillColors {
    Color first;
    Color second;
};

FillColors ReadColors(const qro_xml::XMLAttributes& attributes, const VMLShapeInfo& shape) {
    FillColors colors{shape.fill->GetColor(), ColorValue::WHITE};
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"color"))
        HandleColor(*value, shape, colors.first);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"color2"))
        HandleColor(*value, shape, colors.second);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity"))
        HandleOpacity(*value, colors.first);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity2"))
        HandleOpacity(*value, colors.second);
    return colors;
}

bool IsRotatedWithShape(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"rotate");
    return !value || ParseOnOffValue(*value);
}

// The types of fills by their words.
FillFormat::FillType GetFillType(Words::FillWord word, FillFormat::FillType type) {
    switch (word) {
        case Words::SOLID:
            return FillFormat::SOLID;
        case Words::TILE:
            return FillFormat::PICTURE;
        case Words::PATTERN:
            return FillFormat::PATTERN;
        case Words::FRAME:
            return FillFormat::TEXTURE;
        case Words::BACKGROUND:
            return type;
        default:
            return FillFormat::GRADIENT;
    }
}

// Gradients.

// DrawingML turns gradients the other way round, from another start.
int ConvertAngleFromFillFocus(int angle, float focus) {
    struct Row {
        int angle;
        int unfocused;
        int focused;
    };
    static constexpr Row ROWS[] = {
        {0, 270, 90},   {90, 180, 0},  {-90, 180, 0},   {135, 135, 315}, {-45, 135, 315},
        {180, 90, 270}, {270, 0, 180}, {315, 315, 135}, {-135, 225, 45}, {-300, 210, 210},
    };
    const auto* row = std::ranges::find(ROWS, angle, &Row::angle);
    if (row == std::end(ROWS))
        return angle;
    return focus == 0 ? row->unfocused : row->focused;
}

// Each stop is a position, a blank, a colour and a semicolon. What follows the last one is the
// second colour of the fill once more.
std::vector<GradientStop> ReadStops(std::u16string_view text, const VMLShapeInfo& shape) {
    std::vector<GradientStop> stops;
    std::vector<std::u16string_view> pieces = Split(text, u';');
    pieces.pop_back();
    Color color;
    float position = 0;
    for (const std::u16string_view piece : pieces) {
        const size_t blank = piece.find(u' ');
        if (blank != piece.npos)
            position = ReadFixed(piece.substr(0, blank));
        HandleColor(piece.substr(blank + 1), shape, color);
        stops.emplace_back(color, position);
    }
    return stops;
}

// At a focus between the ends the gradient runs forth and back.
std::vector<GradientStop> MakeStops(const FillColors& colors, int angle, float focus) {
    constexpr float MIDDLE = 0.5f;
    const auto& [first, second] = colors;
    if (std::abs(focus) != MIDDLE)
        return {{first, 0}, {second, 1}};
    if ((focus > 0) == (angle != 0))
        return {{second, 0}, {first, MIDDLE}, {second, 1}};
    return {{first, 0}, {second, MIDDLE}, {first, 1}};
}

// Where the inner colour of a gradient lies, as fractions of the shape.
Insets ReadFocusRect(const qro_xml::XMLAttributes& attributes) {
    Insets rect;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"focusposition")) {
        const std::vector<std::u16string_view> numbers = Split(*value, u',');
        rect.left = rect.right = ReadFloat(numbers[0]);
        if (numbers.size() == 2)
            rect.top = rect.bottom = ReadFloat(numbers[1]);
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"focussize")) {
        const std::vector<std::u16string_view> numbers = Split(*value, u',');
        rect.right = rect.left + ReadFloat(numbers[0]);
        if (numbers.size() == 2)
            rect.bottom = rect.top + ReadFloat(numbers[1]);
    }
    return rect;
}

// From fractions to the insets of DrawingML, which know the centre and the corners only.
Insets ConvertFocusRect(const Insets& rect) {
    constexpr float CENTRE = 0.5f;
    constexpr auto ALL = static_cast<float>(WHOLE);
    if (rect == Insets(CENTRE, CENTRE, CENTRE, CENTRE))
        return {ALL / 2, ALL / 2, ALL / 2, ALL / 2};
    const auto near = [](float edge) { return std::trunc(edge) * ALL; };
    const auto far = [](float edge) {
        return static_cast<float>(qro_base::SaturateToInt(edge) ^ 1) * ALL;
    };
    return {near(rect.top), near(rect.left), far(rect.bottom), far(rect.right)};
}

// Patterns.

// The preset that a picture shows, if any; nothing for a picture that can't be a pattern.
std::optional<PatternImageValue::STYLE> FindPattern(const qro_drawing::Image* image) {
    constexpr unsigned int PIXEL_COUNT = 64;
    constexpr unsigned int ROW_COUNT = 8;
    const std::unique_ptr<qro_graphics::Bitmap> bitmap(
        qro_graphics::BitmapFactory::instance->Create(0, 0, qro_graphics::BitmapType::NONE));
    if (!image || !bitmap ||
        !qro_graphics::BitmapDecoder::instance
             ->DecodeImageFromMemory(bitmap.get(), image->GetData(), image->GetSize())
             .IsSuccess() ||
        bitmap->GetWidth() * bitmap->GetHeight() != PIXEL_COUNT) {
        return std::nullopt;
    }
    const std::unique_ptr<unsigned int[]> pixels(bitmap->CreatePatternBitmapByGif());
    if (!pixels)
        return std::nullopt;
    const auto& patterns = qro_renderer::PatternImageManager::GetInstance();
    const std::unique_ptr<unsigned char[]> rows(patterns.CreatePattern(pixels.get(), PIXEL_COUNT));
    if (!rows)
        return std::nullopt;
    return patterns.GetStyle(rows.get(), ROW_COUNT);
}

GradientFill ReadGradient(const qro_xml::XMLAttributes& attributes, const FillColors& colors,
                          const VMLShapeInfo& shape) {
    const std::u16string* type = XMLAttribute::FindValue(attributes, u"type");
    const std::u16string* angleText = XMLAttribute::FindValue(attributes, u"angle");
    const std::u16string* focusText = XMLAttribute::FindValue(attributes, u"focus");
    const std::u16string* stopText = XMLAttribute::FindValue(attributes, u"colors");
    const int angle = angleText ? ReadInteger(*angleText) : 0;
    const float focus = focusText ? static_cast<float>(ReadInteger(*focusText)) / 100 : 0;

    std::vector<GradientStop> stops;
    if (stopText)
        stops = ReadStops(*stopText, shape);
    if (stops.empty()) {
        stops = MakeStops(colors, angle, focus);
    } else {
        stops.insert(stops.begin(), GradientStop(colors.first, 0));
        stops.emplace_back(colors.second, 1);
    }

    const bool isLinear = !type || Words::GetFillType(*type) == Words::GRADIENT;
    GradientFill gradient;
    gradient.SetGradientType(isLinear ? GradientFillValue::LINEAR : GradientFillValue::RECT);
    gradient.SetGradientStops(std::move(stops));
    gradient.SetAngle(qro_base::SaturateToInt(
        static_cast<double>(ConvertAngleFromFillFocus(angle, focus)) * PARTS_PER_DEGREE));
    gradient.SetFillToRect(ReadFocusRect(attributes));
    gradient.SetRotateWithShape(IsRotatedWithShape(attributes));
    return gradient;
}

}  // namespace

void VMLHandler::StartFill(const Attributes& attributes) {
    VMLShapeInfo* info = GetShapeInfo();
    if (!info)
        return;
    FillFormat& fill = info->GetFill();
    if (work_.fillDepth++ > 0) {
        ExtendFill(attributes, fill);
        return;
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"type"))
        fill.SetFillType(GetFillType(Words::GetFillType(*value), fill.GetFillType()));
    const FillColors colors = ReadColors(attributes, *info);
    if (XMLAttribute::FindValue(attributes, u"opacity")) {
        Color color = fill.GetColor();
        color.SetAlpha(colors.first.GetAlpha());
        fill.SetColor(color);
    }

    switch (fill.GetFillType()) {
        case FillFormat::GRADIENT:
            fill.SetGradientFill(ReadGradient(attributes, colors, *info));
            break;
        case FillFormat::PATTERN:
            SetPattern(colors.first, colors.second, FindImage(attributes), fill);
            break;
        case FillFormat::PICTURE:
            SetPicture(FindImage(attributes), ImageFill::TILE, IsRotatedWithShape(attributes),
                       fill);
            break;
        case FillFormat::TEXTURE:
            if (const int image = FindImage(attributes); image >= 0)
                SetPicture(image, ImageFill::STRETCH, IsRotatedWithShape(attributes), fill);
            break;
        default:
            break;
    }
}

// Only now it is certain what kind of gradient this is.
void VMLHandler::EndFill() {
    VMLShapeInfo* info = GetShapeInfo();
    if (!info || work_.fillDepth == 0 || --work_.fillDepth > 0)
        return;
    FillFormat& fill = info->GetFill();
    if (fill.GetFillType() != FillFormat::GRADIENT || !fill.HasGradientFill())
        return;
    GradientFill gradient = *fill.GetGradientFill();
    if (gradient.GetGradientType() == GradientFillValue::LINEAR)
        return;
    gradient.SetFillToRect(ConvertFocusRect(gradient.GetFillToRect()));
    fill.SetGradientFill(gradient);
}

// A fill in a fill says more exactly of what type that is.
void VMLHandler::ExtendFill(const Attributes& attributes, FillFormat& fill) const {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"type");
    if (!value)
        return;
    const Words::FillWord type = Words::GetFillType(*value);
    if (type == Words::PATTERN)
        fill.SetFillType(FillFormat::PATTERN);
    if (type > Words::GRADIENT_UNSCALED || !fill.HasGradientFill())
        return;
    GradientFill gradient = *fill.GetGradientFill();
    // The angle doesn't follow the sides of the shape. The gradient is as linear as before.
    if (type == Words::GRADIENT_UNSCALED)
        gradient.SetScaled(false);
    else
        gradient.SetGradientType(static_cast<GradientFillValue::GradientType>(type));
    fill.SetGradientFill(gradient);
}

// The picture holds the pixels of one of the presets.
void VMLHandler::SetPattern(const Color& fore, const Color& back, int image,
                            FillFormat& fill) const {
    qro_common::PatternFill pattern;
    pattern.SetForeColor(fore);
    pattern.SetBackColor(back);
    if (image >= 0) {
        fill.SetImageId(image);
        const auto style = FindPattern(context_.container.GetImageManager().GetImage(image));
        if (!style)
            return;
        pattern.SetStyle(*style);
    }
    fill.SetPatternFill(pattern);
}

void VMLHandler::SetPicture(int image, ImageFill::Mode mode, bool rotates, FillFormat& fill) const {
    qro_drawing::ImageFormat format;
    format.SetImageIndex(image);
    if (mode == ImageFill::STRETCH)
        format.SetRotateWithShape(rotates);
    ImageFill picture;
    picture.SetMode(mode);
    picture.SetImageFormatIndex(formats_.GetImageFormats().Register(format));
    picture.SetRotateWithShape(rotates);
    fill.SetFillType(FillFormat::PICTURE);
    fill.SetImageId(image);
    fill.SetImageFill(picture);
}

}  // namespace qro_drawing_filter
