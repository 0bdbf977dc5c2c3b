/*
 * Records what the file says of a shape until it is placed. Control words and some named
 * properties end up in numbers_, through one table each, and the other known names go to
 * properties_. Pictures are kept in a list of their own, to which properties refer by number.
 * Since these calls only store values, they may come in nearly any order, and for the same number
 * the last one counts.
 */
#include "write/filter/rtf/drawings/RTFShape.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "base/Saturate.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/read/ShapePlace.h"
#include "write/filter/rtf/drawings/ShapePropertyNames.h"
#include "write/filter/rtf/drawings/ShapeValues.h"
#include "write/model/Story.h"

namespace qro_write_filter {

using qro_drawing::ShapeValue;
using qro_drawing_filter::OfficeArtAnchor;

namespace {

struct WordNumber {
    RTFWord word;
    RTFShape::Number number;
    // Nothing for the number behind the word.
    std::optional<int> value = std::nullopt;
};

// A row with a value stores that value and ignores the number behind the word: \shpbxpage stores
// PAGE. A row without one stores the number itself, so \shpz5 gives a Z_ORDER of 5.
constexpr WordNumber WORDS[] = {
    {RTFWord::SHPLEFT, RTFShape::LEFT},
    {RTFWord::SHPTOP, RTFShape::TOP},
    {RTFWord::SHPRIGHT, RTFShape::RIGHT},
    {RTFWord::SHPBOTTOM, RTFShape::BOTTOM},
    {RTFWord::SHPBXCOLUMN, RTFShape::HORIZONTAL_RELATION, OfficeArtAnchor::TEXT},
    {RTFWord::SHPBXMARGIN, RTFShape::HORIZONTAL_RELATION, OfficeArtAnchor::MARGIN},
    {RTFWord::SHPBXPAGE, RTFShape::HORIZONTAL_RELATION, OfficeArtAnchor::PAGE},
    {RTFWord::SHPBYPARA, RTFShape::VERTICAL_RELATION, OfficeArtAnchor::TEXT},
    {RTFWord::SHPBYMARGIN, RTFShape::VERTICAL_RELATION, OfficeArtAnchor::MARGIN},
    {RTFWord::SHPBYPAGE, RTFShape::VERTICAL_RELATION, OfficeArtAnchor::PAGE},
    {RTFWord::SHPWR, RTFShape::WRAP_TYPE},
    {RTFWord::SHPWRK, RTFShape::WRAP_SIDE},
    {RTFWord::SHPFBLWTXT, RTFShape::IS_BEHIND_TEXT},
    {RTFWord::SHPLOCKANCHOR, RTFShape::IS_LOCKED, 1},
    {RTFWord::SHPZ, RTFShape::Z_ORDER},
    {RTFWord::SHPLID, RTFShape::ID},
};

struct NamedNumber {
    std::u16string_view name;
    RTFShape::Number number;
};

// Several names may share one number, as fFlipH and fRelFlipH do; the one that comes later in the
// file then wins.
constexpr NamedNumber NAMES[] = {
    {u"shapeType", RTFShape::TYPE},
    {u"ShapeType", RTFShape::TYPE},
    {u"fFlipH", RTFShape::FLIP_HORIZONTAL},
    {u"fFlipV", RTFShape::FLIP_VERTICAL},
    {u"fRelFlipH", RTFShape::FLIP_HORIZONTAL},
    {u"fRelFlipV", RTFShape::FLIP_VERTICAL},
    {u"relLeft", RTFShape::MEMBER_LEFT},
    {u"relTop", RTFShape::MEMBER_TOP},
    {u"relRight", RTFShape::MEMBER_RIGHT},
    {u"relBottom", RTFShape::MEMBER_BOTTOM},
    {u"groupLeft", RTFShape::GROUP_LEFT},
    {u"groupTop", RTFShape::GROUP_TOP},
    {u"groupRight", RTFShape::GROUP_RIGHT},
    {u"groupBottom", RTFShape::GROUP_BOTTOM},
};

}  // namespace

// Numbers not set here start as 0, so flags are off and the shape stands in its line. A shape
// outside groups has depth 0, a member of a group within a group has 2.
RTFShape::RTFShape(Kind kind, const RTFShape* group)
    : kind_(kind), depth_(group ? group->depth_ + 1 : 0) {
    numbers_[TYPE] = qro_drawing_filter::NOT_PRIMITIVE;
    numbers_[HORIZONTAL_RELATION] = OfficeArtAnchor::TEXT;
    numbers_[VERTICAL_RELATION] = OfficeArtAnchor::TEXT;
    numbers_[ID] = -1;
}

// Edges are stored, not sizes: a rectangle at 100, 50 that is 200 wide and 80 high gives 100, 50,
// 300 and 130.
void RTFShape::SetBounds(const qro_graphics::Rect& bounds) {
    numbers_[LEFT] = qro_base::SaturateToInt(bounds.x);
    numbers_[TOP] = qro_base::SaturateToInt(bounds.y);
    numbers_[RIGHT] = qro_base::SaturateToInt(bounds.x + bounds.width);
    numbers_[BOTTOM] = qro_base::SaturateToInt(bounds.y + bounds.height);
}

void RTFShape::ApplyWord(const ControlWord& word) {
    const auto* row = std::ranges::find(WORDS, word.word, &WordNumber::word);
    if (row != std::end(WORDS))
        numbers_[row->number] = row->value.value_or(word.value);
}

void RTFShape::SetProperty(std::u16string_view name, std::u16string_view value) {
    const auto* own = std::ranges::find(NAMES, name, &NamedNumber::name);
    // This table goes first, so a name found in it never reaches the properties.
    if (own != std::end(NAMES))
        numbers_[own->number] = ParseShapeNumber(value);
    else if (const ShapePropertyName* property = FindShapeProperty(name))
        SetShapeProperty(*property, value, properties_);
}

void RTFShape::SetPicture(qro_drawing_filter::OfficeArtId id, int image) {
    // Added before it is counted, so the first picture has number 1. Setting a property again
    // leaves the old entry in the list, since removing it would shift the numbers that other
    // properties use. An image of -1 takes up a number as well.
    images_.push_back(image);
    properties_.SetBlip(id, static_cast<int32_t>(images_.size()));
}

void RTFShape::SetText(const qro_write::Story& story) {
    textStory_ = story.GetId();
}

// To be called before Place, which hands on the properties. Word art keeps its text as a property,
// and a shape with a story already has its text.
std::u16string RTFShape::TakePlainText() {
    using qro_drawing_filter::OfficeArtId;
    constexpr int FIRST_OLD_TEXT = 24;
    constexpr int LAST_OLD_TEXT = 31;
    const int type = numbers_[TYPE];
    const bool isWordArt =
        (type >= FIRST_OLD_TEXT && type <= LAST_OLD_TEXT) ||
        (type >= ShapeValue::TEXT_PLAIN_TEXT && type < ShapeValue::FLOW_CHART_ALTERNATE_PROCESS) ||
        properties_.IsOn(qro_drawing_filter::officeart_flags::GTEXT);
    if (isWordArt || IsGroup() || HasText())
        return {};
    std::u16string text = properties_.GetText(OfficeArtId::GTEXT_UNICODE).value_or(u"");
    // Removed so that the same text isn't applied to the shape a second time as word art. A
    // further call returns an empty text.
    if (!text.empty())
        properties_.Remove(OfficeArtId::GTEXT_UNICODE);
    return text;
}

}  // namespace qro_write_filter
