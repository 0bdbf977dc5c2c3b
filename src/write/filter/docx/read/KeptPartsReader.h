#pragma once

#include <memory>
#include <set>
#include <string>

#include "write/model/settings/KeptParts.h"

namespace qro_base {
class ZipFile;
}

namespace qro_write_filter {

// Takes what the engine doesn't understand out of a package, for the next save.
class KeptPartsReader {
public:
    explicit KeptPartsReader(qro_base::ZipFile& package) : package_(package) {}

    void ReadCustomProperties(const std::string& part);
    // Call it in the order in which the data are to be saved. A part is kept once only.
    void ReadData(const std::string& part);
    // With the parts that it refers to.
    void ReadBlocks(const std::string& part);
    // The font lacks its content, which is in the part.
    void ReadFont(qro_write::KeptParts::Font font, const std::string& part);

    std::shared_ptr<const qro_write::KeptParts> Take();

private:
    // Empty for a part that isn't there or is too large to be kept.
    std::string Read(const std::string& part) const;
    std::string ReadProperties(const std::string& dataPart) const;

    qro_base::ZipFile& package_;
    qro_write::KeptParts parts_;
    std::set<std::string> names_;  // of the data
};

}  // namespace qro_write_filter
