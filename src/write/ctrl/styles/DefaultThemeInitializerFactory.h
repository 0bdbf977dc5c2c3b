#pragma once

namespace qro_write_ctrl {

class DefaultThemeInitializer;

class DefaultThemeInitializerFactory {
public:
    // The caller owns the initializer. There is one for theme type 0 only; null for any other.
    static DefaultThemeInitializer* Create(int themeType);
};

}  // namespace qro_write_ctrl
