#include "fonts/files/FontSettings.h"

#include <algorithm>
#include <array>

#include "base/environment/Environment.h"
#include "common/LangCode.h"

namespace qro_common {

unsigned int getUILangCode() {
    const qro_base::Locale& locale = qro_base::Environment::GetInstance()->GetUILocale();
    const std::string tag = locale.GetLanguage() + "-" + locale.GetCountry();
    return LangCode::GetLangCode(tag.c_str());
}

bool isFontFile(const std::string& path) {
    static constexpr std::array EXTENSIONS = {".ttf", ".otf", ".ttc", ".TTF", ".OTF", ".TTC"};
    return std::any_of(EXTENSIONS.begin(), EXTENSIONS.end(), [&](const char* extension) {
        return path.find(extension) != std::string::npos;
    });
}

}  // namespace qro_common
