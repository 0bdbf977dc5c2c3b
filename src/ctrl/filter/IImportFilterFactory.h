#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_filter {

class ImportFilter;

// Knows the import filters of a module.
class IImportFilterFactory : public qro_base::NonCopyable {
public:
    // The numbers by which hosts know the kinds of file.
    enum FILE_TYPE : int {
        TEXT = 0,
        RTF = 1,
        DOC = 2,
        DOCX = 3,
        ENCRYPTED_DOC = 5,
        ENCRYPTED_DOCX = 6,
        OTHER_COMPOUND_FILE = 8,
        UNSUPPORTED = 9,
        OLD_DOC = 11,
        HTML = 13,
        XML = 15,
        UNREADABLE = 16,
        PRESET_SHAPES = 100
    };

    // A new filter that the caller owns and initialises; null for a file type without one.
    virtual ImportFilter* Create(const std::string& path, int type) = 0;
    // What the file holds, whatever its name; one of the module's file types.
    virtual int FindFileType(const std::string& /*path*/) { return 0; }
    // Whether the file is more than the device can be trusted with at a level of memory.
    virtual bool IsTooLarge(const std::string& /*path*/, int /*type*/, int /*level*/) {
        return false;
    }
};

}  // namespace qro_filter
