#pragma once

#include "write/ctrl/styles/DefaultThemeInitializer.h"

namespace qro_common {
class FontManager;
}

namespace qro_write_ctrl {

// The one default theme, the same for every document and locale.
class OfficeThemeInitializer final : public DefaultThemeInitializer {
public:
    void SetDefaultTheme() override;
    int GetThemeType() const override { return 0; }
    std::u16string GetThemeName() const override { return u"Office Theme"; }

    // The index of the font of that name, which needn't be installed.
    static int RegistFont(qro_common::FontManager& fontManager, const char* name);
};

}  // namespace qro_write_ctrl
