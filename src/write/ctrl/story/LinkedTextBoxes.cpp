/*
 * Picks linked text boxes out of shapes and nested groups, and tells which of them have their
 * whole chain at hand. The link tests are applied to single shapes only, as groups are replaced by
 * their members. ResolveTxbxFullLinkInfo indexes the linked shapes by id and then follows the
 * links of each one both ways through that index. A negative id stands for no link.
 */
#include "write/ctrl/story/LinkedTextBoxes.h"

#include "drawing/model/GroupShape.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;

namespace {

template <typename Test>
void collect(Shape& shape, std::vector<Shape*>& shapes, Test test) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            collect(*group->GetChild(index), shapes, test);
    } else if (test(shape)) {
        shapes.push_back(&shape);
    }
}

using ShapesById = std::map<int, const Shape*>;

// Follows the chain in one direction. It may be damaged, and go round in circles.
template <typename GetNext>
bool isWhole(const Shape& shape, const ShapesById& known, GetNext getNext) {
    // The limit ends the loop when links go in a circle, and the result is then true because each
    // id was found. Two boxes linked to each other end it after three steps.
    size_t steps = 0;
    for (int id = (shape.*getNext)(); id >= 0 && steps <= known.size(); ++steps) {
        const auto next = known.find(id);
        if (next == known.end())
            return false;
        id = (next->second->*getNext)();
    }
    return true;
}

}  // namespace

std::map<int, bool> ResolveTxbxFullLinkInfo(const std::vector<Shape*>& shapes) {
    std::vector<Shape*> linked;
    for (Shape* shape : shapes)
        GetLinkedShapesInGroupShape(*shape, linked);
    ShapesById known;
    for (const Shape* shape : linked)
        known.emplace(shape->GetShapeId(), shape);
    std::map<int, bool> status;
    // Both directions are needed: if box 3 is absent from the chain 1, 2, 3, then 1 and 2 both get
    // false, and if 1 is absent, so do 2 and 3.
    for (const auto& [id, shape] : known)
        status.emplace(id, isWhole(*shape, known, &Shape::GetPreviousLinkedTextBox) &&
                               isWhole(*shape, known, &Shape::GetNextLinkedTextBox));
    return status;
}

void GetFirstLinkedShapesInGroupShape(Shape& shape, std::vector<Shape*>& shapes) {
    collect(shape, shapes, [](const Shape& member) {
        return member.GetPreviousLinkedTextBox() < 0 && member.GetNextLinkedTextBox() >= 0;
    });
}

void GetLinkedShapesInGroupShape(Shape& shape, std::vector<Shape*>& shapes) {
    collect(shape, shapes, [](const Shape& member) {
        return member.GetPreviousLinkedTextBox() >= 0 || member.GetNextLinkedTextBox() >= 0;
    });
}

}  // namespace qro_write_ctrl
