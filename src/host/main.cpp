#include <cstdio>
#include <string>
#include <vector>

#include "host/Arguments.h"

int main(int argc, char** argv) {
    std::string error;
    auto arguments = qro_host::ParseArguments({argv + 1, argv + argc}, error);
    if (!arguments) {
        std::fprintf(stderr, "run: %s (--help lists the options)\n", error.c_str());
        return 1;
    }
    if (arguments->help) {
        std::fputs(qro_host::USAGE, stdout);
        return 0;
    }
    std::fprintf(stderr, "run: %s: opening documents is not built yet\n", arguments->input.c_str());
    return 3;
}
