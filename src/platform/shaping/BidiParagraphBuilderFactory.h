/*
 * Creates each BidiParagraphBuilder with new and keeps no pointer to it, so whoever calls Create
 * must delete it.
 */
#pragma once

#include "platform/shaping/BidiParagraphBuilder.h"
#include "text/shaping/IBidiParagraphBuilderFactory.h"

namespace qro_ni {

class BidiParagraphBuilderFactory final : public qro_text_ctrl::IBidiParagraphBuilderFactory {
public:
    BidiParagraphBuilder* Create() override { return new BidiParagraphBuilder; }
};

}  // namespace qro_ni
