#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "base/AKHashMap.h"
#include "base/NonCopyable.h"
#include "common/RunLanguage.h"
#include "common/colors/Theme.h"

namespace qro_common {

// The themes of a document by name, and the one in force.
class ThemeManager : public qro_base::NonCopyable {
public:
    ThemeManager();
    ~ThemeManager() override;

    // Takes the theme over and deletes the one that had the name. Select the theme afterwards.
    void PutTheme(const std::u16string& name, const Theme* theme);
    // No theme is in force after an unknown name.
    void SetTheme(const std::u16string& name);
    // The names of all themes; null when there are none. The caller deletes the list.
    std::vector<std::u16string>* GetThemeList() const;

    // Null while no theme is in force, or when it lacks the scheme.
    const Theme* GetTheme() const { return theme_; }
    const ColorScheme* GetColorScheme() const {
        return theme_ ? theme_->GetColorScheme() : nullptr;
    }
    const FontScheme* GetFontScheme() const { return theme_ ? theme_->GetFontScheme() : nullptr; }
    const FormatScheme* GetFormatScheme() const {
        return theme_ ? theme_->GetFormatScheme() : nullptr;
    }

    // The name of the theme in force, empty for none.
    const std::u16string& GetThemeName() const { return themeName_; }
    // The part of a file that the theme in force was read from, to be written back as it is. Empty
    // for none; it is forgotten with the theme.
    const std::string& GetThemePart() const { return themePart_; }
    void SetThemePart(std::string part) { themePart_ = std::move(part); }

    // Whether the theme in force only stands in for one that the document lacks.
    bool IsStandIn() const { return isStandIn_; }
    void SetStandIn(bool isStandIn) { isStandIn_ = isStandIn; }

    // The languages that choose among the theme's script fonts.
    const RunLanguage& GetThemeFontLanguages() const { return themeFontLanguages_; }
    void SetThemeFontLanguages(const RunLanguage& languages) { themeFontLanguages_ = languages; }
    // Those of them that the document names itself.
    const RunLanguage& GetNamedFontLanguages() const { return namedFontLanguages_; }
    void SetNamedFontLanguages(const RunLanguage& languages) { namedFontLanguages_ = languages; }

private:
    const Theme* theme_ = nullptr;
    std::u16string themeName_;
    std::string themePart_;
    bool isStandIn_ = false;
    qro_base::AKHashMap<char16_t, const Theme*> themes_;
    RunLanguage themeFontLanguages_;
    RunLanguage namedFontLanguages_;
};

}  // namespace qro_common
