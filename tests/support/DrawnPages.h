#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_ctrl {
class NativeInterface;
}
namespace qro_write_ctrl {
class WriteDocumentSession;
}

namespace test_support {

// What all pages of a document show, a line for each thing that is drawn.
std::string DescribePages(qro_ctrl::NativeInterface& engine,
                          qro_write_ctrl::WriteDocumentSession& session);

// The same after a layout from the start.
std::string DescribeFreshPages(qro_ctrl::NativeInterface& engine,
                               qro_write_ctrl::WriteDocumentSession& session);

// The next layout makes all pages anew.
void RemovePages(qro_write_ctrl::WriteDocumentSession& session);

}  // namespace test_support
