#pragma once

#include <memory>
#include <string>
#include <utility>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// \sp: a property of the innermost shape. \sn has its name and \sv its value, which is a text or
// the picture of a \pict group.
class ShapeProperty final : public Destination {
public:
    // \sn and \sv.
    static std::unique_ptr<Destination> MakeText(RTFContext& context, const ControlWord& word);

    using Destination::Destination;

    void OnEnd() override;

    void SetName(std::u16string name) { name_ = std::move(name); }
    void SetValue(std::u16string value) { value_ = std::move(value); }
    // In place of a text: an index in the document's image manager.
    void SetPicture(int image) { image_ = image; }

private:
    std::u16string name_;
    std::u16string value_;
    int image_ = -1;
};

}  // namespace qro_write_filter
