#include "write/filter/doc/records/FFData.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Xst.h"
#include "write/filter/story/FormProperties.h"
#include "write/filter/story/FormState.h"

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

// The texts behind the state, by the names of their elements.
constexpr const char* TEXTS[] = {"format", "helpText", "statusText", "entryMacro", "exitMacro"};

uint32_t GetResult(const FormProperties& form, TYPE type) {
    if (type == CHECK_BOX)
        return form.Has("checked") ? form.IsOn("checked") : DEFAULT_RESULT;
    if (type == DROP_DOWN && form.Has("result"))
        return static_cast<uint32_t>(form.GetNumber("result"));
    return type == DROP_DOWN ? DEFAULT_RESULT : 0;
}

}  // namespace

std::u16string FFData::ReadState(std::span<const uint8_t> data) {
    qro_base::ByteReader in(data);
    in.Seek(std::max<size_t>(in.ReadUInt16(), LENGTH_SIZE) - LENGTH_SIZE);
    const uint32_t version = in.ReadUInt32();
    const uint16_t flags = in.ReadUInt16();
    const uint32_t type = KIND.Get(flags);
    if (version != FORM_FIELD || (type != CHECK_BOX && type != DROP_DOWN))
        return {};
    constexpr size_t SIZES = 4;  // of the longest text and of the box
    in.Skip(SIZES);
    Xstz text;
    text.Read(in);  // the name
    const uint16_t defaultResult = in.ReadUInt16();
    const uint32_t result = RESULT.Get(flags);
    const int state = static_cast<int>(result == DEFAULT_RESULT ? defaultResult : result);
    if (type == CHECK_BOX)
        return FormState::MakeCheckBox(state == 1);

    for (size_t count = 0; count < std::size(TEXTS); ++count)
        text.Read(in);
    in.ReadUInt16();  // says that the entries are UTF-16
    const size_t entryCount = in.ReadUInt16();
    in.ReadUInt16();  // the size of what stands behind each: nothing
    std::vector<std::u16string> entries(std::min(entryCount, in.GetLeft() / sizeof(uint16_t)));
    for (std::u16string& entry : entries) {
        Xst xst;
        xst.Read(in);
        entry = std::move(xst.text);
    }
    return FormState::MakeDropDown(entries, state);
}

std::vector<uint8_t> FFData::Make(const qro_write::FormData& elements) {
    const FormProperties form(elements);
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
    for (const char* name : TEXTS)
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
