/*
 * Picks the concrete style initializer, so that callers need only the abstract class.
 */
#include "write/ctrl/styles/DefaultStyleInitializerFactory.h"

#include "write/ctrl/styles/EnStyleInitializer.h"

namespace qro_write_ctrl {

DefaultStyleInitializer* DefaultStyleInitializerFactory::Create() {
    return new EnStyleInitializer;
}

}  // namespace qro_write_ctrl
