#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "write/filter/rtf/Destination.h"

namespace qro_common {
class OleData;
}

namespace qro_drawing {
class Shape;
}

namespace qro_write_filter {

class RTFStory;

// \object: an object that another program knows. One whose data the file holds becomes a field,
// which shows the object's picture as its result. Of any other only the result is left, as ordinary
// text.
class ObjectDestination final : public Destination {
public:
    // \objclass and \objdata. Their groups are skipped outside objects.
    static std::unique_ptr<Destination> MakeClass(RTFContext& context, const ControlWord&);
    static std::unique_ptr<Destination> MakeData(RTFContext& context, const ControlWord&);
    // \result.
    static std::unique_ptr<Destination> MakeResult(RTFContext& context, const ControlWord&);

    explicit ObjectDestination(RTFContext& context);

    void SetClass(std::u16string name) { class_ = std::move(name); }
    // The object as a compound file.
    void SetFile(std::vector<uint8_t> file) { file_ = std::move(file); }

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

private:
    // The innermost one, unless another story lies in between.
    static ObjectDestination* Find(const RTFContext& context);

    // Everything up to the result. Does nothing without data.
    void BeginField();
    // For an object without a result. One that nothing shows would be lost with the next saving.
    void PlaceFrame();
    // The shape that has come into the story since the field began; null without one.
    qro_drawing::Shape* FindPicture() const;
    int GetRunFormat() const;

    RTFStory& story_;
    std::u16string class_;
    float width_ = 0;
    float height_ = 0;
    std::vector<uint8_t> file_;
    qro_common::OleData* object_ = nullptr;  // the field's, once that has begun
    size_t firstShape_ = 0;                  // of the story since then
};

}  // namespace qro_write_filter
