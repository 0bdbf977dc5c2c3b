// Replaces all matches of a word in long documents, takes it back and does it again, and prints how
// long each keeps the host waiting.

#include <cstdio>
#include <filesystem>
#include <string>

#include "GeneratedDocument.h"
#include "OpenDocument.h"
#include "write/ctrl/story/FindContext.h"

namespace {

namespace fs = std::filesystem;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::FindContext;

// FIND has to run first: REPLACE_ALL is given only the new word, so the word to look for comes
// from that search. Undo and Redo then act on the replacement, in this order. Opening, counting
// pages and searching are not in the printed times.
void measure(const char* name, const bench::GeneratedDocument& content, const fs::path& folder) {
    bench::OpenDocument document(content, folder);
    const int pageCount = document.GetPageCount();
    document.Run(ActionId::FIND, std::u16string(u"quick"), true, true, int{FindContext::FORWARD});
    // Read before the replacing, so that it is the number of matches of the search itself.
    const int total = document.GetSession().GetFindContext()->GetTotal();
    const double replaced = document.Run(ActionId::REPLACE_ALL, std::u16string(u"fast"));
    const double undone = document.Undo();
    const double redone = document.Redo();
    std::printf(
        "%-16s %4d pages, %6d matches: replaced in %6.1f ms, undone %6.1f ms, redone %6.1f ms\n",
        name, pageCount, total, replaced, undone, redone);
}

}  // namespace

int main() {
    const fs::path folder = bench::start();
    bench::GeneratedDocument text;
    // As many paragraphs as makeText(5000) in road.cpp adds: 5000 * 17 / 2 = 42500.
    for (int count = 0; count < 42500; ++count)
        text.AddParagraph();
    measure("text", text, folder);
    bench::GeneratedDocument commented;
    for (int count = 0; count < 2000; ++count) {
        commented.AddParagraph();
        commented.AddComment();
        commented.AddPageReference();
    }
    measure("with comments", commented, folder);
    bench::GeneratedDocument tables;
    // Text and small tables alternate, so the matches are spread over 500 tables instead of lying
    // in one run of text.
    for (int count = 0; count < 500; ++count) {
        tables.AddParagraph();
        tables.AddNumberedTable(10);
    }
    measure("with tables", tables, folder);
}
