/*
 * Fills in a document's defaults in two independent steps, one for fonts, numbering and styles and
 * one for the theme. Each step gets a short-lived initializer from a factory and must hand it the
 * document before any other call, because the initializer works on that pointer.
 */
#include "write/ctrl/styles/DocumentDefaults.h"

#include <memory>

#include "common/colors/ThemeManager.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/styles/DefaultFontInitializer.h"
#include "write/ctrl/styles/DefaultStyleInitializer.h"
#include "write/ctrl/styles/DefaultStyleInitializerFactory.h"
#include "write/ctrl/styles/DefaultThemeInitializer.h"
#include "write/ctrl/styles/DefaultThemeInitializerFactory.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

void InitializeDocument(qro_write::Document& document) {
    DefaultFontInitializer().InitializeFont(document);
    NumberingFormatUtils::RegistDefaultNumbering(document.GetNumberingManager());
    const std::unique_ptr<DefaultStyleInitializer> styles(DefaultStyleInitializerFactory::Create());
    styles->SetDocument(&document);
    styles->SetDefaultFormat();
    styles->SetDefaultStyle();
}

void EnsureTheme(qro_write::Document& document) {
    qro_common::ThemeManager& themes = document.GetThemeManager();
    if (themes.GetTheme())
        return;
    const std::unique_ptr<DefaultThemeInitializer> initializer(
        DefaultThemeInitializerFactory::Create(0));
    initializer->SetDocument(&document);
    initializer->SetDefaultTheme();
    // ReleaseTheme empties the initializer, so it yields the theme once; GetThemeName doesn't
    // depend on it and can be called again below.
    themes.PutTheme(initializer->GetThemeName(), initializer->ReleaseTheme());
    themes.SetTheme(initializer->GetThemeName());
    themes.SetStandIn(true);
}

}  // namespace qro_write_ctrl
