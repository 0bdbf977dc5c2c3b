#pragma once

#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}
namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What fields ask when they work out their results: the document, the story that holds them, and
// the page for which it is done.
class FieldContext {
public:
    // A negative id is the main story.
    FieldContext(WriteDocumentSession& session, int storyId)
        : storyId(storyId), session_(session) {}

    WriteDocumentSession& GetSession() const { return session_; }
    qro_write::Document& GetDocument() const;
    // Null when the document doesn't have it.
    qro_write::Story* GetStory() const;

    // The index of the page; -1 when it isn't set.
    int GetPageNumber() const { return pageIndex_; }
    void SetPageNumber(int pageIndex) { pageIndex_ = pageIndex; }
    // The page on which a position of the main story stands; -1 when it isn't laid out.
    int FindPage(int position) const;
    // Keeps in mind where the pages end. The layout can't tell any more once results have changed.
    void RememberPages();
    // Text behind a position of the main story has moved.
    void MovePages(int position, int distance);

    // Whether a bookmark or a comment begins or ends inside a run, as far as the first question
    // found it.
    bool IsAnchor(const qro_text::Node& run) const;

    // The pages of the last complete layout.
    int GetNumberOfPages() const;
    // One less than the number that the page shows.
    int GetPageNumberInSection() const;
    // The section in which the page begins, by its index; -1 when that isn't known.
    int GetSectionNumber() const;
    int GetSectionNumber(int position) const;
    int GetNumberOfPagesInSection() const;
    // Of the file that the document was last read from or written to; empty and -1 without one.
    std::u16string GetFileName() const;
    int GetFileSize() const;
    const qro_write::SectionProperties& GetSectionProperties() const;
    // The same for another page.
    int GetPageNumberInSection(int pageIndex) const;
    const qro_write::SectionProperties& GetSectionProperties(int pageIndex) const;
    // Where the selection begins, -1 without one.
    int GetSelectionStart() const;

    // The tag of the language in which dates are written, such as "ko-KR"; empty for the system's.
    const std::u16string& GetLang() const { return language_; }
    // Takes the language of text in this format, or that of the document.
    void SetLang(int runFormatIndex);

    // Null for an unknown FieldError. In the language that the user interface had at the first
    // call.
    static const std::u16string* GetErrorMessage(unsigned int code);

    int storyId;
    // Where the field begins whose result is worked out; -1 for one that isn't in the text yet.
    int fieldPosition = -1;
    // Whether only the numbers of pages that others refer to are brought up to date.
    bool onlyPageReferences = false;
    // Takes the undo units of new results; without it nothing can be undone.
    qro_ctrl::CompoundEdit* edit = nullptr;

private:
    int GetPageCount() const;
    int GetPageEnd(int index) const;
    // Where a page begins, or will begin once it is laid out; -1 when the page before it isn't
    // there.
    int FindPageStart(int index) const;

    WriteDocumentSession& session_;
    int pageIndex_ = -1;
    // Text of a table that began on an earlier page.
    struct TablePart {
        int start;
        int end;
        int pageIndex;
    };
    std::vector<int> pageEnds_;          // empty until they are remembered
    std::vector<TablePart> tableParts_;  // in the order of the text
    std::u16string language_;
    mutable std::optional<std::unordered_set<const qro_text::Node*>> anchors_;
};

// The error text as a result shows it.
std::u16string makeFieldErrorText(unsigned int code);

}  // namespace qro_write_ctrl
