/*
 * Creates the environment of the process and derives the keyboard's language id and writing
 * direction from what the host reports as input language. Either setter fills both, starting from
 * a language code or from an id.
 */
#include "base/environment/Environment.h"

namespace qro_base {

Environment* Environment::GetInstance() {
    // The static makes the first use safe on several threads.
    static const bool created = [] {
        // An instance that was put there before the first call is kept.
        if (!Global<Environment>::pInstance)
            Global<Environment>::pInstance = new Environment;
        return true;
    }();
    (void)created;
    return Global<Environment>::pInstance;
}

void Environment::SetInputLanguage(const std::string& language) {
    inputLanguage_ = language;
    if (language.empty()) {
        keyboardLayoutInfo_ = {};
        return;
    }
    // The null country makes Locale fill in the language's default one, which the id lookup gets.
    const Locale locale(language.c_str(), nullptr);
    keyboardLayoutInfo_.languageId =
        qro_common::LangCode::GetLangCode(language.c_str(), locale.GetCountry().c_str());
    keyboardLayoutInfo_.rightToLeft = locale.IsLanguageForRTL();
}

void Environment::SetInputLanguageCode(uint16_t code) {
    const std::string tag = qro_common::LangCode::GetLang(code);
    if (tag.empty()) {
        keyboardLayoutInfo_ = {};
        return;
    }
    // "ar-SA" becomes "ar", as the right-to-left test knows bare codes only.
    inputLanguage_ = tag.substr(0, tag.find('-'));
    keyboardLayoutInfo_.languageId = code;
    keyboardLayoutInfo_.rightToLeft = Locale(inputLanguage_.c_str(), nullptr).IsLanguageForRTL();
}

}  // namespace qro_base
