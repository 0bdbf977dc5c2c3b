#include "common/colors/ThemeManager.h"

#include <memory>

namespace qro_common {

namespace {

constexpr unsigned int THEME_TABLE_SIZE = 21;

}  // namespace

ThemeManager::ThemeManager() : themes_(THEME_TABLE_SIZE) {}

ThemeManager::~ThemeManager() {
    const std::unique_ptr<decltype(themes_)::Node*[]> nodes(themes_.GetNodes());
    for (unsigned int i = 0; i < themes_.GetCount(); ++i)
        delete nodes[i]->value;
}

void ThemeManager::PutTheme(const std::u16string& name, const Theme* theme) {
    if (!theme)
        return;
    const Theme* replaced = themes_.GetValue(name);
    // Without this, putting the same theme again would delete the one that the map still holds.
    if (theme == replaced)
        return;
    themes_.Insert(name, theme);
    // The selection moves on before the old theme is deleted, so that it doesn't dangle.
    if (theme_ && theme_ == replaced)
        theme_ = theme;
    delete replaced;
}

void ThemeManager::SetTheme(const std::u16string& name) {
    theme_ = themes_.GetValue(name);
    themeName_ = theme_ ? name : std::u16string();
    themePart_.clear();
    isStandIn_ = false;
}

std::vector<std::u16string>* ThemeManager::GetThemeList() const {
    if (themes_.GetCount() == 0)
        return nullptr;
    const std::unique_ptr<decltype(themes_)::Node*[]> nodes(themes_.GetNodes());
    auto names = std::make_unique<std::vector<std::u16string>>();
    for (unsigned int i = 0; i < themes_.GetCount(); ++i)
        names->emplace_back(nodes[i]->key, nodes[i]->keyLength);
    return names.release();
}

}  // namespace qro_common
