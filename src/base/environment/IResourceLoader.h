#pragma once

namespace qro_base {

// Reserved for a platform's loader of resources; none is installed so far.
class IResourceLoader {
public:
    virtual ~IResourceLoader() = default;
};

}  // namespace qro_base
