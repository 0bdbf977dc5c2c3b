#pragma once

#include <optional>
#include <string>
#include <vector>

namespace qro_host {

// The pages to draw, counted from 1; `last` 0 means up to the end.
struct PageSpan {
    int first = 1;
    int last = 0;
};

// What the command line asks for.
struct Arguments {
    std::string input;
    std::vector<std::string> outputs;
    std::string password;
    std::optional<std::string> newPassword;
    std::string encoding;  // of a text file; empty to find it out
    PageSpan pages;
    int dpi = 96;
    bool help = false;
};

std::string GetUsage();

// Nothing, and one line in `error`, when the command line makes no sense.
std::optional<Arguments> ParseArguments(const std::vector<std::string>& words, std::string& error);

}  // namespace qro_host
