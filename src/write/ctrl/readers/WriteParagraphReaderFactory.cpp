/*
 * Creates the paragraph reader that fits the environment's support for bidirectional text, as a
 * new object that passes to the caller.
 */
#include "write/ctrl/readers/WriteParagraphReaderFactory.h"

#include "base/environment/Environment.h"
#include "write/ctrl/readers/BidiParagraphReader.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

IWriteParagraphReader* WriteParagraphReaderFactory::Create(
    qro_filter::IFormatResolveHandler& resolver, bool skipHidden) {
    // The cast isn't checked, so callers have to pass a WriteFormatResolveHandler.
    auto& writeResolver = static_cast<qro_write_filter::WriteFormatResolveHandler&>(resolver);
    if (qro_base::Environment::GetInstance()->GetSupportBidi())
        return new BidiParagraphReader(writeResolver, skipHidden);
    return new VisibleParagraphReader(writeResolver, skipHidden);
}

}  // namespace qro_write_ctrl
