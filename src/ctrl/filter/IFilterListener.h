#pragma once

namespace qro_filter {

// Hears how far an import or an export is, on the filter's thread. Mind that the order of the
// numbers differs.
class IFilterListener {
public:
    enum KIND : int { IMPORT = 0, EXPORT = 1 };

    // How a filter ended.
    enum STATUS : int {
        SUCCESS = 0,
        UNREADABLE = 2,
        BAD_CONTENT = 3,
        PASSWORD_MISSING = 4,
        PASSWORD_WRONG = 5,
        OLD_FORMAT = 7,  // of a DOC file that is older than Word 97
        STOPPED = 13
    };

    virtual ~IFilterListener() = default;

    virtual void OnFilterStarted(int moduleType, int documentId, int stepTotal, int kind) = 0;
    virtual void OnFiltering(int moduleType, int documentId, int step, int kind) = 0;
    virtual void OnFilterEnded(int moduleType, int documentId, int kind, int status) = 0;
};

}  // namespace qro_filter
