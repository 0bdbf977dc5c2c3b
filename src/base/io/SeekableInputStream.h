#pragma once

#include "base/io/InputStream.h"
#include "base/io/SeekableStream.h"

namespace qro_base {

class SeekableInputStream : public InputStream, public SeekableStream {};

} // namespace qro_base
