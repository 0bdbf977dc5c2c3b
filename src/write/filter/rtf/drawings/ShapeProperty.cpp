/*
 * Turns an \sp group into a property of the shape around it. MakeText gives \sn and \sv a
 * collector that hands its whole text to the matching setter. When the group ends, OnEnd enters
 * what was gathered into the shape that ShapeOwner finds, or drops it if there is none.
 */
#include "write/filter/rtf/drawings/ShapeProperty.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/TextCollector.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/drawings/ShapeOwner.h"
#include "write/filter/rtf/drawings/ShapePropertyNames.h"

namespace qro_write_filter {

namespace {

class PropertyText final : public TextCollector {
public:
    using Setter = void (ShapeProperty::*)(std::u16string);

    PropertyText(RTFContext& context, ShapeProperty& property, Setter setter)
        : TextCollector(context), property_(property), setter_(setter) {}

private:
    void OnWholeText(std::u16string& text) override { (property_.*setter_)(std::move(text)); }

    ShapeProperty& property_;
    const Setter setter_;
};

}  // namespace

std::unique_ptr<Destination> ShapeProperty::MakeText(RTFContext& context, const ControlWord& word) {
    auto* const property = context.FindDestination<ShapeProperty>();
    if (!property)
        return nullptr;
    return std::make_unique<PropertyText>(
        context, *property,
        word.word == RTFWord::SN ? &ShapeProperty::SetName : &ShapeProperty::SetValue);
}

void ShapeProperty::OnEnd() {
    RTFShape* const shape = ShapeOwner::FindShape(GetContext());
    if (!shape)
        return;
    // An index from 0 on means a picture, which goes before any text. It is dropped if the name
    // isn't of the kind PICTURE.
    if (image_ < 0) {
        shape->SetProperty(name_, value_);
        return;
    }
    const ShapePropertyName* const name = FindShapeProperty(name_);
    if (name && name->kind == ShapePropertyName::PICTURE)
        shape->SetPicture(name->place.set, image_);
}

}  // namespace qro_write_filter
