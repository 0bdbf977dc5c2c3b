/*
 * Sorts the faces of one font into four slots by the words in their style names; bold adds 1 to
 * the slot and italic 2, so "Bold Oblique" goes to slot 3. Offering and finding a face use the
 * same sorting. ConfirmDefaultFontInfo chooses among the faces present when it is called, so it
 * belongs after the last offer.
 */
#include "fonts/StyledFontInfoList.h"

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <string>

#include "fonts/FontInfo.h"

namespace qro_common {

namespace {

bool ContainsAny(const std::string& text, std::initializer_list<const char*> words) {
    return std::any_of(words.begin(), words.end(),
                       [&](const char* word) { return text.find(word) != std::string::npos; });
}

// The family "Roboto" ships many weights that are neither bold nor regular.
bool CanBeRegular(const FontInfo& face) {
    // Reads the style name unchecked, so the caller must make sure that there is one.
    return face.name != "Roboto" || ContainsAny(*face.styleName, {"Regular"});
}

}  // namespace

int StyledFontInfoList::SlotOf(const FontInfo& face) {
    if (!face.styleName)
        return REGULAR;
    return SlotOf(ContainsAny(*face.styleName, {"Bold", "bold"}),
                  ContainsAny(*face.styleName, {"Italic", "italic", "Oblique", "oblique"}));
}

bool StyledFontInfoList::InformFontInfo(FontInfo& face) {
    const int slot = SlotOf(face);
    // A face without a style name counts as accepted here, though the slot keeps its earlier face.
    if (faces_[slot])
        return !face.styleName;
    if (face.styleName && slot == REGULAR && !CanBeRegular(face))
        return false;
    faces_[slot] = &face;
    return true;
}

FontInfo* StyledFontInfoList::FindFontInfo(const FontInfo& face) const {
    return faces_[SlotOf(face)];
}

void StyledFontInfoList::ConfirmDefaultFontInfo() {
    const auto first = std::find_if(std::begin(faces_), std::end(faces_),
                                    [](const FontInfo* face) { return face != nullptr; });
    default_ = first != std::end(faces_) ? *first : nullptr;
}

}  // namespace qro_common
