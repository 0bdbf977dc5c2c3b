/*
 * Builds shapes word by word: a word from KINDS begins one, and the words after it fill its
 * bounds, colors and line until the next such word or the end of the group, where OnEnd places it.
 * At most one shape is open, in shape_, and words for bounds, colors and lines do nothing while it
 * is null. The relations are read without a shape, too, and hold for later shapes until another
 * word changes them, while bounds_ starts afresh with each shape.
 */
#include "write/filter/rtf/drawings/DrawingObject.h"

#include <algorithm>
#include <iterator>

#include "drawing/model/ShapeValue.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/RTFDrawings.h"

namespace qro_write_filter {

using qro_drawing::ShapeValue;
using qro_drawing_filter::OfficeArtAnchor;
using qro_drawing_filter::OfficeArtId;

namespace {

struct WordCode {
    RTFWord word;
    int code;
};

constexpr WordCode KINDS[] = {
    {RTFWord::DPRECT, ShapeValue::RECT},        {RTFWord::DPELLIPSE, ShapeValue::ELLIPSE},
    {RTFWord::DPARC, ShapeValue::ARC},          {RTFWord::DPLINE, ShapeValue::LINE},
    {RTFWord::DPCALLOUT, ShapeValue::CALLOUT1}, {RTFWord::DPTXBX, ShapeValue::TEXT_BOX},
};

constexpr WordCode DASHES[] = {
    {RTFWord::DPLINESOLID, 0}, {RTFWord::DPLINEHOLLOW, 0}, {RTFWord::DPLINEDOT, 5},
    {RTFWord::DPLINEDASH, 6},  {RTFWord::DPLINEDADO, 8},   {RTFWord::DPLINEDADODO, 10},
};

// Null for a word that isn't in the table.
template <size_t COUNT>
const WordCode* Find(const WordCode (&table)[COUNT], RTFWord word) {
    const auto* row = std::ranges::find(table, word, &WordCode::word);
    return row == std::end(table) ? nullptr : row;
}

}  // namespace

void DrawingObject::OnWord(const ControlWord& word) {
    if (const WordCode* kind = Find(KINDS, word.word)) {
        BeginShape(kind->code);
    } else if (!ReadRelation(word) && shape_) {
        // A word belongs to at most one of the three; the others pass it over.
        ReadBounds(word);
        ReadColor(word);
        ReadLine(word);
    }
}

void DrawingObject::BeginShape(int type) {
    // Places the shape before, if there is one, so a group can hold several.
    OnEnd();
    constexpr int NOT_WRAPPED = 3;
    shape_ = std::make_unique<RTFShape>();
    shape_->Set(RTFShape::TYPE, type);
    shape_->Set(RTFShape::WRAP_TYPE, NOT_WRAPPED);
    shape_->Set(RTFShape::IS_BEHIND_TEXT, 1);
    shape_->Set(RTFShape::Z_ORDER, GetContext().GetDrawings().GetNextZOrder());
    bounds_ = {};
}

void DrawingObject::OnEnd() {
    // Nothing is open before the first shape or after an earlier OnEnd.
    if (!shape_)
        return;
    // Set only now, as words for bounds and relations may come anywhere after the shape's first
    // word.
    shape_->SetBounds(bounds_);
    shape_->Set(RTFShape::HORIZONTAL_RELATION, horizontalRelation_);
    shape_->Set(RTFShape::VERTICAL_RELATION, verticalRelation_);
    shape_->Place(GetContext());
    shape_.reset();
}

// Answers whether the word was a relation, which keeps it from the other readers.
bool DrawingObject::ReadRelation(const ControlWord& word) {
    switch (word.word) {
        case RTFWord::DOBXCOLUMN:
            horizontalRelation_ = OfficeArtAnchor::TEXT;
            return true;
        case RTFWord::DOBXPAGE:
            horizontalRelation_ = OfficeArtAnchor::PAGE;
            return true;
        case RTFWord::DOBYPARA:
            verticalRelation_ = OfficeArtAnchor::TEXT;
            return true;
        case RTFWord::DOBYPAGE:
            verticalRelation_ = OfficeArtAnchor::PAGE;
            return true;
        default:
            return false;
    }
}

void DrawingObject::ReadBounds(const ControlWord& word) {
    const auto value = static_cast<float>(word.value);
    switch (word.word) {
        case RTFWord::DPX:
            bounds_.x = value;
            break;
        case RTFWord::DPY:
            bounds_.y = value;
            break;
        case RTFWord::DPXSIZE:
            bounds_.width = value;
            break;
        case RTFWord::DPYSIZE:
            bounds_.height = value;
            break;
        default:
            break;
    }
}

void DrawingObject::ReadColor(const ControlWord& word) {
    // Only the low byte counts: 256 becomes 0.
    const int part = word.value & 0xFF;
    const auto set = [&](OfficeArtId id) {
        // Red is lowest, blue highest: red 255, green 128 and blue 0 give 255 + 128 * 256 = 33023.
        // The blue word stores the color, so it has to come after the other two; fill, back and
        // line share red_ and green_.
        shape_->GetProperties().Set(id, red_ | green_ << 8 | part << 16);
    };
    switch (word.word) {
        case RTFWord::DPFILLFGCR:
        case RTFWord::DPFILLBGCR:
        case RTFWord::DPLINECOR:
            red_ = part;
            break;
        case RTFWord::DPFILLFGCG:
        case RTFWord::DPFILLBGCG:
        case RTFWord::DPLINECOG:
            green_ = part;
            break;
        case RTFWord::DPFILLFGCB:
            set(OfficeArtId::FILL_COLOR);
            break;
        case RTFWord::DPFILLBGCB:
            set(OfficeArtId::FILL_BACK_COLOR);
            break;
        case RTFWord::DPLINECOB:
            set(OfficeArtId::LINE_COLOR);
            break;
        default:
            break;
    }
}

void DrawingObject::ReadLine(const ControlWord& word) {
    constexpr int OPEN_ARROW = 5;
    auto& properties = shape_->GetProperties();
    // Solid and hollow lines both give 0, a dashed one 6.
    if (const WordCode* dash = Find(DASHES, word.word))
        properties.Set(OfficeArtId::LINE_DASHING, dash->code);
    else if (word.word == RTFWord::DPLINEW)
        properties.SetEmu(OfficeArtId::LINE_WIDTH, static_cast<float>(word.value));
    else if (word.word == RTFWord::DPAENDSOL)
        properties.Set(OfficeArtId::LINE_END_ARROWHEAD, OPEN_ARROW);
}

}  // namespace qro_write_filter
