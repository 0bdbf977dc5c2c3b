#pragma once

#include "base/InputStream.h"
#include "base/SeekableStream.h"

namespace qro_base {

class SeekableInputStream : public InputStream, public SeekableStream {};

} // namespace qro_base
