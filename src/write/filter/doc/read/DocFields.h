#pragma once

#include <map>

#include "write/filter/doc/records/Fld.h"

namespace qro_write_filter {

class DocReader;

// What the file says of the marks of its fields.
class DocFields {
public:
    void Read(const DocReader& reader);

    // Null when the file says nothing of a mark at this position.
    const Fld* Find(int position) const;

private:
    // By position in the text.
    std::map<int, Fld> marks_;
};

}  // namespace qro_write_filter
