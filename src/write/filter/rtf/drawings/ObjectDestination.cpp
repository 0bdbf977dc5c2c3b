/*
 * Turns an embedded object into an EMBED field of the story. The readers for its class name and
 * its data hand what they gathered to the ObjectDestination around them, so both should be
 * complete before the field begins. It begins when the result group opens, so that the result
 * comes to stand behind the separator, or at the end of the object if no field is open by then.
 * The end also ties the first shape since the field's start to the object and closes the field.
 */
#include "write/filter/rtf/drawings/ObjectDestination.h"

#include <string_view>
#include <utility>

#include "base/characters/Utf8.h"
#include "common/OleData.h"
#include "drawing/model/Shape.h"
#include "olefs/Ole10Object.h"
#include "write/filter/rtf/DataDestination.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/TextCollector.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/StoryDestination.h"
#include "write/filter/story/ObjectPicture.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_write::Field;

namespace {

class ObjectClass final : public TextCollector {
public:
    ObjectClass(RTFContext& context, ObjectDestination& object)
        : TextCollector(context), object_(object) {}

private:
    void OnWholeText(std::u16string& text) override { object_.SetClass(std::move(text)); }

    ObjectDestination& object_;
};

class ObjectData final : public DataDestination {
public:
    ObjectData(RTFContext& context, ObjectDestination& object)
        : DataDestination(context), object_(object) {}

    // Data may come in several pieces, so they are joined here and converted as a whole when the
    // group ends.
    void OnData(std::string_view data) override {
        data_.insert(data_.end(), data.begin(), data.end());
    }
    void OnEnd() override { object_.SetFile(qro_olefs::MakeFileOfOle10Object(data_)); }

private:
    ObjectDestination& object_;
    std::vector<uint8_t> data_;
};

}  // namespace

ObjectDestination::ObjectDestination(RTFContext& context)
    : Destination(context), story_(context.GetStory()) {}

ObjectDestination* ObjectDestination::Find(const RTFContext& context) {
    auto* object = context.FindDestination<ObjectDestination>();
    // Stories are compared by address. The object keeps the one it began in, so once its context
    // writes into another story, such as a text box within the result, words from there no longer
    // reach it.
    return object && &object->story_ == &object->GetContext().GetStory() ? object : nullptr;
}

std::unique_ptr<Destination> ObjectDestination::MakeClass(RTFContext& context, const ControlWord&) {
    ObjectDestination* object = Find(context);
    return object ? std::make_unique<ObjectClass>(context, *object) : nullptr;
}

std::unique_ptr<Destination> ObjectDestination::MakeData(RTFContext& context, const ControlWord&) {
    ObjectDestination* object = Find(context);
    return object ? std::make_unique<ObjectData>(context, *object) : nullptr;
}

std::unique_ptr<Destination> ObjectDestination::MakeResult(RTFContext& context,
                                                           const ControlWord&) {
    if (ObjectDestination* object = Find(context))
        object->BeginField();
    return std::make_unique<StoryDestination>(context);
}

void ObjectDestination::BeginField() {
    // The second test keeps a further result group from beginning another field inside the first.
    if (file_.empty() || object_)
        return;
    auto object = std::make_unique<qro_common::OleData>();
    object->SetKind(qro_common::getOleProgId(qro_base::ToUtf8(class_).c_str()));
    object->SetProgId(class_);
    object->SetData(std::exchange(file_, {}));
    // The field gets the object further down. This pointer lets OnEnd reach it and tells that a
    // field is open.
    object_ = object.get();
    // The number of shapes so far is the index of the next one: after three shapes, FindPicture
    // looks at shapes[3]. So it has to be read before the result adds its own.
    firstShape_ = story_.builder.GetStory().GetShapeNodeList().size();

    story_.BeginContent(GetContext());
    Field& field = story_.builder.BeginField(GetRunFormat());
    field.SetFlag(Field::FLAG_ZOMBIE_EMBED, true);
    field.SetData(Field::EMBED, object.release());
    story_.builder.AppendText(u" EMBED " + class_ + u' ', GetRunFormat());
    story_.builder.SeparateField(GetRunFormat());
}

void ObjectDestination::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::OBJW)
        width_ = static_cast<float>(word.GetTwips());
    else if (word.word == RTFWord::OBJH)
        height_ = static_cast<float>(word.GetTwips());
}

void ObjectDestination::OnEnd() {
    if (!object_) {
        BeginField();
        PlaceFrame();
    }
    // Still null means that there were no data, so there is no field to end.
    if (!object_)
        return;
    if (qro_drawing::Shape* picture = FindPicture())
        SetObjectPicture(GetContext().GetDocument(), *picture, *object_);
    story_.builder.EndField(GetRunFormat());
}

// Runs right after BeginField, so the frame becomes the shape at firstShape_, and OnEnd finds it
// like the picture of a result. Without \objw and \objh its size is 0 by 0.
void ObjectDestination::PlaceFrame() {
    if (!object_)
        return;
    RTFShape frame;
    frame.Set(RTFShape::TYPE, qro_drawing::ShapeValue::PICTURE_FRAME);
    frame.SetSize(width_, height_);
    frame.Place(GetContext());
}

qro_drawing::Shape* ObjectDestination::FindPicture() const {
    const auto& shapes = story_.builder.GetStory().GetShapeNodeList();
    return firstShape_ < shapes.size()
               ? GetContext().GetDocument().GetDrawingGroupContainer().FindShape(
                     shapes[firstShape_]->GetShapeId())
               : nullptr;
}

int ObjectDestination::GetRunFormat() const {
    RTFContext& context = GetContext();
    return context.GetFormats().GetRunFormat(context.GetState());
}

}  // namespace qro_write_filter
