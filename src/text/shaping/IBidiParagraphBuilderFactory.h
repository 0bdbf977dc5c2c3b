#pragma once

namespace qro_text_ctrl {

class IBidiParagraphBuilder;

class IBidiParagraphBuilderFactory {
public:
    virtual ~IBidiParagraphBuilderFactory() = default;

    // The caller owns the builder.
    virtual IBidiParagraphBuilder* Create() = 0;

    // Set when the platform starts, before bidirectional support is switched on.
    static inline IBidiParagraphBuilderFactory* singleInstance = nullptr;
};

}  // namespace qro_text_ctrl
