/*
 * Collects the parts of one colour in a pending entry and moves it to the document's colour table
 * at each semicolon. The order of the entries is their number, so one without any part is added
 * too, as a default colour.
 */
#include "write/filter/rtf/formats/ColorTableDestination.h"

#include <algorithm>
#include <utility>

#include "write/filter/rtf/RTFContext.h"

namespace qro_write_filter {

void ColorTableDestination::OnWord(const ControlWord& word) {
    // Keeps the low eight bits: 256 becomes 0.
    const auto part = static_cast<uint8_t>(word.value);
    switch (word.word) {
        case RTFWord::RED:
            entry_.red = part;
            break;
        case RTFWord::GREEN:
            entry_.green = part;
            break;
        case RTFWord::BLUE:
            entry_.blue = part;
            break;
        default:
            // Shades of theme colours: the file gives their colour, too.
            return;
    }
    entry_.isGiven = true;
}

void ColorTableDestination::OnText(std::u16string_view text) {
    for (auto ends = std::ranges::count(text, u';'); ends > 0; --ends) {
        // Starts afresh each time, so the second semicolon of ";;" adds a default colour.
        const Entry entry = std::exchange(entry_, {});
        GetContext().GetColors().Add(entry.isGiven ? qro_common::Color(qro_common::ColorValue::Rgb(
                                                         entry.red, entry.green, entry.blue))
                                                   : qro_common::Color());
    }
}

}  // namespace qro_write_filter
