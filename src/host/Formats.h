#pragma once

#include <span>
#include <string>
#include <string_view>

#include "ctrl/filter/IExportFilterFactory.h"

namespace qro_host {

// A kind of file that the program writes.
struct OutputFormat {
    static constexpr int PICTURES = 0;

    std::string_view ending;
    int format;  // an IExportFilterFactory::FORMAT, or PICTURES
    std::string_view description;
};

inline constexpr OutputFormat OUTPUT_FORMATS[] = {
    {"pdf", qro_filter::IExportFilterFactory::PDF, "the whole document"},
    {"png", OutputFormat::PICTURES, "one picture a page: name-1.png, name-2.png, ..."},
    {"txt", qro_filter::IExportFilterFactory::TEXT, "its text"},
    {"docx", qro_filter::IExportFilterFactory::DOCX, "the document again"},
    {"doc", qro_filter::IExportFilterFactory::DOC, "the document for older programs"},
    {"html", qro_filter::IExportFilterFactory::HTML, "a page of the web, with its pictures"},
};

// The endings of the files that it opens.
inline constexpr std::string_view INPUT_ENDINGS[] = {"doc", "docx", "htm", "html", "rtf", "txt"};

// The format that the ending of the path names; null for any other.
const OutputFormat* FindOutputFormat(const std::string& path);

}  // namespace qro_host
