#pragma once

#include <algorithm>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/characters/NumberText.h"
#include "base/xml/XMLAttribute.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"

namespace qro_drawing_filter {

// Within the range of integers, in which all numbers of DrawingML are.
inline double ReadNumber(const std::u16string& text) {
    constexpr double LIMIT = std::numeric_limits<int>::max();
    return std::clamp(qro_base::atof_utf16(text.c_str()), -LIMIT, LIMIT);
}

// A percentage, also one that is written with its sign.
inline float ReadFraction(const std::u16string& text) {
    return static_cast<float>(ReadNumber(text) / (text.ends_with(u'%') ? 100 : WHOLE));
}

inline float ReadTwips(const std::u16string& text) {
    return static_cast<float>(ReadNumber(text) / EMU_PER_TWIP);
}

inline bool ParseOnOffValue(std::u16string_view value) {
    return value == u"1" || value == u"t" || value == u"on" || value == u"true";
}

// Sets properties of a record from the attributes of an element, each one whose attribute is there.
template <typename Record>
class PropertyReader {
public:
    PropertyReader(const qro_xml::XMLAttributes& attributes, Record& record)
        : attributes_(attributes), record_(record) {}

    // As it stands, without what follows the point unless the property has a place for it.
    template <typename Class, typename Value>
    void Number(std::u16string_view name, void (Class::*set)(Value)) const {
        Read(name, set, [](const std::u16string& text) {
            return static_cast<std::remove_cvref_t<Value>>(ReadNumber(text));
        });
    }
    template <typename Class>
    void Fraction(std::u16string_view name, void (Class::*set)(float)) const {
        Read(name, set, ReadFraction);
    }
    template <typename Class>
    void Twips(std::u16string_view name, void (Class::*set)(float)) const {
        Read(name, set, ReadTwips);
    }
    template <typename Class>
    void OnOff(std::u16string_view name, void (Class::*set)(bool)) const {
        Read(name, set, ParseOnOffValue);
    }
    // One of the words that `find` knows.
    template <typename Class, typename Value>
    void Word(std::u16string_view name, void (Class::*set)(Value),
              Value (*find)(const std::u16string&)) const {
        Read(name, set, find);
    }

private:
    template <typename Setter, typename Parse>
    void Read(std::u16string_view name, Setter set, Parse parse) const {
        if (const std::u16string* text = qro_xml::XMLAttribute::FindValue(attributes_, name))
            (record_.*set)(parse(*text));
    }

    const qro_xml::XMLAttributes& attributes_;
    Record& record_;
};

}  // namespace qro_drawing_filter
