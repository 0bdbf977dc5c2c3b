/*
 * Picks the concrete theme initializer by number, so that callers need only the abstract class.
 */
#include "write/ctrl/styles/DefaultThemeInitializerFactory.h"

#include "write/ctrl/styles/OfficeThemeInitializer.h"

namespace qro_write_ctrl {

DefaultThemeInitializer* DefaultThemeInitializerFactory::Create(int themeType) {
    return themeType == 0 ? new OfficeThemeInitializer : nullptr;
}

}  // namespace qro_write_ctrl
