/*
 * Turns a finished RTFShape into a shape of the document. Place picks the drawing that the shape
 * belongs to, makes the shape there with its properties, gives it bounds, makes the members of a
 * group and at last anchors it in the current story. Backgrounds leave only a colour behind, and
 * list pictures are registered with the numbering instead of being anchored. Text boxes are noted
 * in the file's RTFDrawings, which links them once all shapes are there.
 */
#include "write/filter/rtf/drawings/RTFShape.h"

#include <algorithm>

#include "drawing/filter/PatternPicture.h"
#include "drawing/filter/officeart/BlipStore.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/read/OfficeArtColor.h"
#include "drawing/filter/officeart/read/ShapePlace.h"
#include "drawing/filter/officeart/read/ShapeProperties.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "text/nodes/NodeType.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/DetachedShapes.h"
#include "write/filter/rtf/drawings/RTFDrawings.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/story/OfficeArtPosition.h"
#include "write/filter/story/ShapeAnchor.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
using qro_drawing::IDrawingContainer;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_drawing_filter::OfficeArtAnchor;
using qro_drawing_filter::OfficeArtId;
using qro_graphics::Rect;
using qro_write::Story;

namespace {

// The pictures of one shape.
class ShapePictures final : public qro_drawing_filter::Blips {
public:
    ShapePictures(const std::vector<int>& images, const qro_drawing::ImageManager& manager)
        : images_(images), manager_(manager) {}

    int GetImage(int number) const override {
        // Numbers count from 1. For 0 the subtraction wraps round to the largest size_t, so the
        // one comparison below turns away 0, negative numbers and those beyond the list.
        const size_t index = static_cast<size_t>(number) - 1;
        return index < images_.size() ? images_[index] : -1;
    }
    qro_common::PatternImageValue::STYLE GetPattern(int number) const override {
        return qro_drawing_filter::FindPattern(manager_.GetImage(GetImage(number)))
            .value_or(qro_common::PatternImageValue::NONE);
    }

private:
    const std::vector<int>& images_;
    const qro_drawing::ImageManager& manager_;
};

// That of the body, or of headers and footers.
int GetDrawing(const Story* story) {
    // A text box has a story of its own, so the outermost owner decides: a shape in a text box of
    // a header belongs to the headers' drawing.
    while (story->GetOwnerStory())
        story = story->GetOwnerStory();
    const int type = story->GetType();
    return type == qro_text::NODE_HEADER || type == qro_text::NODE_FOOTER ? OfficeArtAnchor::HEADERS
                                                                          : OfficeArtAnchor::MAIN;
}

void AddListPicture(const Shape& picture, qro_write::NumberingManager& lists) {
    auto& pictures = lists.GetPictureBullets();
    // The key is the number of pictures so far, so the first gets 0 and the next 1. Lists know
    // their pictures by this order.
    pictures.emplace(static_cast<unsigned int>(pictures.size()), picture.GetShapeId());
}

}  // namespace

Shape* RTFShape::Place(RTFContext& context) {
    qro_write::Document& document = context.GetDocument();
    RTFStory& story = context.GetStory();
    const auto* detached = context.FindDestination<DetachedShapes>();
    if (detached && detached->IsBackground()) {
        SetBackground(document);
        return nullptr;
    }
    // Such a shape keeps its size but loses its place: edges of 0, -300, 400 and 0 become a
    // rectangle at 0, 0 that is 400 wide and 300 high.
    if (StandsOnLine()) {
        const Rect bounds = GetRect(LEFT);
        SetSize(bounds.width, bounds.height);
        numbers_[WRAP_TYPE] = 0;
    }
    const int drawing = detached ? qro_write::DrawingGroupContainer::BULLETS
                                 : GetDrawing(&story.builder.GetStory());
    IDrawingContainer& container =
        *document.GetDrawingGroupContainer().GetDrawingContainer(drawing);
    Shape& shape = Make(container, nullptr, context);
    qro_drawing_filter::SetStoredBounds(GetRect(LEFT), shape);
    const Rect bounds = shape.GetBounds();
    // The place moves from the shape to its anchor: a shape at 1440, 720 is set to 0, 0, and
    // MakePosition gets the old bounds for its offsets. Members are made only after this, because
    // they are scaled to the group's bounds.
    shape.SetBounds({0, 0, bounds.width, bounds.height});
    if (GroupShape* const group = shape.AsGroupShape())
        MakeMembers(container, *group, context);
    if (detached) {
        AddListPicture(shape, document.GetNumberingManager());
        return &shape;
    }

    ShapeAnchor anchor;
    anchor.position = MakePosition(bounds);
    anchor.bounds = shape.GetBounds();
    anchor.Take(shape);
    container.AdjustZIndex(anchor.position.GetZOrder());
    // The section is asked of the body, as the current story may be that of a header.
    if (shape.GetWatermark())
        document.GetWatermarkSections().push_back(context.GetBody().builder.GetSection());
    story.BeginContent(context);
    story.builder.AppendShape(anchor, context.GetFormats().GetRunFormat(context.GetState()));
    return &shape;
}

