/*
 * Turns the words of the command line into Arguments and builds the help text. ParseArguments goes
 * through the words once, storing options as it meets them and collecting the other words as file
 * names; afterwards the first name becomes the input and the rest the outputs. A mistake ends
 * parsing with one line in the error text. The endings in the help and in that line come from
 * shared tables, so a new output format shows up in both.
 */
#include "host/Arguments.h"

#include <algorithm>
#include <charconv>
#include <functional>
#include <string_view>

#include "host/Formats.h"

namespace qro_host {

namespace {

// Written by hand: the limits of --dpi must match the checks in ParseArguments, and the exit codes
// those that Converter returns.
constexpr std::string_view OPTIONS =
    "  --pages 2-5       only these pages (.png); also 3 or 3-\n"
    "  --dpi 96          resolution of pictures, 24 to 600\n"
    "  --password TEXT   opens a protected file\n"
    "  --new-password TEXT  protects the new file (.docx); \"\" for no password\n"
    "  --encoding NAME   of a text file, where it isn't recognised\n"
    "\n"
    "Exit codes: 0 done, 1 wrong use, 2 a file can't be read or written,\n"
    "3 bad or unsupported content, 4 password needed, 5 wrong password.\n";

// ".a, .b or .c", with the word before the last one.
template <typename Items, typename GetEnding>
std::string ListEndings(const Items& items, std::string_view lastWord, GetEnding getEnding) {
    std::string list;
    for (size_t index = 0; index < std::size(items); ++index) {
        if (index > 0)
            list += index + 1 == std::size(items) ? lastWord : ", ";
        list.append(".").append(getEnding(items[index]));
    }
    return list;
}

bool ParseNumber(std::string_view text, int& value) {
    // from_chars stops at the first character it can't use, so the end is compared too: "96x" is
    // refused, as are an empty text and a number too large for int.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

bool ParsePages(std::string_view text, PageSpan& pages) {
    size_t dash = text.find('-');
    // Without a dash, substr takes the whole text. "-5" has nothing before its dash and is
    // refused.
    if (!ParseNumber(text.substr(0, dash), pages.first) || pages.first < 1) {
        return false;
    }
    if (dash == std::string_view::npos) {
        pages.last = pages.first;
        return true;
    }
    // Stays 0 for an open span: "3-" gives 3 and 0, "2-5" gives 2 and 5, and "5-2" is refused.
    pages.last = 0;
    std::string_view last = text.substr(dash + 1);
    return last.empty() || (ParseNumber(last, pages.last) && pages.last >= pages.first);
}

}  // namespace

std::string GetUsage() {
    constexpr size_t COLUMN = 9;
    std::string usage = "usage: run FILE OUT... [options]\n\nOpens FILE (" +
                        ListEndings(INPUT_ENDINGS, ", ", std::identity()) +
                        ") and writes each OUT by its ending:\n";
    for (const OutputFormat& format : OUTPUT_FORMATS) {
        std::string line = "  .";
        line += format.ending;
        // Lines up the descriptions. The two blanks and the dot leave room for six letters; resize
        // cuts a longer ending.
        line.resize(COLUMN, ' ');
        usage.append(line).append(format.description).append("\n");
    }
    return usage.append("\n").append(OPTIONS);
}

std::optional<Arguments> ParseArguments(const std::vector<std::string>& words, std::string& error) {
    Arguments arguments;
    std::vector<std::string> files;
    for (size_t i = 0; i < words.size(); i++) {
        const std::string& word = words[i];
        // Help returns before later words are looked at or files are counted, but a mistake in an
        // earlier word is reported first.
        if (word == "--help" || word == "-h") {
            arguments.help = true;
            return arguments;
        }
        // A word with a single dash, such as "-x", counts as a file name.
        if (!word.starts_with("--")) {
            files.push_back(word);
            continue;
        }
        if (word != "--pages" && word != "--dpi" && word != "--password" &&
            word != "--new-password" && word != "--encoding") {
            error = "unknown option " + word;
            return std::nullopt;
        }
        if (i + 1 == words.size()) {
            error = word + " needs a value";
            return std::nullopt;
        }
        // The next word is taken as it is, so a password may start with dashes.
        const std::string& value = words[++i];
        // For --pages and --dpi the conditions themselves parse and store the value; their
        // branches run only for a bad one. A repeated option replaces the earlier value.
        if (word == "--password") {
            arguments.password = value;
        } else if (word == "--new-password") {
            // An empty value still sets the optional, which is how "no password" differs from the
            // option not being given.
            arguments.newPassword = value;
        } else if (word == "--encoding") {
            arguments.encoding = value;
        } else if (word == "--pages" && !ParsePages(value, arguments.pages)) {
            error = "--pages takes a page or a span, such as 3 or 2-5, not " + value;
            return std::nullopt;
        } else if (word == "--dpi" && (!ParseNumber(value, arguments.dpi) || arguments.dpi < 24 ||
                                       arguments.dpi > 600)) {
            error = "--dpi takes a number from 24 to 600, not " + value;
            return std::nullopt;
        }
    }
    if (files.size() < 2) {
        error = files.empty() ? "no file named" : "no file to write named";
        return std::nullopt;
    }
    arguments.input = files.front();
    arguments.outputs.assign(files.begin() + 1, files.end());
    // Checked before any work begins. Converter::Write relies on it and uses the result of
    // FindOutputFormat without a test.
    for (const std::string& output : arguments.outputs) {
        if (!FindOutputFormat(output)) {
            error = "can't write " + output + ": its ending must be " +
                    ListEndings(OUTPUT_FORMATS, " or ",
                                [](const OutputFormat& format) { return format.ending; });
            return std::nullopt;
        }
    }
    return arguments;
}

}  // namespace qro_host
