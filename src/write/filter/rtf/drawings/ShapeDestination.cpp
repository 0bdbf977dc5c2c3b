#include "write/filter/rtf/drawings/ShapeDestination.h"

#include <string>
#include <utility>

#include "drawing/model/GroupShape.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/ShapeText.h"

namespace qro_write_filter {

std::unique_ptr<Destination> ShapeDestination::Make(RTFContext& context, const ControlWord& word) {
    RTFShape* const outer = ShapeOwner::FindShape(context);
    const auto kind = word.word == RTFWord::SHPGRP ? RTFShape::GROUP : RTFShape::SHAPE;
    // Only groups have members. What else stands in a shape is about that shape, and so is a group
    // that is too deep.
    const bool isMember = outer && outer->IsGroup();
    const bool isTooDeep = isMember && kind == RTFShape::GROUP &&
                           outer->GetDepth() >= qro_drawing::GroupShape::MAX_GROUP_NESTING;
    if ((outer && !isMember) || isTooDeep)
        return std::make_unique<Destination>(context);
    return std::make_unique<ShapeDestination>(context, kind, outer);
}

ShapeDestination::ShapeDestination(RTFContext& context, RTFShape::Kind kind, RTFShape* group)
    : Destination(context), group_(group), shape_(std::make_unique<RTFShape>(kind, group)) {
    // Programs leave out \shpwr where text doesn't flow around the shape. It has a place of its
    // own all the same.
    constexpr int NOT_WRAPPED = 3;
    shape_->Set(RTFShape::WRAP_TYPE, NOT_WRAPPED);
}

void ShapeDestination::OnEnd() {
    if (const std::u16string text = shape_->TakePlainText(); !text.empty())
        AddText(text);
    if (group_)
        group_->AddMember(std::move(shape_));
    else
        shape_->Place(GetContext());
}

void ShapeDestination::AddText(const std::u16string& text) {
    const TextState state = GetContext().GetState();
    ShapeText story(GetContext(), *shape_);
    story.OnText(text);
    story.OnEnd();
    GetContext().GetState() = state;
}

}  // namespace qro_write_filter
