#pragma once

#include <array>
#include <optional>

#include "write/model/Forward.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// The headers and footers that a section shows. Many sections have none of their own, and show
// those of the section before: when that one goes, or another one comes between, their pages would
// change. Whoever takes sections out or puts some in asks what the section behind them shows
// before, and has it `Keep` that afterwards. RemoveNodes and insertContentsTo do so by themselves.
class ShownHeaders {
public:
    // The accessors of a story's id in the properties of a section.
    struct Kind {
        int (qro_write::SectionProperties::*get)() const;
        void (qro_write::SectionProperties::*set)(int);
        int storyType;
    };
    static const std::array<Kind, 6> KINDS;

    // Nothing for a section that isn't there.
    ShownHeaders(const qro_write::Document& document, int sectionIndex);
    // Those that the section itself names.
    explicit ShownHeaders(const qro_write::SectionProperties& section);

    // Names them in the properties.
    void Write(qro_write::SectionProperties& section) const;
    static void Clear(qro_write::SectionProperties& section);

    // Makes a section show these again. What it would show otherwise, it gets as its own; where it
    // showed none, it gets an empty one.
    void Keep(WriteDocumentSession& session, int sectionIndex, qro_ctrl::CompoundEdit* edit) const;
    // Gives a section those of the kinds of which it has nothing to show.
    void Fill(WriteDocumentSession& session, int sectionIndex, qro_ctrl::CompoundEdit* edit) const;
    // The same as Keep for a section that isn't in the document yet, and is to stand behind one
    // that shows `before`. Answers what it will show.
    ShownHeaders Name(WriteDocumentSession& session, const ShownHeaders& before,
                      qro_write::SectionProperties& section, qro_ctrl::CompoundEdit* edit) const;

private:
    std::array<int, 6> ids_;  // -1 for none
};

// Text that is about to leave a story. When section breaks go with it, the pages behind it keep
// their headers and footers.
class HeadersBehind {
public:
    HeadersBehind(const qro_write::Document& document, const qro_write::Story& story, int start,
                  int end);

    // The text has gone.
    void Keep(WriteDocumentSession& session, qro_ctrl::CompoundEdit* edit) const;

private:
    struct Sections {
        int first;              // in which the text began
        bool isWhole;           // nothing of that one stays
        ShownHeaders atEnd;     // of the section in which it ended
        ShownHeaders afterEnd;  // of the next one
    };

    std::optional<Sections> sections_;  // none when no section goes
};

}  // namespace qro_write_ctrl
