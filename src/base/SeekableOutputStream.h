#pragma once

#include "base/OutputStream.h"
#include "base/SeekableStream.h"

namespace qro_base {

class SeekableOutputStream : public OutputStream, public SeekableStream {};

} // namespace qro_base
