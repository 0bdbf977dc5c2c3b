#pragma once

#include "common/Storage.h"
#include "fonts/metrics/KerningPair.h"

namespace qro_base {
class InputStream;
class OutputStream;
}  // namespace qro_base

namespace qro_common {

// The kerning pairs of a face. Every pair of characters occurs once; the first delta stays.
class KerningInfo : public Storage<KerningPair> {
public:
    using Storage<KerningPair>::Register;
    int Register(int first, int second, short delta);

    // 0 for characters without kerning.
    int GetDelta(int first, int second) const;

    // Adds the stored pairs to those already here. False when the stream ends before its last pair.
    bool Read(qro_base::InputStream& stream);
    bool Write(qro_base::OutputStream& stream) const;
};

}  // namespace qro_common
