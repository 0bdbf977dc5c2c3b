#pragma once

#include <cstdint>
#include <string>

namespace qro_write_ctrl {

class FieldContext;

// What a reference tells about the place that a bookmark marks: its text, unless something else is
// asked for.
struct ReferenceContent {
    bool position = false;  // whether it stands above or below the field
    // Of its paragraph. The first one that is set holds.
    bool number = false;
    bool fullNumber = false;      // with those of the levels around it
    bool relativeNumber = false;  // with those that the field isn't in
};

// These append the text that a reference shows. They answer 0, or a FieldError and its text. The
// name may be null.
uint16_t makeRefFieldRawResult(std::u16string& result, const FieldContext& context,
                               const ReferenceContent& content, const std::u16string* bookmarkName);
// The page on which the bookmark begins. `relative`: only that it stands above or below, when it
// does so in the story of the field. The number looks as on that page. With `numberFormat` a number
// that stands alone comes in digits instead, and this receives the format of the page.
uint16_t makePageRefFieldRawResult(std::u16string& result, const FieldContext& context,
                                   bool relative, const std::u16string* bookmarkName,
                                   int* numberFormat = nullptr);
// The number of the first note in the bookmark.
uint16_t makeNoteRefFieldRawResult(std::u16string& result, const FieldContext& context,
                                   bool relative, const std::u16string* bookmarkName);

}  // namespace qro_write_ctrl
