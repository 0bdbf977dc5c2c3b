#include "write/filter/WriteExportFilterFactory.h"

#include "write/filter/text/TextExportFilter.h"

namespace qro_write_filter {

qro_filter::ExportFilter* WriteExportFilterFactory::Create(int format) {
    switch (format) {
        case TEXT:
            return new TextExportFilter;
        default:
            return nullptr;
    }
}

}  // namespace qro_write_filter
