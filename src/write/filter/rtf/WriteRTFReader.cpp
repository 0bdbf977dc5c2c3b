#include "write/filter/rtf/WriteRTFReader.h"

#include "base/io/FileInputStream.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "write/filter/rtf/RTFImportFilter.h"

namespace qro_write_filter {

void WriteRTFReader::Initialize() {
    qro_base::FileInputStream in(session_.GetFilePath(), false);
    available_ = in.IsOpen() ? in.Available() : 0;
}

bool WriteRTFReader::Read() {
    endStatus_ = qro_filter::IFilterListener::BAD_CONTENT;
    return false;
}

}  // namespace qro_write_filter
