/*
 * Collects the type declarations of a package and answers queries in both directions, from a type
 * to its parts and from a part to its type. Types, part names and extensions are brought to one
 * lower-case form before they become keys, when added as well as when looked up, so two spellings
 * of the same thing meet. A type given to a part by name goes before the one for its extension.
 */
#include "openxml/ContentTypes.h"

namespace qro_write_filter {

namespace {

// Changes ASCII letters only; setting bit 0x20 turns 0x41 into 0x61. Other letters keep their
// case.
std::u16string ToLowerCase(std::u16string_view text) {
    std::u16string lower(text);
    for (char16_t& letter : lower) {
        if (letter >= u'A' && letter <= u'Z')
            letter |= 0x20;
    }
    return lower;
}

// Cuts at the first semicolon, then trims spaces: " Text/XML ; charset=utf-8" becomes "Text/XML".
// Nothing but spaces gives an empty view. The view points into the caller's text.
std::u16string_view WithoutParameters(std::u16string_view contentType) {
    contentType = contentType.substr(0, contentType.find(u';'));
    const size_t start = contentType.find_first_not_of(u' ');
    if (start == contentType.npos)
        return {};
    return contentType.substr(start, contentType.find_last_not_of(u' ') - start + 1);
}

std::u16string Normalize(std::u16string_view contentType) {
    return ToLowerCase(WithoutParameters(contentType));
}

// Some packages leave out the slash at the beginning.
std::u16string GetPartKey(std::u16string_view partName) {
    // The bool serves as the start index, 1 behind a slash and otherwise 0.
    return ToLowerCase(partName.substr(partName.starts_with(u'/')));
}

std::u16string FindType(const std::map<std::u16string, std::u16string>& types,
                        const std::u16string& key) {
    const auto found = types.find(key);
    return found != types.end() ? found->second : std::u16string();
}

}  // namespace

void ContentTypes::AddPartName(std::u16string_view contentType, const std::u16string& partName) {
    const std::u16string type = Normalize(contentType);
    partNames_[type].push_back(partName);
    // The first declaration of a part or a spelling wins, because emplace leaves an existing entry
    // alone.
    types_.emplace(GetPartKey(partName), type);
    spellings_.emplace(type, WithoutParameters(contentType));
}

void ContentTypes::AddExtension(std::u16string_view contentType, std::u16string_view extension) {
    const std::u16string type = Normalize(contentType);
    defaultTypes_.emplace(ToLowerCase(extension), type);
    spellings_.emplace(type, WithoutParameters(contentType));
}

const ContentTypes::PartNames* ContentTypes::GetPartNames(std::u16string_view contentType) const {
    const auto found = partNames_.find(Normalize(contentType));
    return found != partNames_.end() ? &found->second : nullptr;
}

std::u16string ContentTypes::GetType(std::u16string_view partName) const {
    const std::u16string type = FindType(types_, GetPartKey(partName));
    if (!type.empty())
        return type;
    // For "/xl/media/A.PNG" the key is "png".
    const size_t dot = partName.rfind(u'.');
    return dot != partName.npos ? FindType(defaultTypes_, ToLowerCase(partName.substr(dot + 1)))
                                : std::u16string();
}

std::u16string ContentTypes::GetSpelledType(std::u16string_view partName) const {
    return FindType(spellings_, GetType(partName));
}

}  // namespace qro_write_filter
