/*
 * Passes the text and tabs of its group to the ListText of the story, each with the state in force
 * at that moment, which the other words change.
 */
#include "write/filter/rtf/styles/ListTextDestination.h"

#include <string>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/story/RTFStory.h"

namespace qro_write_filter {

void ListTextDestination::OnWord(const ControlWord& word) {
    RTFContext& context = GetContext();
    if (word.word == RTFWord::TAB)
        context.GetStory().listText.Add(u"\t", context.GetState());
    else
        ApplyFormatWord(word, context);
}

void ListTextDestination::OnText(std::u16string_view text) {
    std::u16string characters(text);
    // Tabs don't get lost here, as they come as words.
    std::erase_if(characters, [](char16_t unit) { return unit < u' '; });
    GetContext().GetStory().listText.Add(characters, GetContext().GetState());
}

}  // namespace qro_write_filter
