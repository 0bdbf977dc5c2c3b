#pragma once

#include <string>

#include "host/Arguments.h"
#include "host/HostInterface.h"
#include "host/Progress.h"

namespace qro_write_ctrl {
class WriteNativeInterface;
}

namespace qro_host {

// What the program answers to its caller.
enum ExitCode : int {
    DONE = 0,
    WRONG_USE = 1,
    FILE_ERROR = 2,  // a file can't be read or written
    BAD_CONTENT = 3,
    PASSWORD_MISSING = 4,
    PASSWORD_WRONG = 5
};

// Opens one document and writes it in the formats that the arguments name.
class Converter {
public:
    // The engine keeps the files of the document in the folder. The arguments must outlive the
    // converter.
    Converter(const Arguments& arguments, const std::string& folder);

    // Says on standard error what went wrong.
    ExitCode Run();

private:
    // Each answers whether it went well; else it has reported why.
    bool StartEngine();
    bool Open();
    bool LayOut();
    bool Write(const std::string& path);
    bool WritePdf(const std::string& path);
    bool WritePictures(const std::string& path);
    bool WritePicture(const std::string& path, int page);
    bool WriteDocument(const std::string& path, int format);

    bool Fail(ExitCode code, const std::string& message);

    const Arguments& arguments_;
    const std::string folder_;
    ExitCode exitCode_ = DONE;
    Progress progress_;
    HostNotifier notifier_{progress_};
    HostInterface engine_{notifier_};
    qro_write_ctrl::WriteNativeInterface& word_;
    int documentId_ = -1;
    int pageCount_ = 0;
};

}  // namespace qro_host
