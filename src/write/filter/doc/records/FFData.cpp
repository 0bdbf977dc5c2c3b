/*
 * Converts the binary data of a form field to the flat element list of the model and back. Read
 * skips the header, checks the kind and pushes elements with a depth: 0 for the common ones and
 * the textInput, checkBox or ddList, 1 for what belongs inside these. Make looks the same elements
 * up by name and writes the parts in the order in which Read takes them, so a change to one side
 * needs the same change on the other. The type in the lowest flag bits decides in both which parts
 * follow.
 */
#include "write/filter/doc/records/FFData.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Xst.h"
#include "write/filter/story/FormProperties.h"

namespace qro_write_filter {

namespace {

// KIND has two bits and can also yield 3, which Read turns down.
enum TYPE : uint32_t { TEXT = 0, CHECK_BOX = 1, DROP_DOWN = 2 };

constexpr uint32_t FORM_FIELD = UINT32_MAX;
// The result that says that the field is as it was at first.
constexpr uint32_t DEFAULT_RESULT = 25;

// The header counts the length in front of the data.
constexpr size_t LENGTH_SIZE = 4;
// Make fills it as 4 bytes of length that it doesn't write, 2 for this number and 62 zeros.
constexpr uint16_t HEADER_SIZE = 68;

constexpr BitField KIND = {0, 2};
constexpr BitField RESULT = {2, 5};
constexpr BitField HAS_OWN_SIZE = {10, 1};
constexpr BitField TEXT_KIND = {11, 3};
constexpr BitField IS_CALCULATED = {14, 1};
constexpr BitField HAS_LIST = {15, 1};

constexpr std::u16string_view TEXT_KINDS[] = {u"regular",     u"number",      u"date",
                                              u"currentDate", u"currentTime", u"calculated"};

// The texts behind the state, by the names of their elements.
constexpr const char* TEXTS[] = {"format", "helpText", "statusText", "entryMacro", "exitMacro"};

std::u16string MakeNumber(uint32_t number) {
    return qro_base::ToUtf16(std::to_string(number));
}

// A box or list without a stored state gets DEFAULT_RESULT, so that Read later adds no "checked"
// or "result" for it. Text fields have no such state and get 0.
uint32_t GetResult(const FormProperties& form, TYPE type) {
    if (type == CHECK_BOX)
        return form.Has("checked") ? form.IsOn("checked") : DEFAULT_RESULT;
    if (type == DROP_DOWN && form.Has("result"))
        return static_cast<uint32_t>(form.GetNumber("result"));
    return type == DROP_DOWN ? DEFAULT_RESULT : 0;
}

}  // namespace

qro_write::FormData FFData::Read(std::span<const uint8_t> data) {
    qro_base::ByteReader in(data);
    // The data comes without its length, so a header of 68 puts the version at byte 64. The
    // maximum keeps a header below 4 from wrapping around to a huge position.
    in.Seek(std::max<size_t>(in.ReadUInt16(), LENGTH_SIZE) - LENGTH_SIZE);
    const uint32_t version = in.ReadUInt32();
    const uint16_t flags = in.ReadUInt16();
    const uint32_t type = KIND.Get(flags);
    if (version != FORM_FIELD || type > DROP_DOWN)
        return {};
    const uint16_t maxLength = in.ReadUInt16();
    const uint16_t boxSize = in.ReadUInt16();
    const auto readText = [&in] {
        Xstz text;
        text.Read(in);
        return std::move(text.text);
    };
    const std::u16string name = readText();
    // Text fields store their default as text, the other two as a 16-bit number in the same place.
    const std::u16string standard = type == TEXT ? readText() : MakeNumber(in.ReadUInt16());
    std::u16string texts[std::size(TEXTS)];
    for (std::u16string& text : texts)
        text = readText();

    qro_write::FormData form;
    // Leaves out elements without a value; callers pass an empty text for what should not appear,
    // such as a maxLength of 0 or an unknown kind of text.
    const auto add = [&form](int depth, const char* element, std::u16string value) {
        if (!value.empty())
            form.push_back({depth, element, {{"val", std::move(value)}}});
    };
    // Bound by position, so the names must keep the order of TEXTS, by which Make writes them.
    const auto& [format, helpText, statusText, entryMacro, exitMacro] = texts;
    add(0, "name", name);
    form.push_back({0, "enabled", {}});
    add(0, "calcOnExit", MakeNumber(IS_CALCULATED.Get(flags)));
    add(0, "entryMacro", entryMacro);
    add(0, "exitMacro", exitMacro);
    for (const auto& [element, text] :
         {std::pair("helpText", &helpText), std::pair("statusText", &statusText)}) {
        if (!text->empty())
            form.push_back({0, element, {{"type", u"text"}, {"val", *text}}});
    }

    const uint32_t result = RESULT.Get(flags);
    if (type == TEXT) {
        form.push_back({0, "textInput", {}});
        const uint32_t kind = TEXT_KIND.Get(flags);
        add(1, "type", std::u16string(kind < std::size(TEXT_KINDS) ? TEXT_KINDS[kind] : u""));
        add(1, "default", standard);
        add(1, "maxLength", maxLength > 0 ? MakeNumber(maxLength) : u"");
        add(1, "format", format);
    } else if (type == CHECK_BOX) {
        form.push_back({0, "checkBox", {}});
        // The size counts only when the flag says so; otherwise the box is marked as sized
        // automatically.
        if (HAS_OWN_SIZE.Get(flags))
            add(1, "size", MakeNumber(boxSize));
        else
            form.push_back({1, "sizeAuto", {}});
        add(1, "default", standard);
        if (result != DEFAULT_RESULT)
            add(1, "checked", MakeNumber(result == 1));
    } else {
        form.push_back({0, "ddList", {}});
        if (result != DEFAULT_RESULT)
            add(1, "result", MakeNumber(result));
        add(1, "default", standard);
        in.ReadUInt16();  // says that the entries are UTF-16
        const size_t entryCount = in.ReadUInt16();
        in.ReadUInt16();  // the size of what stands behind each: nothing
        // A count can claim more entries than there are. With 10 bytes left, at most 5 are tried,
        // as each needs two bytes or more.
        for (size_t count = std::min(entryCount, in.GetLeft() / sizeof(uint16_t)); count > 0;
             --count) {
            Xst entry;
            entry.Read(in);
            // Pushed without add, so that an empty entry keeps its place and those behind it don't
            // move up.
            form.push_back({1, "listEntry", {{"val", std::move(entry.text)}}});
        }
    }
    return form;
}

std::vector<uint8_t> FFData::Make(const qro_write::FormData& elements) {
    const FormProperties form(elements);
    // Elements with neither a checkBox nor a ddList count as a text field.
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
        // The index in TEXT_KINDS is the stored code: "date" becomes 2. A missing or unknown type
        // leaves 0, which reads back as "regular".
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
    for (const char* name : TEXTS)
        writeText(form.GetText(name));
    if (type == DROP_DOWN) {
        const std::vector<std::u16string> entries = form.GetTexts("listEntry");
        // Three numbers stand in front of the entries, as Read expects: the mark, the count and
        // the size of extra data.
        out.WriteUInt16(UINT16_MAX);
        out.WriteUInt16(static_cast<uint16_t>(entries.size()));
        out.WriteUInt16(0);
        for (const std::u16string& entry : entries)
            Xst{entry}.Write(out);
    }
    return out.TakeBytes();
}

}  // namespace qro_write_filter
