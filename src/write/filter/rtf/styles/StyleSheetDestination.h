#pragma once

#include <string>
#include <vector>

#include "write/filter/BuiltInStyleNames.h"
#include "write/filter/rtf/Destination.h"
#include "write/filter/rtf/formats/TextState.h"
#include "write/model/styles/Style.h"

namespace qro_write_filter {

// The style sheet: entries in groups of their own, each of which ends with the name of the style.
class StyleSheetDestination final : public Destination {
public:
    explicit StyleSheetDestination(RTFContext& context);

    void OnWord(const ControlWord& word) override;
    void OnText(std::u16string_view text) override;
    void OnEnd() override;

private:
    struct Entry {
        // Of the file. Those of other styles are -1 for none.
        int number = 0;
        int base = -1;
        int next = -1;
        int type = qro_write::Style::PARAGRAPH;
        int index = -1;  // in the style manager
        bool semiHidden = false;
        bool autoRedefine = false;
        // For one region of a table, in a table style that has an entry for the rest.
        bool isRegion = false;
        bool hasSize = false;
        std::u16string name;
        TextState state;
    };
    using Entries = std::vector<Entry>;

    void StartEntry(int type, int number);
    void EndEntry();
    void AddStyle(Entry& entry);
    // Text may name the style from now on.
    void Publish(const Entry& entry);
    // Some programs leave out what a style shares with its base. Those that repeat it never leave
    // out the size.
    void InheritCharacters();
    void InheritCharacters(Entry& entry);

    // Gives the styles their formats. They may name lists, which the file defines later.
    static void SetFormats(RTFContext& context, const Entries& entries);

    BuiltInStyleNames builtInNames_;
    Entry entry_;
    Entries entries_;
};

}  // namespace qro_write_filter
