/*
 * Passes the lookup of UTF-8 lead bytes on to the base library.
 */
#include "common/renderer/Canvas.h"

#include "base/characters/NumberText.h"

namespace qro_renderer {

int Canvas::GetUtf8CharByteCount(unsigned char lead) {
    return qro_base::getUtf8CharByteCount(lead);
}

}  // namespace qro_renderer
