#pragma once

#include <gtest/gtest.h>

#include <stdio.h>
#include <array>
#include <string>

namespace test_support {

// Runs a command of the shell, which has to succeed, and answers what it prints.
inline std::string GetCommandOutput(const std::string& command) {
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    if (!pipe) {
        ADD_FAILURE() << "can't start " << command;
        return output;
    }
    std::array<char, 4096> buffer;
    while (const size_t count = fread(buffer.data(), 1, buffer.size(), pipe))
        output.append(buffer.data(), count);
    EXPECT_EQ(pclose(pipe), 0) << command;
    return output;
}

}  // namespace test_support
