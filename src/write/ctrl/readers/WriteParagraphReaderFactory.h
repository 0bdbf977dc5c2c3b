#pragma once

#include "write/ctrl/readers/IParagraphReaderFactory.h"

namespace qro_write_ctrl {

// Makes a BidiParagraphReader where the host supports bidirectional text, else a
// VisibleParagraphReader.
class WriteParagraphReaderFactory final : public qro_text_ctrl::IParagraphReaderFactory {
public:
    IWriteParagraphReader* Create(qro_filter::IFormatResolveHandler& resolver,
                                  bool skipHidden) override;
};

}  // namespace qro_write_ctrl
