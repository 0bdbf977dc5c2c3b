#pragma once

#include <string>

namespace qro_base {
class ZipFile;
}

namespace qro_write_filter {

// The name of the part that holds the text of a package, "word/document.xml" as a rule; empty when
// the package declares no word processing document or template, or doesn't hold it.
std::string FindDocxMainPart(qro_base::ZipFile& package);

}  // namespace qro_write_filter
