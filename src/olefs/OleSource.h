#pragma once

#include "base/NonCopyable.h"

namespace qro_base {
class SeekableInputStream;
class SeekableOutputStream;
}  // namespace qro_base

namespace qro_olefs {

// Where the bytes of a compound file are.
class OleSource : public qro_base::NonCopyable {
public:
    // A new stream at the start of the bytes, which the caller owns. Several may be open at once.
    virtual qro_base::SeekableInputStream* CreateInputStream() = 0;
    // A new stream that writes in place of the bytes, which the caller owns.
    virtual qro_base::SeekableOutputStream* CreateOutputStream() = 0;
};

}  // namespace qro_olefs