bool RTFShape::StandsOnLine() const {
    constexpr int CHARACTER = 3;
    // All four must hold. A shape without POSRELH fails the first test, and one from -300 to 20
    // fails the last, as it reaches below the line.
    return properties_.Get(OfficeArtId::POSRELH) == CHARACTER &&
           !properties_.Has(OfficeArtId::POSRELV) && numbers_[TOP] < 0 && numbers_[BOTTOM] <= 0;
}

// The size of a negative one would be the layout's trouble.
Rect RTFShape::GetRect(Number left) const {
    // Relies on the order left, top, right, bottom in the Number enum, for the page, member and
    // group edges alike. A left edge of 500 with a right one of 300 gives a width of 0.
    const auto get = [&](int place) { return static_cast<float>(numbers_[left + place]); };
    return {get(0), get(1), std::max(get(2) - get(0), 0.0f), std::max(get(3) - get(1), 0.0f)};
}

// A shape without a type that exists still shows its text.
ShapeValue::ShapeType RTFShape::GetType() const {
    const int type = numbers_[TYPE];
    return qro_drawing_filter::GetShapeType(
        type > ShapeValue::CUSTOM && type <= ShapeValue::TEXT_BOX
            ? type
            : qro_drawing_filter::NOT_PRIMITIVE,
        properties_);
}

// The shape is the container's, or the group's in it.
Shape& RTFShape::Make(IDrawingContainer& container, GroupShape* group, RTFContext& context) const {
    // Sets no bounds: Place takes them from the page edges, MakeMembers from the member edges.
    const auto& drawings = context.GetDocument().GetDrawingGroupContainer();
    std::unique_ptr<Shape> made;
    if (IsGroup())
        made = std::make_unique<GroupShape>();
    else
        made = std::make_unique<AutoShape>(GetType(), true, false);
    Shape& shape = *made;
    shape.SetShapeId(container.IncreaseLastShapeId());
    shape.SetFlipHorizontal(numbers_[FLIP_HORIZONTAL] != 0);
    shape.SetFlipVertical(numbers_[FLIP_VERTICAL] != 0);
    container.AddShape(made.release(), group);
    qro_drawing_filter::ApplyProperties(properties_,
                                        ShapePictures(images_, drawings.GetImageManager()),
                                        drawings.GetFormatManager(), shape);
    if (HasText())
        shape.SetClientTextbox(new qro_write::WriteTextBox(textStory_));
    // A box that only names a next one is noted too, or the chain would break at it. The next one
    // may not have been read yet, so nothing is linked here.
    if (HasText() || properties_.Has(OfficeArtId::HSP_NEXT)) {
        context.GetDrawings().AddTextBox(numbers_[ID],
                                         properties_.Get(OfficeArtId::HSP_NEXT).value_or(0), shape);
    }
    return shape;
}

void RTFShape::MakeMembers(IDrawingContainer& container, GroupShape& group,
                           RTFContext& context) const {
    for (const auto& member : members_) {
        Shape& shape = member->Make(container, &group, context);
        Rect bounds = member->GetRect(MEMBER_LEFT);
        qro_drawing_filter::ScaleToGroup(GetRect(GROUP_LEFT), group.GetBounds(), bounds);
        // An inner group needs its bounds before its own members are made, since they are scaled
        // to them in turn.
        qro_drawing_filter::SetStoredBounds(bounds, shape);
        if (GroupShape* const inner = shape.AsGroupShape())
            member->MakeMembers(container, *inner, context);
    }
}

qro_write::ShapePosition RTFShape::MakePosition(const Rect& bounds) const {
    OfficeArtAnchor anchor;
    anchor.horizontalRelation = numbers_[HORIZONTAL_RELATION];
    anchor.verticalRelation = numbers_[VERTICAL_RELATION];
    // Comes after the relations from the control words, so that properties can replace them.
    qro_drawing_filter::ReadAnchor(properties_, anchor);
    const bool isLocked = numbers_[IS_LOCKED] != 0;
    // Has to happen before SetPosition, which reads the anchor.
    if (isLocked)
        anchor.wrapDistance.left = anchor.wrapDistance.right = 0;

    qro_write::ShapePosition position;
    SetPosition(anchor, position);
    position.SetXOffset(bounds.x);
    position.SetYOffset(bounds.y);
    // Either source is enough to put the shape behind the text, the control word or the property.
    SetWrapType(numbers_[WRAP_TYPE], numbers_[IS_BEHIND_TEXT] != 0 || anchor.isBehindText,
                position);
    SetWrapSide(numbers_[WRAP_SIDE], position);
    position.SetZOrder(numbers_[Z_ORDER]);
    position.SetLocked(isLocked);
    return position;
}

void RTFShape::SetBackground(qro_write::Document& document) const {
    const std::optional<int32_t> color = properties_.Get(OfficeArtId::FILL_COLOR);
    // Without a fill colour the document's background and its display setting stay as they are.
    if (!color)
        return;
    document.SetBackgroundColor(qro_drawing_filter::OfficeArtColor(*color).GetRgb());
    document.GetDocProperties().SetDisplayBackgroundShape(true);
}

}  // namespace qro_write_filter
