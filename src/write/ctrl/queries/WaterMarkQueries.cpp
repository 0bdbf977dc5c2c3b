#include "write/ctrl/queries/WaterMarkQueries.h"

#include <cmath>

#include "base/Saturate.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageManager.h"
#include "drawing/model/PictureFiles.h"
#include "drawing/model/ShapeFormats.h"
#include "fonts/FontManager.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/WaterMarks.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::GeoTextFormat;
using qro_drawing::getPictureSize;
using qro_drawing::ImageFormat;
using qro_drawing::PixelSize;
using qro_drawing::ShapeFormats;
using qro_drawing::ShapeValue;

namespace {

int getScale(const ShapeFormats& shape, const PageLayout& page,
             const qro_drawing::ImageManager& pictures) {
    constexpr float TWIPS_PER_INCH = 1440;
    constexpr int STEP = 10;
    const float pixelsPerTwip =
        qro_base::Environment::GetInstance()->GetScreenResolution() / TWIPS_PER_INCH;
    const float width = shape.GetShape().GetBounds().width * pixelsPerTwip;
    const float textWidth =
        (page.GetWidth() - page.GetLeftMargin() - page.GetRightMargin() - page.GetGutter()) *
        pixelsPerTwip;
    const ImageFormat* format = shape.Get<ImageFormat>();
    const qro_drawing::Image* picture =
        format ? pictures.GetImage(format->GetImageIndex()) : nullptr;
    const std::optional<PixelSize> size = picture ? getPictureSize(*picture) : std::nullopt;
    if (!size || std::trunc(width / STEP) == std::trunc(textWidth / STEP))
        return 0;
    // What lies behind the first decimal doesn't count.
    const int tenths = qro_base::SaturateToInt(width * 1000 / static_cast<float>(size->width));
    return tenths / 10 + (tenths % 10 >= 5);
}

WaterMarkInfo describePicture(const ShapeFormats& shape, const PageLayout& page,
                              const qro_drawing::ImageManager& pictures) {
    WaterMarkInfo info;
    info.isPicture = true;
    const ImageFormat* format = shape.Get<ImageFormat>();
    info.isTransient = format && format->GetEffectKind() == ImageFormat::LUMINANCE;
    info.scale = getScale(shape, page, pictures);
    return info;
}

std::optional<WaterMarkInfo> describeText(const ShapeFormats& shape) {
    constexpr float TWIPS_PER_POINT = 20;
    const GeoTextFormat* text = shape.Get<GeoTextFormat>();
    const auto* fonts = qro_common::FontManager::instance;
    const std::string font =
        text && text->GetFontIndex() >= 0 ? fonts->GetLocaleFontName(text->GetFontIndex()) : "";
    if (font.empty())
        return std::nullopt;
    WaterMarkInfo info;
    info.text = text->GetText();
    info.fontSize = qro_base::SaturateToInt(text->GetFontSize() / TWIPS_PER_POINT);
    info.fontName = qro_base::ToUtf16(font);
    info.isRotate = shape.GetShape().GetRotation() != 0;
    if (const auto* fill = shape.Get<qro_common::FillFormat>()) {
        qro_common::Color color = fill->GetColor();
        info.isTransient = color.GetAlpha() == 0.5f;
        if (info.isTransient)
            color.RemoveEffect(qro_common::ColorValue::Effect::ALPHA);
        info.fontColor = color.GetARGB(nullptr, nullptr).Pack();
    }
    return info;
}

}  // namespace

std::optional<WaterMarkInfo> getWaterMarkInfo(WriteDocumentSession& session) {
    const PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const PageLayout* page =
        pages ? pages->GetPage(session.GetSelection().GetAdjacentPageIndex()) : nullptr;
    if (!page || !page->GetHeaderInfo())
        return std::nullopt;
    const qro_write::Document& document = *session.GetDocument();
    const auto& drawings = document.GetDrawingGroupContainer();
    const qro_write::ShapeNode* anchor =
        findWaterMark(document, page->GetHeaderInfo()->GetStoryId());
    qro_drawing::Shape* found = anchor ? drawings.FindShape(anchor->GetShapeId()) : nullptr;
    const qro_drawing::AutoShape* shape = found ? found->AsAutoShape() : nullptr;
    if (!shape)
        return std::nullopt;
    const ShapeFormats formats(*found, drawings.GetFormatManager());
    switch (shape->GetShapeType()) {
        case ShapeValue::PICTURE_FRAME:
            return describePicture(formats, *page, drawings.GetImageManager());
        case ShapeValue::TEXT_PLAIN_TEXT:
            return describeText(formats);
        default:
            return std::nullopt;
    }
}

}  // namespace qro_write_ctrl
