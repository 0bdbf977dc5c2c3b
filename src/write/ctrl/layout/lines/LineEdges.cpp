/*
 * Tells whether two neighbouring characters have to share a line, by a search in two lists. The
 * constructor chooses each list once: the document's own, or the usual one where that is empty.
 */
#include "write/ctrl/layout/lines/LineEdges.h"

#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

namespace {

// What Chinese and Japanese readers expect.
constexpr std::u16string_view NOT_AT_START =
    u"!%),.:;?]}¢°·ˇˉ―‖’”…‰′″›℃∶"
    u"、。〃々〉》」』】〕〗〞゛゜ゝゞ・ヽヾ︶︺︾﹀﹄﹚﹜﹞！％），．：；？］｝～￠｡｣､･ﾞﾟ";
constexpr std::u16string_view NOT_AT_END = u"$([{£¥‘“〈《「『【〔〖〝﹙﹛﹝＄（［｛｢￡￥";

std::u16string_view ChooseList(const std::u16string& own, std::u16string_view usual) {
    return own.empty() ? usual : own;
}

// Without the first test the cast would cut off the upper bits, and 0x10021 would pass for 0x21,
// the exclamation mark.
bool Holds(std::u16string_view list, uint32_t code) {
    return code <= 0xFFFF && list.find(static_cast<char16_t>(code)) != list.npos;
}

}  // namespace

LineEdges::LineEdges(const qro_write::DocProperties& properties)
    : notAtStart_(ChooseList(properties.GetNoLineBreaksBefore(), NOT_AT_START)),
      notAtEnd_(ChooseList(properties.GetNoLineBreaksAfter(), NOT_AT_END)) {}

bool LineEdges::KeepTogether(uint32_t before, uint32_t after) const {
    return Holds(notAtStart_, after) || Holds(notAtEnd_, before);
}

}  // namespace qro_write_ctrl
