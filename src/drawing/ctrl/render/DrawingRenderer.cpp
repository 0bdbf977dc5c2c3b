/*
 * Draws laid out shapes on a canvas or, without one, has their pictures made for the cache.
 * DrawShape is the way in: it tests visibility, opens the scope in which formats_ answers for the
 * shape, and sends groups to their members, which come back to DrawShape, and single shapes to the
 * cache, to EffectDrawing or straight to the canvas. EffectDrawing calls back through DrawUpright,
 * DrawInPlace and DrawText. These read from formats_, so they have to run while the scope of their
 * shape is open.
 */
#include "drawing/ctrl/render/DrawingRenderer.h"

#include <algorithm>
#include <iterator>

#include "common/colors/ThemeManager.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/Stroke.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/GroupShapeLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/ctrl/render/ShapeTextBoxRenderer.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"

namespace qro_drawing_ctrl {

using qro_common::Color;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::Canvas;
using qro_renderer::CanvasStateGuard;

namespace {

Point GetCentre(const Rect& rect) {
    return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

void Rotate(Canvas& canvas, float degrees, const Point& centre) {
    if (degrees == 0)
        return;
    canvas.Translate(centre.x, centre.y);
    canvas.Rotate(degrees);
    canvas.Translate(-centre.x, -centre.y);
}

void Flip(Canvas& canvas, const ShapeLayoutInfo& info, const Point& centre) {
    if (!info.flipHorizontal && !info.flipVertical)
        return;
    canvas.Translate(centre.x, centre.y);
    // A factor of -1 mirrors about the centre: with the centre at x = 50, a point at 10 becomes
    // -40, then 40, and lands at 90.
    canvas.Scale(info.flipHorizontal ? -1 : 1, info.flipVertical ? -1 : 1);
    canvas.Translate(-centre.x, -centre.y);
}

// Lets text be drawn on the colour of its shape for the length of a scope. A null stack or colour
// changes nothing.
class TextBackground {
public:
    // stack_ stays null unless there are both a stack and a colour, so the destructor pops just
    // what was pushed here.
    TextBackground(std::deque<Color>* stack, const Color* color) : stack_(color ? stack : nullptr) {
        if (stack_)
            stack_->push_back(*color);
    }
    TextBackground(const TextBackground&) = delete;
    TextBackground& operator=(const TextBackground&) = delete;
    ~TextBackground() {
        if (stack_)
            stack_->pop_back();
    }

private:
    std::deque<Color>* const stack_;
};

}  // namespace

// The context must have its theme manager set, as it is dereferenced here. effects_ is declared
// after formats_ and surface_ in the class, and has to be, because it is given parts of both.
DrawingRenderer::DrawingRenderer(DrawingRenderContext& context,
                                 const qro_drawing::IDrawingGroupContainer& container)
    : context_(context),
      formats_(container.GetFormatManager(), *context.themeManager),
      surface_{context, container, context.themeManager->GetColorScheme()},
      effects_(context, formats_, surface_.colors, *this) {}

DrawingRenderer::~DrawingRenderer() = default;

void DrawingRenderer::DrawShape(Canvas* canvas, const ShapeLayout& layout, const Rect& bounds,
                                const Point* position) {
    if (!IsVisible(bounds, position) || (context_.isStopped && context_.isStopped()))
        return;
    const FormatResolveHandler::ShapeScope shape(formats_, layout.GetShape());
    if (layout.GetType() == qro_ctrl::LayoutType::GROUP_SHAPE) {
        DrawGroupShape(canvas, static_cast<const GroupShapeLayout&>(layout));
        return;
    }
    if (!canvas) {
        FillCache(static_cast<const AutoShapeLayout&>(layout));
        return;
    }
    // The shape under editing is drawn plainly even if it has effects, because their layers are
    // turned with the shape while it has to stand upright.
    if (!IsActive(layout) && effects_.IsNeeded(layout))
        effects_.Draw(canvas, layout);
    else
        DrawInPlace(*canvas, layout);
}

std::vector<PictureLoader::Decoding<void>> DrawingRenderer::PreparePictures(
    const ShapeLayout& layout) {
    // PrepareOwnPictures looks at the fill, so the scopes are opened here as they are in
    // DrawShape, group first and then member. Visibility isn't tested.
    const FormatResolveHandler::ShapeScope shape(formats_, layout.GetShape());
    if (layout.GetType() != qro_ctrl::LayoutType::GROUP_SHAPE)
        return PrepareOwnPictures(static_cast<const AutoShapeLayout&>(layout));
    const auto& group = static_cast<const GroupShapeLayout&>(layout);
    std::vector<PictureLoader::Decoding<void>> pictures;
    for (int index = 0; index < group.GetChildCount(); ++index)
        std::ranges::move(PreparePictures(*group.GetMember(index)), std::back_inserter(pictures));
    return pictures;
}

std::vector<PictureLoader::Decoding<void>> DrawingRenderer::PrepareOwnPictures(
    const AutoShapeLayout& layout) const {
    std::vector<PictureLoader::Decoding<void>> pictures;
    if (const int index = layout.GetShape().GetImageFormatIndex(); index >= 0) {
        pictures.push_back(pictures_.PrepareCache(
            layout, *formats_.GetFormatManager().GetImageFormats().Get(index)));
    }
    // Only effects show the fill in the cache.
    const FillFormatResolver& fill = formats_.GetFill();
    const bool hasPicture = !fill.IsEmpty() && fill.IsFilled() && fill.GetImageFill() &&
                            fill.GetFillType() == qro_common::FillFormat::PICTURE;
    if (hasPicture && effects_.IsNeeded(layout))
        pictures.push_back(pictureFills_.Prepare(*fill.GetImageFill()));
    // Preparing may yield null; without those entries callers can run each decoding untested, as
    // FillCache does.
    std::erase(pictures, nullptr);
    return pictures;
}

void DrawingRenderer::FillCache(const AutoShapeLayout& layout) {
    DrawingCacheManager* const cache = context_.cacheManager;
    if (!cache || context_.mode != DrawingRenderContext::CACHE_MODE)
        return;
    const qro_drawing::Shape& shape = layout.GetShape();
    // The decodings run here and now, ahead of the effects, since the layers made below show the
    // shape with its picture and fill.
    for (const auto& decode : PrepareOwnPictures(layout))
        decode();
    if (effects_.IsNeeded(layout))
        effects_.Draw(nullptr, layout);
    // Effects that aren't shown are done too, or they would be asked for again and again.
    for (const auto type : {DrawingCacheManager::FOREGROUND, DrawingCacheManager::OUTER_SHADOW,
                            DrawingCacheManager::REFLECTION}) {
        const DrawingCacheManager::State state = cache->GetStatus(shape.GetShapeId(), type);
        if (state != DrawingCacheManager::NONE && state != DrawingCacheManager::INVALID)
            continue;
        // The entry is closed with a null bitmap, in the same order of begin, set and finish as in
        // EffectDrawing::FillCache. Entries in other states, such as a VALID layer, keep what they
        // hold.
        cache->Create(shape.GetShapeId(), type);
        cache->SetCache(shape.GetShapeId(), type, nullptr, nullptr);
        cache->Done(shape.GetShapeId(), type);
    }
}

// Edges that touch count as visible. With a region from 0 to 100, a shape 50 wide at x = 100
// passes, as 100 <= 100 and 0 <= 150, while one at 101 doesn't.
bool DrawingRenderer::IsVisible(const Rect& bounds, const Point* position) const {
    if (!context_.visibleRegion)
        return true;
    const Rect& region = *context_.visibleRegion;
    const Point corner = position ? *position : Point(bounds.x, bounds.y);
    return corner.x <= region.x + region.width && region.x <= corner.x + bounds.width &&
           corner.y <= region.y + region.height && region.y <= corner.y + bounds.height;
}

bool DrawingRenderer::IsActive(const ShapeLayout& layout) const {
    return context_.activeTextBoxShapeId >= 0 &&
           layout.GetShape().GetShapeId() == context_.activeTextBoxShapeId;
}

void DrawingRenderer::MoveToFrame(Canvas& canvas, const ShapeLayout& layout) const {
    // With decodePictures the frame's corner is taken to lie at the canvas origin already, with no
    // room for effects around it.
    if (context_.decodePictures)
        return;
    const qro_graphics::Insets& extent = layout.GetRenderingExtent();
    const Rect corner = surface_.ToPixels({extent.left, extent.top, 0, 0});
    canvas.Translate(corner.x, corner.y);
}

void DrawingRenderer::DrawGroupShape(Canvas* canvas, const GroupShapeLayout& group) {
    for (int index = 0; index < group.GetChildCount(); ++index) {
        const ShapeLayout& member = *group.GetMember(index);
        const qro_graphics::Insets& extent = member.GetRenderingExtent();
        // The member's frame grows by its extent on each side: x 100 and width 200 with an extent
        // of 10 left and 30 right give x 90 and width 240.
        Rect bounds = surface_.ToPixels({member.GetX() - extent.left, member.GetY() - extent.top,
                                         extent.left + member.GetWidth() + extent.right,
                                         extent.top + member.GetHeight() + extent.bottom});
        if (!canvas) {
            DrawShape(nullptr, member, bounds, nullptr);
            continue;
        }
        const CanvasStateGuard state(*canvas);
        MoveToFrame(*canvas, group);
        canvas->Translate(bounds.x, bounds.y);
        // Entries 2 and 5 of the transform hold its shift in x and y. The canvas stands at the
        // member now, so the bounds start at 0 and the visibility test uses this place on the
        // canvas instead.
        const Point place(canvas->GetTrasnformIndex(2), canvas->GetTrasnformIndex(5));
        DrawShape(canvas, member, {0, 0, bounds.width, bounds.height}, &place);
    }
}

void DrawingRenderer::DrawInPlace(Canvas& canvas, const ShapeLayout& layout) {
    const ShapePropertyLayouts* places = layout.GetPropertyLayouts();
    if (!places)
        return;
    {
        // The block ends before the text, which has to start from the untouched canvas: DrawText
        // does its own moving and turning, and doesn't mirror.
        const CanvasStateGuard state(canvas);
        MoveToFrame(canvas, layout);
        const ShapeLayoutInfo& info = places->transform.info;
        const Point centre =
            GetCentre(surface_.ToPixels({0, 0, layout.GetWidth(), layout.GetHeight()}));
        if (!context_.decodePictures && !IsActive(layout))
            Rotate(canvas, info.rotation, centre);
        Flip(canvas, info, centre);
        DrawAutoShape(canvas, static_cast<const AutoShapeLayout&>(layout));
    }
    DrawText(canvas, layout);
}

// EffectDrawing paints its foreground bitmap with this. Rotation and mirroring are left out, as
// they are applied when the layer is drawn or its shadow is made.
void DrawingRenderer::DrawUpright(Canvas& canvas, const ShapeLayout& layout) {
    const ShapePropertyLayouts* places = layout.GetPropertyLayouts();
    if (!places)
        return;
    const CanvasStateGuard state(canvas);
    const Rect drawn = surface_.ToPixels(places->transform.info.sourceRect);
    // If the drawing starts 5 pixels left of the frame, x is -5 and the canvas moves 5 to the
    // right, so nothing falls outside the bitmap.
    canvas.Translate(-drawn.x, -drawn.y);
    DrawAutoShape(canvas, static_cast<const AutoShapeLayout&>(layout));
}

void DrawingRenderer::DrawAutoShape(Canvas& canvas, const AutoShapeLayout& layout) {
    const FillFormatResolver& fill = formats_.GetFill();
    const LineFormatResolver& line = formats_.GetLine();
    const auto* shape = layout.GetShape().AsAutoShape();
    if (!fill.IsEmpty() && fill.IsFilled() && layout.GetShape().IsFillOK())
        fills_.DrawFill(canvas, layout, fill);

    if (const int index = layout.GetShape().GetImageFormatIndex(); index >= 0) {
        const qro_drawing::ImageFormat& picture =
            *formats_.GetFormatManager().GetImageFormats().Get(index);
        if (!pictures_.DrawImageCache(canvas, layout, picture))
            DrawRegion(canvas, layout, picture.GetImageIndex() < 0);
    } else if (shape && shape->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL) {
        DrawRegion(canvas, layout, false);
    }

    if (!line.IsEmpty() && line.GetFillFormatResolver()->IsFilled()) {
        const Sp3dFormatResolver& sp3d = formats_.GetSp3d();
        // A bevel needs a style and a height other than zero here, whereas
        // EffectDrawing::HasInnerEffect asks just for the style.
        const bool isBevelled = layout.GetShape().HasSp3dFormatIndex() &&
                                (sp3d.GetTopBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE ||
                                 sp3d.GetBottomBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE) &&
                                (sp3d.GetTopBevelHeight() != 0 || sp3d.GetBottomBevelHeight() != 0);
        fills_.DrawStroke(canvas, layout, line, isBevelled);
    }
}

void DrawingRenderer::DrawText(Canvas& canvas, const ShapeLayout& layout) {
    const auto& shape = static_cast<const AutoShapeLayout&>(layout);
    const TextBoxLayout* textBox = shape.GetTextBoxLayout();
    if (!textBoxRenderer_ || !textBox || !shape.GetText())
        return;
    const FillFormatResolver& fill = formats_.GetFill();
    // A solid fill has one colour to name; for other fills the stack stays as it is.
    const bool isPlain =
        !fill.IsEmpty() && fill.IsFilled() && fill.GetFillType() == qro_common::FillFormat::SOLID;
    const TextBackground background(backgroundColorStack_, isPlain ? &fill.GetColor() : nullptr);

    const CanvasStateGuard state(canvas);
    // Read before MoveToFrame, so it is where the canvas stood on entry rather than the corner of
    // the frame.
    const Rect origin(canvas.GetTrasnformIndex(2), canvas.GetTrasnformIndex(5), 0, 0);
    MoveToFrame(canvas, layout);
    const Rect frame = surface_.ToPixels(textBox->GetTextRect());
    if (!IsActive(layout)) {
        // In effect the text turns about the middle of its own rectangle first, and about the
        // middle of the shape after that.
        Rotate(canvas, textBox->GetRotation(),
               GetCentre(surface_.ToPixels({0, 0, layout.GetWidth(), layout.GetHeight()})));
        Rotate(canvas, textBox->GetTextRotation(), GetCentre(frame));
    }
    textBoxRenderer_->DrawTextBox(canvas, *shape.GetText(), layout.GetShape().GetShapeStyle(),
                                  frame, origin, context_.zoom);
}

void DrawingRenderer::DrawRegion(Canvas& canvas, const ShapeLayout& layout, bool cross) const {
    constexpr unsigned int LIGHT_GREY = 0xFFCCCCCC;
    // Declared ahead of the guard, so that it is destroyed after it: the guard's attribute is
    // given a pointer to it.
    qro_renderer::Stroke stroke;
    qro_renderer::CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetPaintStyle(qro_renderer::Attribute::STROKE);
    attribute.Get().SetColor(LIGHT_GREY);
    attribute.Get().SetStroke(&stroke);
    attribute.Apply();
    const Rect frame = surface_.ToPixels({0, 0, layout.GetWidth(), layout.GetHeight()});
    canvas.DrawRect(frame);
    if (cross) {
        canvas.DrawLine(0, 0, frame.width, frame.height);
        canvas.DrawLine(0, frame.height, frame.width, 0);
    }
}

}  // namespace qro_drawing_ctrl
