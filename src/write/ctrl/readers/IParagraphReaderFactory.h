#pragma once

namespace qro_filter {
class IFormatResolveHandler;
}
namespace qro_write_ctrl {
class IWriteParagraphReader;
}

namespace qro_text_ctrl {

// Makes the readers that layout, drawing and editing share.
class IParagraphReaderFactory {
public:
    virtual ~IParagraphReaderFactory() = default;

    // The caller owns the reader. The resolver is a WriteFormatResolveHandler and must outlive it.
    virtual qro_write_ctrl::IWriteParagraphReader* Create(qro_filter::IFormatResolveHandler& resolver,
                                                          bool skipHidden) = 0;

    // Set when the platform starts, and never changed.
    static inline IParagraphReaderFactory* singleInstance = nullptr;
};

}  // namespace qro_text_ctrl
