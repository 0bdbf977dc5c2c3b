/*
 * Checks that a document survives being saved: it is exported as DOCX, the file is read into a
 * session of its own, and both documents are turned into text and compared. Both texts go through
 * the same clean-up first, so that differences in how a file may spell the same thing don't count
 * as losses. A failed export or import is answered as a loss too, in words of its own.
 */
#include "SavedCopy.h"

#include <memory>
#include <mutex>
#include <regex>
#include <string_view>
#include <utility>

#include "ctrl/actions/ActionIds.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "support/DocumentContent.h"
#include "support/DocumentState.h"
#include "support/TestFilterSession.h"
#include "write/filter/WriteImportFilterFactory.h"

namespace edit_trial {

namespace {

// Comments in the results of fields are saved behind them, as some programs work out results anew.
std::string putCommentsBehindFields(std::string_view content) {
    constexpr std::string_view MARK = "[comment]";
    std::string moved;
    std::string marks;
    // Counts open braces, as fields can stand within fields. Marks are held back until the
    // outermost field closes: "{A|x[comment]y}z" becomes "{A|xy}[comment]z".
    int depth = 0;
    for (size_t index = 0; index < content.size(); ++index) {
        if (depth > 0 && content.substr(index).starts_with(MARK)) {
            marks += MARK;
            // One less than the length, as the loop itself steps over the last character of the
            // mark.
            index += MARK.size() - 1;
            continue;
        }
        moved += content[index];
        if (content[index] == '{')
            ++depth;
        else if (content[index] == '}' && depth > 0 && --depth == 0)
            moved += std::exchange(marks, {});
    }
    // If a brace is never closed, the marks held back still come out here and aren't lost.
    return moved + marks;
}

// Looks and instructions of fields can be written in more ways than one, and no file holds control
// characters.
std::string leaveOutSpelling(const std::string& content) {
    // Tabs and line breaks lie between the two ranges of control characters and stay, so a lost
    // one is still found.
    static const std::regex LOOKS(" ?<[0-9.]+[^>]*>| wrapped \\d| #[0-9a-f]+|[\x01-\x08\x0E-\x1F]");
    // Takes the part up to the bar, so "{PAGE|3}" becomes "{3}": the result of a field is
    // compared, but not its instruction.
    static const std::regex INSTRUCTION("\\{[^{}|\n]*\\|");
    return std::regex_replace(std::regex_replace(putCommentsBehindFields(content), LOOKS, ""),
                              INSTRUCTION, "{");
}

}  // namespace

std::string findLoss(qro_ctrl::NativeInterface& engine,
                     qro_write_ctrl::WriteDocumentSession& session, const std::string& folder) {
    constexpr int WORD_PROCESSOR = 0;
    const std::string path = folder + "saved.docx";
    const bool isStarted = engine.Run(WORD_PROCESSOR, qro_ctrl::ActionId::SAVE,
                                      static_cast<int>(session.GetDocumentId()), path,
                                      int{qro_filter::IExportFilterFactory::DOCX});
    // The export goes on in a worker after Run returns, so the file may be read only after this
    // wait.
    session.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::EXPORT);
    if (!isStarted)
        return "not saved";

    test_support::TestFilterSession copy(path, folder);
    qro_write_filter::WriteImportFilterFactory factory;
    const std::unique_ptr<qro_filter::ImportFilter> filter(
        factory.Create(path, factory.FindFileType(path)));
    if (copy.Import(*filter) != qro_filter::IFilterListener::SUCCESS)
        return "the copy can't be read";
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    return test_support::FindDifference(
        leaveOutSpelling(test_support::DescribeContent(*session.GetDocument())),
        leaveOutSpelling(test_support::DescribeContent(copy.document)));
}

}  // namespace edit_trial
