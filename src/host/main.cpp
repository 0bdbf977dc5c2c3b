/*
 * Reads the arguments, answers wrong use and a call for help at once, and otherwise runs the
 * conversion under a supervisor, whose answer becomes the exit code.
 */
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

#include "base/Log.h"
#include "host/Arguments.h"
#include "host/Converter.h"
#include "host/Supervisor.h"

int main(int argc, char** argv) {
    std::string error;
    const auto arguments = qro_host::ParseArguments({argv + 1, argv + argc}, error);
    if (!arguments) {
        std::fprintf(stderr, "run: %s (--help lists the options)\n", error.c_str());
        return qro_host::WRONG_USE;
    }
    if (arguments->help) {
        std::fputs(qro_host::GetUsage().c_str(), stdout);
        return qro_host::DONE;
    }
    // For whoever looks into a failure.
    qro_base::SetLogging(std::getenv("QRO_LOG"));

    constexpr int BROKEN_DOWN = 128;
    // The converter is built inside the callback, hence in the child process, because the
    // supervisor must fork before any thread exists.
    const int exitCode =
        qro_host::RunSupervised(arguments->outputs, [&](const std::string& folder) -> int {
            return qro_host::Converter(*arguments, folder).Run();
        });
    // A worker ended by SIGKILL, signal 9, gives 137, while the converter's own codes stop at 5.
    if (exitCode > BROKEN_DOWN) {
        std::fprintf(stderr, "run: %s: ended early: %s\n", arguments->input.c_str(),
                     strsignal(exitCode - BROKEN_DOWN));
    }
    return exitCode;
}
