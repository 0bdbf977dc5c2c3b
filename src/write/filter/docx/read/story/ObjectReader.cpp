/*
 * Reads VML pictures, embedded objects and the page background. A picture or object element opens
 * a VML drawing. An object found inside it begins a field, collects the instruction and writes it
 * when the object element ends; the end of the outer element then puts the shape in as the result
 * and closes the field. The field state in the open drawing carries this from call to call: no
 * field, field code, field result. If no field was begun, the same path places a plain picture.
 */
#include "write/filter/docx/read/story/ObjectReader.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "common/OleData.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/Shape.h"
#include "drawing/model/ShapeDescription.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/filter/docx/read/story/DrawingReader.h"
#include "write/filter/docx/read/story/FieldReader.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Document.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_write::Field;

namespace {

constexpr const char16_t* ICON = u"Icon";

// The instruction of the field, up to the field codes that the document adds.
std::u16string GetInstruction(const qro_common::OleData& object) {
    // The name known for the kind goes first, and the ProgID from the file stands in when there is
    // none: "My.Object.1" then gives " EMBED My.Object.1 ".
    const std::u16string name = qro_base::ToUtf16(qro_common::getOleProgIdString(object.GetKind()));
    return u" EMBED " + (name.empty() ? object.GetProgId() : name) + u' ';
}

// A part of 255, as the document writes it.
float ReadFraction(const std::u16string& value) {
    // The text is hexadecimal: "99" is 153, and 153 / 255 gives 0.6.
    return static_cast<float>(Narrow<uint8_t>(ReadHexadecimal(value))) / 255;
}

Color ReadThemeColor(const XMLAttributes& attributes, ColorValue::SchemeColor slot) {
    Color color(slot);
    if (const std::u16string* tint = FindValue(attributes, u"themeTint"))
        color.SetEffect(ColorValue::Effect::TINT, ReadFraction(*tint));
    if (const std::u16string* shade = FindValue(attributes, u"themeShade")) {
        // The two light slots take the shade as LUM and the others as LUM_MOD, with the same
        // fraction: "80" is 128 / 255, about 0.5.
        const bool light = slot == ColorValue::LT1 || slot == ColorValue::LT2;
        color.SetEffect(light ? ColorValue::Effect::LUM : ColorValue::Effect::LUM_MOD,
                        ReadFraction(*shade));
    }
    return color;
}

}  // namespace

void ObjectReader::StartPict(std::u16string&, std::u16string&, XMLAttributes&) {
    drawings_.Open(XMLVocabulary::VML);
}

// The picture of an embedded object is the result of its field.
void ObjectReader::EndPict(std::u16string&, std::u16string&) {
    const DrawingReader::OpenDrawing* drawing = drawings_.Find(XMLVocabulary::VML);
    if (!drawing)
        return;
    const bool isObject = drawing->field != DrawingReader::OpenDrawing::NO_FIELD;
    if (isObject) {
        // The instruction was written at the end of the object element, so the separator comes
        // now, then the shape as the result, then the end of the field.
        fields_.Separate();
        if (qro_drawing::Shape* shape = drawings_.GetCurrentShape())
            shape->SetOleObject(true);
    }
    drawings_.AppendShape();
    if (isObject)
        fields_.End();
    drawings_.Close();
}

