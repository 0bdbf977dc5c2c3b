#include "SectionCommands.h"

#include <algorithm>
#include <string>
#include <vector>

#include "ctrl/actions/UndoManager.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;

namespace {

constexpr int MAIN_STORY = -1;

using Sections = std::vector<ShownDocument::Section>;

// Sections from one to another, which end with their breaks.
struct Picked {
    int first;
    int last;
};

std::string compare(const Sections& expected, const Sections& found) {
    if (expected.size() != found.size())
        return "leaves " + std::to_string(found.size()) + " sections, not " +
               std::to_string(expected.size());
    for (size_t index = 0; index < expected.size(); ++index) {
        const std::string change = findDifference(expected[index].pages, found[index].pages);
        if (!change.empty())
            return "section " + std::to_string(index) + " has another " + change;
    }
    return "";
}

// Whoever deletes a part of a field deletes all of it, and may so join sections.
bool isInField(Editor& editor, int position) {
    const qro_write::Story& body = *editor.GetSession().GetDocument()->GetMainStory();
    return std::ranges::any_of(
        body.GetFieldManager().GetAllFields(), [position](const qro_write::Field* field) {
            return field->GetBeginPos() < position && field->GetEndPos() >= position;
        });
}

// Selects some whole sections, changes them, takes that back and does it again. The change tells
// what is to come of the sections; those without pages may have any.
bool changeSections(Editor& editor, bool (*change)(Editor&, const Picked&, Sections&)) {
    const Sections before = editor.Show().sections;
    const int count = static_cast<int>(before.size()) - 1;  // the last one has no break
    if (count == 0)
        return false;
    Picked picked{editor.Pick(count), 0};
    picked.last = picked.first + editor.Pick(std::min(count - picked.first, 3));
    const int start = before[picked.first].start;
    const int end = before[picked.last + 1].start;
    if (isInField(editor, start) || isInField(editor, end))
        return false;
    editor.Select(MAIN_STORY, start, end);
    Sections expected = before;
    const qro_ctrl::UndoManager& history = editor.GetSession().GetUndoManager();
    const int oldCount = history.GetUndoCount();
    if (!change(editor, picked, expected))
        return false;
    const int done = history.GetUndoCount() - oldCount;
    const auto check = [&](const std::string& when, const Sections& wanted) {
        const std::string fault = compare(wanted, editor.Show().sections);
        if (!fault.empty())
            editor.Report(when + "sections " + std::to_string(picked.first) + " to " +
                          std::to_string(picked.last) + ": " + fault);
    };
    check("", expected);
    if (done > 0) {
        editor.Run(ActionId::UNDO, done, false);
        check("undone, ", before);
        editor.Run(ActionId::REDO, done, false);
        check("redone, ", expected);
        // Some sections must be left for the next command.
        if (expected.size() < 4 || editor.PickBool())
            editor.Run(ActionId::UNDO, done, false);
    }
    return true;
}

void erase(Sections& sections, const Picked& picked) {
    sections.erase(sections.begin() + picked.first, sections.begin() + picked.last + 1);
}

// Pastes what was copied before any section, or in the place of an empty one.
bool paste(Editor& editor, const Sections& copied, Sections& expected) {
    const int place = editor.Pick(static_cast<int>(expected.size()));
    const ShownDocument shown = editor.Show();
    const int start = shown.sections[place].start;
    editor.Select(MAIN_STORY, start, start);
    const auto& body = *editor.GetSession().GetDocument()->GetMainStory()->GetRootNode();
    // A cell takes their text alone.
    if (body.GetChildNode(start, qro_text::NODE_TABLE, false))
        return false;
    const int end = place + 1 < static_cast<int>(shown.sections.size())
                        ? shown.sections[place + 1].start
                        : static_cast<int>(body.GetSize());
    if (end - start == 1)
        expected.erase(expected.begin() + place);
    expected.insert(expected.begin() + place, copied.begin(), copied.end());
    return editor.Paste();
}

bool remove(Editor& editor, const Picked& picked, Sections& expected) {
    erase(expected, picked);
    return editor.Run(ActionId::REMOVE_TEXT);
}

// The last mark stays, as that of a paragraph does, and with it one of the sections.
bool typeOver(Editor& editor, const Picked& picked, Sections& expected) {
    erase(expected, {picked.first + 1, picked.last});
    if (picked.first < picked.last)
        expected[picked.first].pages.clear();
    return editor.Type(u"typed");
}

bool move(Editor& editor, const Picked& picked, Sections& expected) {
    const Sections cut(expected.begin() + picked.first, expected.begin() + picked.last + 1);
    erase(expected, picked);
    return editor.Run(ActionId::CUT_CONTENTS) && paste(editor, cut, expected);
}

bool copy(Editor& editor, const Picked& picked, Sections& expected) {
    const Sections copied(expected.begin() + picked.first, expected.begin() + picked.last + 1);
    return editor.Run(ActionId::COPY_CONTENTS) && paste(editor, copied, expected);
}

// The joined section may look like either of the two.
bool join(Editor& editor, const Picked& picked, Sections& expected) {
    const int behind = expected[picked.first + 1].start;
    editor.Select(MAIN_STORY, behind, behind);
    // The first stroke may only take the number of a list, or select a field.
    if (!editor.Delete(false) || editor.Show().sections.size() == expected.size())
        return false;
    expected.erase(expected.begin() + picked.first);
    expected[picked.first].pages.clear();
    return true;
}

constexpr EditCommand COMMANDS[] = {
    {"delete sections", [](Editor& editor) { return changeSections(editor, remove); }},
    {"type over sections", [](Editor& editor) { return changeSections(editor, typeOver); }},
    {"move sections", [](Editor& editor) { return changeSections(editor, move); }},
    {"copy sections", [](Editor& editor) { return changeSections(editor, copy); }},
    {"join sections", [](Editor& editor) { return changeSections(editor, join); }},
};

}  // namespace

std::span<const EditCommand> GetSectionCommands() {
    return COMMANDS;
}

}  // namespace edit_trial
