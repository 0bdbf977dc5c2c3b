#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/model/annotations/FormData.h"

namespace qro_write {
class Field;
}

namespace qro_write_filter {

class StoryBuilder;
struct CharacterProperties;
struct DocImportContext;

// Reads the fields of one story: their marks, and what the file keeps with them. Every mark may
// stand anywhere; those without a field are passed over.
class DocFieldReader : public qro_base::NonCopyable {
public:
    DocFieldReader(DocImportContext& context, StoryBuilder& story)
        : context_(context), story_(story) {}

    // Positions are those of the marks in the file.
    void Begin(int position, int runFormat);
    // The field goes, and with it all its marks, wherever they stand.
    void BeginDeleted() { fields_.emplace_back(); }
    void Separate(const CharacterProperties& properties, int runFormat);
    void End(int position, int runFormat);

    // To be told of all text, which may be a part of an instruction.
    void TakeText(std::u16string_view text, int runFormat);
    // Appends the data that stand at this offset of the Data stream, such as those of a form field.
    // Nothing happens without sound ones.
    void AppendData(uint32_t offset, int runFormat);

private:
    struct OpenField {
        qro_write::Field* field = nullptr;  // null for a deleted one
        uint8_t type = 0;                   // as the file has it
        // Only of an object, where it tells the program, and of an equation. The format is that of
        // its last letters.
        std::u16string instruction;
        int instructionFormat = -1;
        qro_write::FormData form;
    };

    void DescribeObject(const OpenField& open) const;
    // Shows the text that an equation puts a reading aid above: equations aren't drawn.
    void ShowAnnotatedText(const OpenField& open, int runFormat);

    DocImportContext& context_;
    StoryBuilder& story_;
    std::vector<OpenField> fields_;  // innermost last
};

}  // namespace qro_write_filter
