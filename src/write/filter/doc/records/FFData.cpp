#include "write/filter/doc/records/FFData.h"

#include <algorithm>
#include <cstdlib>
#include <string>
#include <string_view>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Xst.h"

namespace qro_write_filter {

namespace {

enum TYPE : uint32_t { TEXT = 0, CHECK_BOX = 1, DROP_DOWN = 2 };

constexpr uint32_t FORM_FIELD = UINT32_MAX;
// The result that says that the field is as it was at first.
constexpr uint32_t DEFAULT_RESULT = 25;

// The header counts the length in front of the data.
constexpr size_t LENGTH_SIZE = 4;
constexpr uint16_t HEADER_SIZE = 68;

constexpr BitField KIND = {0, 2};
constexpr BitField RESULT = {2, 5};
constexpr BitField HAS_OWN_SIZE = {10, 1};
constexpr BitField TEXT_KIND = {11, 3};
constexpr BitField IS_CALCULATED = {14, 1};
constexpr BitField HAS_LIST = {15, 1};

constexpr std::u16string_view TEXT_KINDS[] = {u"regular",     u"number",      u"date",
                                              u"currentDate", u"currentTime", u"calculated"};

// The properties of a form field by the names of their elements.
class Form {
public:
    explicit Form(const qro_write::FormData& elements) : elements_(elements) {}

    bool Has(std::string_view name) const { return Find(name); }
    std::u16string GetText(std::string_view name) const {
        const qro_write::FormElement* element = Find(name);
        return element ? GetValue(*element) : std::u16string();
    }
    int GetNumber(std::string_view name) const {
        return std::atoi(qro_base::ToUtf8(GetText(name)).c_str());
    }
    // An element without a value says yes.
    bool IsOn(std::string_view name) const {
        const std::u16string value = GetText(name);
        return Has(name) && value != u"0" && value != u"false" && value != u"off";
    }
    std::vector<std::u16string> GetTexts(std::string_view name) const {
        std::vector<std::u16string> texts;
        for (const qro_write::FormElement& element : elements_) {
            if (element.name == name)
                texts.push_back(GetValue(element));
        }
        return texts;
    }

private:
    const qro_write::FormElement* Find(std::string_view name) const {
        const auto found = std::ranges::find(elements_, name, &qro_write::FormElement::name);
        return found == elements_.end() ? nullptr : &*found;
    }
    static std::u16string GetValue(const qro_write::FormElement& element) {
        for (const auto& [name, value] : element.attributes) {
            if (name == "val")
                return value;
        }
        return {};
    }

    const qro_write::FormData& elements_;
};

uint32_t GetResult(const Form& form, TYPE type) {
    if (type == CHECK_BOX)
        return form.Has("checked") ? form.IsOn("checked") : DEFAULT_RESULT;
    if (type == DROP_DOWN && form.Has("result"))
        return static_cast<uint32_t>(form.GetNumber("result"));
    return type == DROP_DOWN ? DEFAULT_RESULT : 0;
}

}  // namespace

std::optional<bool> FFData::ReadCheckBox(std::span<const uint8_t> data) {
    qro_base::ByteReader in(data);
    in.Seek(std::max<size_t>(in.ReadUInt16(), LENGTH_SIZE) - LENGTH_SIZE);
    const uint32_t version = in.ReadUInt32();
    const uint16_t flags = in.ReadUInt16();
    if (version != FORM_FIELD || KIND.Get(flags) != CHECK_BOX)
        return std::nullopt;
    const uint32_t result = RESULT.Get(flags);
    if (result != DEFAULT_RESULT)
        return result == 1;

    constexpr size_t SIZES = 4;  // of the longest text and of the box
    in.Skip(SIZES);
    const size_t nameLength = in.ReadUInt16();
    in.ReadText(nameLength + 1);
    return in.ReadUInt16() == 1;
}

std::vector<uint8_t> FFData::Make(const qro_write::FormData& elements) {
    const Form form(elements);
    const TYPE type = form.Has("checkBox") ? CHECK_BOX : form.Has("ddList") ? DROP_DOWN : TEXT;
    uint16_t flags = 0;
    KIND.Set(flags, type);
    RESULT.Set(flags, GetResult(form, type));
    IS_CALCULATED.Set(flags, form.IsOn("calcOnExit"));
    HAS_LIST.Set(flags, type == DROP_DOWN);
    // Sizes of boxes are half points, as they are here.
    const bool hasOwnSize = type == CHECK_BOX && form.Has("size");
    HAS_OWN_SIZE.Set(flags, hasOwnSize);
    if (type == TEXT) {
        const auto* kind = std::ranges::find(TEXT_KINDS, form.GetText("type"));
        if (kind != std::end(TEXT_KINDS))
            TEXT_KIND.Set(flags, static_cast<uint32_t>(kind - TEXT_KINDS));
    }

    qro_base::ByteWriter out;
    out.WriteUInt16(HEADER_SIZE);
    out.WriteZeros(HEADER_SIZE - LENGTH_SIZE - sizeof(HEADER_SIZE));
    out.Write(FORM_FIELD, flags);
    out.WriteUInt16(static_cast<uint16_t>(type == TEXT ? form.GetNumber("maxLength") : 0));
    out.WriteUInt16(static_cast<uint16_t>(hasOwnSize ? form.GetNumber("size") : 0));
    const auto writeText = [&](std::u16string text) { Xstz{{std::move(text)}}.Write(out); };
    writeText(form.GetText("name"));
    if (type == TEXT)
        writeText(form.GetText("default"));
    else
        out.WriteUInt16(static_cast<uint16_t>(type == CHECK_BOX ? form.IsOn("default")
                                                                : form.GetNumber("default")));
    for (const char* name : {"format", "helpText", "statusText", "entryMacro", "exitMacro"})
        writeText(form.GetText(name));
    if (type == DROP_DOWN) {
        const std::vector<std::u16string> entries = form.GetTexts("listEntry");
        out.WriteUInt16(UINT16_MAX);
        out.WriteUInt16(static_cast<uint16_t>(entries.size()));
        out.WriteUInt16(0);
        for (const std::u16string& entry : entries)
            Xst{entry}.Write(out);
    }
    return out.TakeBytes();
}

}  // namespace qro_write_filter
