#pragma once

#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace test_support {

// The code and the result of each field of a story, as " PAGE |3".
std::vector<std::string> DescribeFields(const qro_write::Story& story);

}  // namespace test_support
