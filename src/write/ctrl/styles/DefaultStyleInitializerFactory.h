#pragma once

namespace qro_write_ctrl {

class DefaultStyleInitializer;

class DefaultStyleInitializerFactory {
public:
    // The caller owns the initializer, which is the same one for every locale.
    static DefaultStyleInitializer* Create();
};

}  // namespace qro_write_ctrl
