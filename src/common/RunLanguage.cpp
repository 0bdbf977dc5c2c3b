/*
 * Keeps a language for each script as a Windows id, with the tag's text beside it just when the id
 * alone can't give it back.
 */
#include "common/RunLanguage.h"

#include "common/LangCode.h"

namespace qro_common {

std::string_view RunLanguage::GetTag(SCRIPT script) const {
    const Language& language = languages_[script];
    return language.tag.empty() ? LangCode::GetLang(language.code) : std::string_view(language.tag);
}

// "en-US" becomes 0x0409 without text; an unknown tag gets id 0 and keeps its text, so GetTag
// still returns it.
void RunLanguage::SetTag(SCRIPT script, std::string_view tag) {
    const std::string text(tag);
    const uint16_t code = LangCode::GetLangCode(text.c_str());
    // Several tags may have one identifier, and some identifiers lead to no tag.
    languages_[script] = {code, LangCode::GetLang(code) == text ? std::string() : text};
}

void RunLanguage::Inherit(const RunLanguage& other) {
    for (const SCRIPT script : {LATIN, COMPLEX_SCRIPT, EAST_ASIAN}) {
        if (!IsSet(script))
            languages_[script] = other.languages_[script];
    }
}

}  // namespace qro_common
