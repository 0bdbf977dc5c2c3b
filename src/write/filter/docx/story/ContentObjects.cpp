/*
 * Reads pictures, embedded objects and the background of the pages. An embedded object becomes an
 * EMBED field with its picture as the result: StartPict opens a VML drawing, StartOLEObject begins
 * the field, EndOLEObject writes the instruction, and EndPict adds the shape and ends the field.
 * The open drawing records the progress, from NO_FIELD through FIELD_CODE to FIELD_RESULT. The
 * shape has to be read before the OLEObject element, which looks it up by its id.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "common/OleData.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "drawing/model/Shape.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/filter/docx/DocxImportUtils.h"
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
    // The name known for the kind comes before the ProgId of the document, which is used when that
    // name is empty. A ProgId of Abc.Doc would then give " EMBED Abc.Doc ", with a space at both
    // ends.
    const std::u16string name = qro_base::ToUtf16(qro_common::getOleProgIdString(object.GetKind()));
    return u" EMBED " + (name.empty() ? object.GetProgId() : name) + u' ';
}

// A part of 255, as the document writes it.
float ReadFraction(const std::u16string& value) {
    // The text 99 is hexadecimal for 153, and 153 / 255 gives 0.6.
    return static_cast<float>(Narrow<uint8_t>(ReadHexadecimal(value))) / 255;
}

Color ReadThemeColor(const XMLAttributes& attributes, ColorValue::SchemeColor slot) {
    Color color(slot);
    if (const std::u16string* tint = FindValue(attributes, u"themeTint"))
        color.SetEffect(ColorValue::Effect::TINT, ReadFraction(*tint));
    if (const std::u16string* shade = FindValue(attributes, u"themeShade")) {
        // The slot chooses the effect that carries the shade. For BF, which is 191 / 255 or about
        // 0.749, LT1 gets LUM and a slot other than LT1 and LT2 gets LUM_MOD.
        const bool light = slot == ColorValue::LT1 || slot == ColorValue::LT2;
        color.SetEffect(light ? ColorValue::Effect::LUM : ColorValue::Effect::LUM_MOD,
                        ReadFraction(*shade));
    }
    return color;
}

}  // namespace

void ContentFileHandler::AddObjectElements() {
    elements_.Add({
        {u"pict", &ContentFileHandler::StartPict, &ContentFileHandler::EndPict},
        {u"object", &ContentFileHandler::StartPict, &ContentFileHandler::EndPict},
        {u"OLEObject", &ContentFileHandler::StartOLEObject, &ContentFileHandler::EndOLEObject},
        {u"background", &ContentFileHandler::StartBackground, &ContentFileHandler::EndBackground},
    });
}

// The picture may stand in the text of a shape, which is not the one that it shows.
void ContentFileHandler::StartPict(std::u16string&, std::u16string&, XMLAttributes&) {
    if (vmlHandler_)
        vmlHandler_->Save();
    PushDrawing(VML);
}

// The picture of an embedded object is the result of its field.
void ContentFileHandler::EndPict(std::u16string&, std::u16string&) {
    const OpenDrawing* drawing = FindDrawing(VML);
    if (!drawing)
        return;
    if (drawing->field != OpenDrawing::NO_FIELD) {
        // The shape has to be appended between SeparateField and EndField to become the result of
        // the field. PopDrawing comes after the last look at the drawing's field.
        SeparateField();
        if (qro_drawing::Shape* shape = GetCurrentShape())
            shape->SetOleObject(true);
    }
    AppendShape();
    if (drawing->field != OpenDrawing::NO_FIELD)
        EndField();
    PopDrawing();
    if (vmlHandler_)
        vmlHandler_->Restore();
}

void ContentFileHandler::StartOLEObject(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    OpenDrawing* drawing = FindDrawing(VML);
    const std::u16string* relationshipId = FindValue(attributes, u"id");
    const std::u16string* shapeId = FindValue(attributes, u"ShapeID");
    // Requiring NO_FIELD means that a second object in the same picture cannot begin another
    // field.
    if (!drawing || drawing->field != OpenDrawing::NO_FIELD || !GetParagraph() || !vmlHandler_ ||
        !GetRelationships() || !relationshipId || !shapeId) {
        return;
    }
    const auto target = GetRelationships()->find(*relationshipId);
    const auto shape = vmlHandler_->GetShapesById().find(*shapeId);
    if (target == GetRelationships()->end() || shape == vmlHandler_->GetShapesById().end())
        return;
    std::unique_ptr<qro_common::OleData> object = context_.CopyEmbeddedObject(target->second);
    if (!object)
        return;

    object->SetShapeId(shape->second->GetShapeId());
    const std::u16string* aspect = FindValue(attributes, u"DrawAspect");
    object->SetDisplayAsIcon(aspect && *aspect == ICON);
    if (const std::u16string* progId = FindValue(attributes, u"ProgID")) {
        object->SetKind(qro_common::getOleProgId(qro_base::ToUtf8(*progId).c_str()));
        object->SetProgId(*progId);
    }
    drawing->field = OpenDrawing::FIELD_CODE;
    // Built while the object is still owned here. EndOLEObject takes the text from elementText_
    // and writes it.
    elementText_ = GetInstruction(*object);
    // There is none in a tracked deletion.
    if (const qro_write::FieldNode* mark = BeginField()) {
        mark->GetField()->SetFlag(Field::FLAG_ZOMBIE_EMBED, true);
        // The field data receives the object through release(). When BeginField gives no mark, the
        // unique_ptr destroys the copy instead.
        mark->GetField()->SetData(Field::EMBED, object.release());
    }
}

void ContentFileHandler::EndOLEObject(std::u16string&, std::u16string&) {
    OpenDrawing* drawing = FindDrawing(VML);
    // Emptied before the check, so that an early return leaves no text behind for a later element.
    const std::u16string instruction = std::exchange(elementText_, {});
    if (!drawing || drawing->field != OpenDrawing::FIELD_CODE)
        return;
    AppendText(instruction);
    drawing->field = OpenDrawing::FIELD_RESULT;
}

// The colour of the pages, and inside it the shape that fills them.
void ContentFileHandler::StartBackground(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    // The outer element finds a depth of 0 and sets the colour of the pages. One nested in it
    // finds 1 and goes to VML, where a fillcolor replaces the colour set before.
    if (backgroundDepth_++ > 0) {
        if (!vmlHandler_)
            return;
        vmlHandler_->StartBackground();
        if (const std::u16string* color = FindValue(attributes, u"fillcolor"))
            document_.SetBackgroundColor(vmlHandler_->HandleRgbColor(*color));
        return;
    }
    const std::u16string* color = FindValue(attributes, u"color");
    if (const std::u16string* themeColor = FindValue(attributes, u"themeColor")) {
        // A theme colour wins over a plain one, and with neither, or with an automatic colour, the
        // document keeps what it has.
        document_.SetBackgroundColor(ReadThemeColor(
            attributes, context_.drawingMLContext.valueImporter.GetClrScheme(*themeColor)));
    } else if (color && !DocxImportUtils::IsAuto(*color)) {
        document_.SetBackgroundColor(ReadRgb(*color));
    }
}

void ContentFileHandler::EndBackground(std::u16string&, std::u16string&) {
    if (backgroundDepth_ == 0)
        return;
    // The inner end takes the depth from 2 to 1 and closes the VML background. The outer one takes
    // it from 1 to 0 and has nothing to close.
    if (--backgroundDepth_ > 0 && vmlHandler_)
        vmlHandler_->EndBackground();
}

}  // namespace qro_write_filter
