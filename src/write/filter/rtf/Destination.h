#pragma once

#include <string_view>

#include "base/NonCopyable.h"
#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_write_filter {

class RTFContext;

// What the text and the words of a group are for: text of the document, a font table, a picture.
// It lives from the word that names it to the end of that word's group, and has the groups in
// between that name no destination of their own.
//
// Each is entered in the table of Destinations.cpp.
class Destination : public qro_base::NonCopyable {
public:
    explicit Destination(RTFContext& context) : context_(context) {}

    // Every word that isn't a destination and stands for no character. The text before it has been
    // handed over. The word that opened the destination isn't among them.
    virtual void OnWord(const ControlWord&) {}

    // The text between two words or braces, in the formats that are in force.
    virtual void OnText(std::u16string_view) {}

    // For text that is no text, such as the digits of a picture: the bytes as they stand in the
    // file. False has them decoded for OnText.
    virtual bool OnBytes(std::string_view) { return false; }

    // A piece of the raw data behind \bin.
    virtual void OnData(std::string_view) {}

    // The group ends, with its formats still in force.
    virtual void OnEnd() {}

protected:
    RTFContext& GetContext() const { return context_; }

private:
    RTFContext& context_;
};

}  // namespace qro_write_filter
