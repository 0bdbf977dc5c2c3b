#pragma once

#include <string>

namespace test_support {

// The smallest file that any program takes for a picture: four black pixels beside each other.
inline std::string MakeSmallPicture() {
    std::string file = {'B', 'M', 66, 0, 0, 0, 0, 0, 0, 0, 54, 0, 0, 0, 40,
                        0,   0,   0,  4, 0, 0, 0, 1, 0, 0, 0,  1, 0, 24};
    file.resize(66);
    return file;
}

}  // namespace test_support
