#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "write/filter/rtf/DataDestination.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/drawings/ShapeOwner.h"

namespace qro_drawing {
class Image;
}

namespace qro_write_filter {

// \pict: a picture that stands in the text, in a frame of its own. In the value of a shape's
// property, and elsewhere in a shape, it is a picture of that shape.
class PictureDestination final : public DataDestination, public ShapeOwner {
public:
    // Its group is skipped in the bullets that lists write out.
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord&);

    explicit PictureDestination(RTFContext& context);

    RTFShape* GetShape() override { return &frame_; }

    void OnWord(const ControlWord& word) override;
    void OnData(std::string_view data) override { data_ += data; }
    void OnEnd() override;

private:
    // One of its sides, lengths in twips.
    struct Side {
        float goal = 0;  // 0 where the picture's own length counts
        float own = 0;   // what the file says that this is, for a picture that doesn't tell
        float scale = 1;
        float cropBefore = 0;
        float cropBehind = 0;

        bool IsCropped() const { return cropBefore != 0 || cropBehind != 0; }
        // What is seen of it.
        float GetLength() const;
    };

    std::unique_ptr<qro_drawing::Image> MakeImage() const;
    // An index of the document's image manager, -1 without a picture.
    int AddImage();
    void CompleteSides(const qro_drawing::Image& image);
    void PlaceFrame(int image);

    RTFShape* const outerShape_;  // null in a text
    RTFShape frame_;
    Side width_;
    Side height_;
    std::string data_;
};

}  // namespace qro_write_filter
