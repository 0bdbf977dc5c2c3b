#include "write/filter/doc/FIB.h"

#include <cstdio>

#include "base/io/SeekableInputStream.h"

namespace qro_write_filter {

FIB::FIB(qro_base::SeekableInputStream& in) {
    if (in.Seek(0, SEEK_SET))
        in.Read(reinterpret_cast<char*>(bytes_.data()), bytes_.size());
}

}  // namespace qro_write_filter
