#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/model/ShapeValue.h"
#include "write/filter/rtf/tokens/ControlWords.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class GroupShape;
class IDrawingContainer;
class Shape;
}  // namespace qro_drawing

namespace qro_write_filter {

class RTFContext;

// A shape while its groups are read: what the file says of it, in any order. It becomes a shape of
// the document when all of it is known. The frame of a picture is one, too.
class RTFShape : public qro_base::NonCopyable {
public:
    enum Kind { SHAPE, GROUP };

    // What binary drawings don't have among the properties.
    enum Number {
        TYPE,  // as files number them, ShapeValue::PICTURE_FRAME among them
        FLIP_HORIZONTAL,
        FLIP_VERTICAL,
        // On the page, in twips.
        LEFT,
        TOP,
        RIGHT,
        BOTTOM,
        // The same for the member of a group, in the units of that group.
        MEMBER_LEFT,
        MEMBER_TOP,
        MEMBER_RIGHT,
        MEMBER_BOTTOM,
        // The edges of a group in these units.
        GROUP_LEFT,
        GROUP_TOP,
        GROUP_RIGHT,
        GROUP_BOTTOM,
        // OfficeArtAnchor::Relation; properties may say more.
        HORIZONTAL_RELATION,
        VERTICAL_RELATION,
        // Without a type of wrapping the shape stands in its line.
        WRAP_TYPE,
        WRAP_SIDE,
        IS_BEHIND_TEXT,
        IS_LOCKED,
        Z_ORDER,
        // By which other shapes name this one.
        ID,
        NUMBER_COUNT
    };

    // For the member of a group that group, null otherwise.
    explicit RTFShape(Kind kind = SHAPE, const RTFShape* group = nullptr);

    bool IsGroup() const { return kind_ == GROUP; }
    // In how many groups the shape is.
    int GetDepth() const { return depth_; }

    void Set(Number number, int32_t value) { numbers_[number] = value; }
    void SetBounds(const qro_graphics::Rect& bounds);
    // For a shape that stands in a line.
    void SetSize(float width, float height) { SetBounds({0, 0, width, height}); }
    // The words of \shpinst.
    void ApplyWord(const ControlWord& word);
    // An \sp group. Names that no shape is made of do nothing.
    void SetProperty(std::u16string_view name, std::u16string_view value);
    qro_drawing_filter::OfficeArtProperties& GetProperties() { return properties_; }
    // Pictures are properties: PIB is what the shape shows, FILL_BLIP fills it. The image is an
    // index in the document's image manager.
    void SetPicture(qro_drawing_filter::OfficeArtId id, int image);

    // The text box has a story of its own.
    bool HasText() const { return textStory_ >= 0; }
    void SetText(const qro_write::Story& story);

    // Some programs name the text of a plain shape as if it were word art. Empty without such text.
    std::u16string TakePlainText();

    void AddMember(std::unique_ptr<RTFShape> member) { members_.push_back(std::move(member)); }

    // Puts the shape into the document, at the end of the text so far. This is the last call. The
    // shape stays the document's. Null for one that has no place there, as that of the page's
    // background.
    qro_drawing::Shape* Place(RTFContext& context);

private:
    // Some programs give a shape that stands in a line a place above its character.
    bool StandsOnLine() const;
    qro_graphics::Rect GetRect(Number left) const;
    qro_drawing::ShapeValue::ShapeType GetType() const;

    qro_drawing::Shape& Make(qro_drawing::IDrawingContainer& container,
                             qro_drawing::GroupShape* group, RTFContext& context) const;
    void MakeMembers(qro_drawing::IDrawingContainer& container, qro_drawing::GroupShape& group,
                     RTFContext& context) const;
    qro_write::ShapePosition MakePosition(const qro_graphics::Rect& bounds) const;
    void SetBackground(qro_write::Document& document) const;

    const Kind kind_;
    const int depth_;
    std::array<int32_t, NUMBER_COUNT> numbers_{};
    qro_drawing_filter::OfficeArtProperties properties_;
    // By which properties name them, from 1 on.
    std::vector<int> images_;
    int textStory_ = -1;
    std::vector<std::unique_ptr<RTFShape>> members_;
};

}  // namespace qro_write_filter
