#pragma once

#include "write/ctrl/readers/WriteParagraphReaderFactory.h"

namespace test_support {

// Installs the factory of paragraph readers, unless the platform has done so.
inline void StartTestReaders() {
    static qro_write_ctrl::WriteParagraphReaderFactory factory;
    if (!qro_text_ctrl::IParagraphReaderFactory::singleInstance)
        qro_text_ctrl::IParagraphReaderFactory::singleInstance = &factory;
}

}  // namespace test_support
