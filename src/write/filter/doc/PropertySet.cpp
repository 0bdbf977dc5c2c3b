/*
 * The constructor finds one set in the stream and notes where each of its values lies, without
 * reading the values. Find then gives a reader at a value, and the other functions decode from
 * there. The code page, read last in the constructor, decides how byte texts and names are turned
 * into UTF-16.
 */
#include "write/filter/doc/PropertySet.h"

#include <memory>

#include "base/characters/CharsetConverterManager.h"
#include "base/environment/Environment.h"

namespace qro_write_filter {

PropertySet::PropertySet(std::span<const uint8_t> stream, size_t set) {
    // Two marks, the system, and the class and the count of the sets; then the id and the place of
    // each.
    constexpr size_t COUNT_OFFSET = 24;
    // The header has 28 bytes, and each place follows an id of 16. So the first place is at 44 and
    // that of set 1 at 64.
    constexpr size_t FIRST_PLACE = 44;
    constexpr size_t SET_SIZE = 20;
    qro_base::ByteReader header(stream);
    header.Skip(COUNT_OFFSET);
    // The first set is tried whatever the count says. Set 1 needs a count of at least 2.
    if (set > 0 && header.ReadUInt32() <= set)
        return;
    header.Seek(FIRST_PLACE + set * SET_SIZE);
    const uint32_t offset = header.ReadUInt32();
    if (!header.IsIntact() || offset > stream.size())
        return;
    set_ = qro_base::ByteReader(stream.subspan(offset));

    qro_base::ByteReader in = set_;
    in.ReadUInt32();  // the size of the set
    const uint32_t count = in.ReadUInt32();
    // The count comes from the file, so the end of the data stops the loop as well.
    for (uint32_t i = 0; i < count && !in.IsAtEnd(); ++i) {
        const uint32_t id = in.ReadUInt32();
        const uint32_t place = in.ReadUInt32();
        if (in.IsIntact())
            places_.emplace(id, place);
    }
    // This works only once the places are known, as Find looks them up.
    if (auto value = Find(CODE_PAGE)) {
        value->ReadUInt32();
        codePage_ = value->ReadUInt16();
    }
}

std::optional<std::u16string> PropertySet::ReadText(uint32_t id) const {
    auto value = Find(id);
    if (!value)
        return std::nullopt;
    const uint32_t type = value->ReadUInt32() & 0xFFFF;
    const uint32_t size = value->ReadUInt32();
    std::u16string text;
    // The size of a wide text counts characters, that of a byte text bytes. In a UTF-16 set, a
    // byte text of size 10 thus has 5 characters.
    if (type == WIDE_TEXT)
        text = value->ReadText(size);
    else if (type == BYTE_TEXT && codePage_ == UTF_16)
        text = value->ReadText(size / 2);
    else if (type == BYTE_TEXT && codePage_ != 0)
        text = Convert(value->ReadBytes(size));
    else
        return std::nullopt;
    return text.substr(0, text.find(u'\0'));
}

std::optional<int64_t> PropertySet::ReadTime(uint32_t id) const {
    auto value = Find(id);
    if (!value)
        return std::nullopt;
    value->ReadUInt32();
    // The low half has a statement of its own because the operands of | may be evaluated in either
    // order.
    const uint64_t low = value->ReadUInt32();
    const uint64_t steps = low | uint64_t{value->ReadUInt32()} << 32;
    if (!value->IsIntact())
        return std::nullopt;
    // Zero steps would otherwise become a date in 1601. For example, 116444736010000000 steps are
    // 11644473601000 milliseconds since 1601, which gives 1000.
    return steps == 0 ? 0
                      : static_cast<int64_t>(steps / STEPS_PER_MILLISECOND) - MILLISECONDS_TO_1970;
}

std::optional<qro_base::ByteReader> PropertySet::Find(uint32_t id) const {
    const auto place = places_.find(id);
    // A copy, so that each caller moves a position of its own. Places count from the start of the
    // set, not of the stream.
    qro_base::ByteReader value = set_;
    if (place == places_.end() || !value.Seek(place->second))
        return std::nullopt;
    return value;
}

std::map<uint32_t, std::u16string> PropertySet::ReadNames() const {
    constexpr size_t WORD = 4;
    std::map<uint32_t, std::u16string> names;
    auto in = Find(DICTIONARY);
    if (!in)
        return names;
    const uint32_t count = in->ReadUInt32();
    for (uint32_t i = 0; i < count && !in->IsAtEnd(); ++i) {
        const uint32_t id = in->ReadUInt32();
        const uint32_t length = in->ReadUInt32();
        std::u16string name;
        if (codePage_ == UTF_16) {
            name = in->ReadText(length);
            // UTF-16 names are filled up to whole words: 5 characters take 10 bytes, and 2 more
            // are skipped. Names in other code pages follow each other directly.
            in->Skip(length * size_t{2} % WORD);
        } else {
            name = Convert(in->ReadBytes(length));
        }
        names.emplace(id, name.substr(0, name.find(u'\0')));
    }
    return names;
}

std::u16string PropertySet::Convert(std::span<const uint8_t> bytes) const {
    auto& manager = *qro_base::Environment::GetInstance()->GetCharsetConverterManager();
    auto* converter = manager.Get(manager.GetEncodingFromWindowsCodePage(codePage_));
    if (!converter)
        return {};
    const std::unique_ptr<char16_t[]> text(
        converter->ToUTF16(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
    return text ? std::u16string(text.get()) : std::u16string();
}

}  // namespace qro_write_filter
