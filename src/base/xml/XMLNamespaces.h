#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/xml/XMLVocabulary.h"

namespace qro_xml {

// What the prefixes of a document stand for at the place that its reader has come to. A declaration
// holds for its element and all that is in it, those of the outermost element to the end.
class XMLNamespaces {
public:
    // For the element that is entered next. The empty prefix is that of names without one.
    void Declare(std::u16string_view prefix, std::u16string_view uri);
    void Enter() { ++depth_; }
    // Does nothing for an end tag without its start.
    void Leave();

    // A prefix that isn't declared, or declared for an unknown namespace, has its usual meaning.
    XMLVocabulary Find(std::u16string_view prefix) const;
    // What the prefix is declared for, empty without a declaration.
    std::u16string_view FindUri(std::u16string_view prefix) const;

private:
    struct Declaration {
        std::u16string prefix;
        std::u16string uri;
        XMLVocabulary vocabulary;
        int64_t depth;
    };

    const Declaration* FindDeclaration(std::u16string_view prefix) const;

    std::vector<Declaration> declarations_;  // innermost last
    int64_t depth_ = 0;

    // The last answer: most elements have the prefix of the one before.
    mutable bool hasLast_ = false;
    mutable std::u16string lastPrefix_;
    mutable XMLVocabulary lastVocabulary_ = XMLVocabulary::UNKNOWN;
};

}  // namespace qro_xml
