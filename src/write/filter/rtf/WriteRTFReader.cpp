#include "write/filter/rtf/WriteRTFReader.h"

#include "base/io/FileInputStream.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IFilterListener.h"

namespace qro_write_filter {

int WriteRTFReader::Read() {
    qro_base::FileInputStream in(session_.GetFilePath(), false);
    session_.SetInputSize(in.IsOpen() ? static_cast<int64_t>(in.Available()) : 0);
    progress_.Step(2);
    return qro_filter::IFilterListener::BAD_CONTENT;
}

}  // namespace qro_write_filter
