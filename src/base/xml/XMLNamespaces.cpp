/*
 * Keeps the declarations as a stack, each with the depth of its element, so that a search from the
 * end finds the innermost one and leaving an element drops just its own. Find remembers its last
 * answer until the stack changes.
 */
#include "base/xml/XMLNamespaces.h"

#include <algorithm>

namespace qro_xml {

// Drafts of the format had other namespaces, with the same prefixes.
void XMLNamespaces::Declare(std::u16string_view prefix, std::u16string_view uri) {
    XMLVocabulary vocabulary = FindVocabulary(uri);
    if (vocabulary == XMLVocabulary::UNKNOWN)
        vocabulary = FindUsualVocabulary(prefix);
    // Declarations come before Enter, so they belong one level down: read at depth 2, they get
    // depth 3.
    declarations_.push_back({std::u16string(prefix), std::u16string(uri), vocabulary, depth_ + 1});
    hasLast_ = false;
}

void XMLNamespaces::Leave() {
    if (depth_ <= 1)
        return;
    --depth_;
    while (!declarations_.empty() && declarations_.back().depth > depth_) {
        declarations_.pop_back();
        hasLast_ = false;
    }
}

XMLVocabulary XMLNamespaces::Find(std::u16string_view prefix) const {
    // Enter needn't clear this answer, since it changes no declaration.
    if (hasLast_ && prefix == lastPrefix_)
        return lastVocabulary_;
    const Declaration* found = FindDeclaration(prefix);
    lastVocabulary_ = found ? found->vocabulary : FindUsualVocabulary(prefix);
    lastPrefix_ = prefix;
    hasLast_ = true;
    return lastVocabulary_;
}

std::u16string_view XMLNamespaces::FindUri(std::u16string_view prefix) const {
    const Declaration* found = FindDeclaration(prefix);
    // The view points into declarations_, so it holds only until the next Declare or Leave.
    return found ? std::u16string_view(found->uri) : std::u16string_view();
}

const XMLNamespaces::Declaration* XMLNamespaces::FindDeclaration(std::u16string_view prefix) const {
    const auto found = std::find_if(declarations_.rbegin(), declarations_.rend(),
                                    [&](const auto& entry) { return entry.prefix == prefix; });
    return found != declarations_.rend() ? &*found : nullptr;
}

}  // namespace qro_xml
