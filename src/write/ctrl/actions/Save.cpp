/*
 * Creates the export filter for a format, hands it the session and path, and starts it; a format
 * without a filter ends the call.
 */
#include "write/ctrl/actions/Save.h"

#include <memory>

#include "ctrl/filter/ExportFilter.h"
#include "ctrl/filter/FilterThreads.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "write/ctrl/render/BitmapBuilder.h"

namespace qro_write_ctrl {

bool Save::Run(const ActionRequest& request, const std::string& path, int format) {
    std::unique_ptr<qro_filter::ExportFilter> filter(
        request.context.GetExportFilterFactory()->Create(format));
    if (!filter)
        return false;
    filter->Init(&request.session, new BitmapBuilder, path, request.context.GetFilterListener());
    // The started export owns the filter from here on.
    return qro_ctrl::startExportFilter(filter.release());
}

}  // namespace qro_write_ctrl
