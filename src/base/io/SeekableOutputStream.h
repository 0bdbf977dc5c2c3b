#pragma once

#include "base/io/OutputStream.h"
#include "base/io/SeekableStream.h"

namespace qro_base {

class SeekableOutputStream : public OutputStream, public SeekableStream {};

} // namespace qro_base
