#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_filter {

class ImportFilter;

// Knows the import filters of a module.
class IImportFilterFactory : public qro_base::NonCopyable {
public:
    // A new filter that the caller owns and initialises; null for a file type without one.
    virtual ImportFilter* Create(const std::string& path, int type) = 0;
};

}  // namespace qro_filter