void ObjectReader::StartOLEObject(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    DrawingReader::OpenDrawing* drawing = drawings_.Find(XMLVocabulary::VML);
    const qro_drawing_filter::VMLHandler* shapes = context_.vmlHandler;
    const std::u16string* relationshipId = FindValue(attributes, u"id");
    const std::u16string* shapeId = FindValue(attributes, u"ShapeID");
    // A drawing takes one object, so a second one is passed over. When a part is missing from the
    // start, the state stays at NO_FIELD and EndPict places the picture alone.
    if (!drawing || drawing->field != DrawingReader::OpenDrawing::NO_FIELD ||
        !text_.GetParagraph() || !shapes || !relationships_ || !relationshipId || !shapeId) {
        return;
    }
    const auto target = relationships_->find(*relationshipId);
    // The shape is looked up among those already read, so it has to come before the object that
    // names it.
    const auto shape = shapes->GetShapesById().find(*shapeId);
    if (target == relationships_->end() || shape == shapes->GetShapesById().end())
        return;
    std::unique_ptr<qro_common::OleData> object = context_.CopyEmbeddedObject(target->second);
    if (!object)
        return;

    // The object gets the id of the shape in the model; the ShapeID text of the file serves for
    // the lookup alone.
    object->SetShapeId(shape->second->GetShapeId());
    const std::u16string* aspect = FindValue(attributes, u"DrawAspect");
    // A missing aspect, or one other than exactly "Icon", shows the content.
    object->SetDisplayAsIcon(aspect && *aspect == ICON);
    if (const std::u16string* progId = FindValue(attributes, u"ProgID")) {
        object->SetKind(qro_common::getOleProgId(qro_base::ToUtf8(*progId).c_str()));
        object->SetProgId(*progId);
    }
    // The field would show the whole group.
    if (shape->second->GetGrouped()) {
        // The shape takes the object over and the state stays at NO_FIELD, so EndPict writes no
        // field around the group.
        qro_drawing::ShapeDescription::SetObject(*shape->second, std::move(object));
        return;
    }
    drawing->field = DrawingReader::OpenDrawing::FIELD_CODE;
    // Needs the kind and the ProgID set above, and has to come before the object is released to
    // the field.
    instruction_ = GetInstruction(*object);
    // There is none in a tracked deletion.
    if (const qro_write::FieldNode* mark = fields_.Begin()) {
        mark->GetField()->SetFlag(Field::FLAG_ZOMBIE_EMBED, true);
        // The field takes ownership. Without a mark the copy is freed on return, while the state
        // still leads to a code and a result.
        mark->GetField()->SetData(Field::EMBED, object.release());
    }
}

void ObjectReader::EndOLEObject(std::u16string&, std::u16string&) {
    DrawingReader::OpenDrawing* drawing = drawings_.Find(XMLVocabulary::VML);
    // Emptied even when the object was refused, so that its field codes don't end up in the next
    // instruction.
    const std::u16string instruction = std::exchange(instruction_, {});
    if (!drawing || drawing->field != DrawingReader::OpenDrawing::FIELD_CODE)
        return;
    text_.Append(instruction);
    drawing->field = DrawingReader::OpenDrawing::FIELD_RESULT;
}

void ObjectReader::StartFieldCodes(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.SetCollector(&instruction_);
}

void ObjectReader::EndFieldCodes(std::u16string&, std::u16string&) {
    text_.SetCollector(nullptr);
    // Keeps the instruction ending in a space, as GetInstruction does: " EMBED My.Object.1 \s"
    // gets one more character, and a text that already ends in a space stays as it is.
    if (!instruction_.ends_with(u' '))
        instruction_ += u' ';
}

void ObjectReader::StartBackground(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* color = FindValue(attributes, u"color");
    // A theme colour wins over a plain one. With neither, or with an automatic colour, the
    // document keeps the background it has.
    if (const std::u16string* themeColor = FindValue(attributes, u"themeColor")) {
        document_.SetBackgroundColor(ReadThemeColor(
            attributes, context_.drawingMLContext.valueImporter.GetClrScheme(*themeColor)));
    } else if (color && !DocxImportUtils::IsAuto(*color)) {
        document_.SetBackgroundColor(ReadRgb(*color));
    }
}

void ObjectReader::StartBackgroundShape(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    qro_drawing_filter::VMLHandler* shapes = context_.vmlHandler;
    if (!shapes)
        return;
    shapes->StartBackground();
    // Comes after StartBackground when the shape lies inside the background element, so its fill
    // replaces the colour set there.
    if (const std::u16string* color = FindValue(attributes, u"fillcolor"))
        document_.SetBackgroundColor(qro_drawing_filter::HandleFillColor(*color));
}

void ObjectReader::EndBackgroundShape(std::u16string&, std::u16string&) {
    if (context_.vmlHandler)
        context_.vmlHandler->EndBackground();
}

}  // namespace qro_write_filter
