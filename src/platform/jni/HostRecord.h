#pragma once

#include <jni.h>

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>

#include "platform/jni/HostCall.h"
#include "platform/jni/HostStrings.h"

// Records that the host and the engine exchange, field by field. A table says which field of the
// host's class is which member of the engine's record, and serves both ways:
//
//     constexpr std::tuple RANGE_FIELDS = {
//         field("mStart", &Range::start),
//         field("mEnd", &Range::end),
//     };
//     [[clang::no_destroy]] HostRecord<Range, RANGE_FIELDS> range("com/qz/ni/Range");
//
// The type of a field follows from the member's. A conversion changes values on their way:
//
//     struct Degrees {
//         static jint ToHost(float value);
//         static float ToEngine(jint value);  // left out where the host only reads
//     };
//     field<Degrees>("mAngle", &Shape::rotation)
//
// In place of a member, a row may name a function of the record, such as `within` makes for members
// of members. A table continues another one with std::tuple_cat.
namespace qro_ni {

// How a field of the host holds a value of the engine.
template <typename Value>
struct HostValue;

template <typename Value>
requires std::integral<Value> || std::is_enum_v<Value>
struct HostValue<Value> {
    static constexpr char SIGNATURE[] = "I";
    static void Set(JNIEnv* env, jobject object, jfieldID field, Value value) {
        env->SetIntField(object, field, static_cast<jint>(value));
    }
    static Value Get(JNIEnv* env, jobject object, jfieldID field) {
        static_assert(!std::is_enum_v<Value>, "check the value, in a conversion");
        return static_cast<Value>(env->GetIntField(object, field));
    }
};

template <>
struct HostValue<bool> {
    static constexpr char SIGNATURE[] = "Z";
    static void Set(JNIEnv* env, jobject object, jfieldID field, bool value) {
        env->SetBooleanField(object, field, value);
    }
    static bool Get(JNIEnv* env, jobject object, jfieldID field) {
        return env->GetBooleanField(object, field);
    }
};

template <>
struct HostValue<int64_t> {
    static constexpr char SIGNATURE[] = "J";
    static void Set(JNIEnv* env, jobject object, jfieldID field, int64_t value) {
        env->SetLongField(object, field, value);
    }
    static int64_t Get(JNIEnv* env, jobject object, jfieldID field) {
        return env->GetLongField(object, field);
    }
};

template <>
struct HostValue<float> {
    static constexpr char SIGNATURE[] = "F";
    static void Set(JNIEnv* env, jobject object, jfieldID field, float value) {
        env->SetFloatField(object, field, value);
    }
    static float Get(JNIEnv* env, jobject object, jfieldID field) {
        return env->GetFloatField(object, field);
    }
};

// Nothing is a null string.
template <>
struct HostValue<std::optional<std::u16string>> {
    static constexpr char SIGNATURE[] = "Ljava/lang/String;";
    static void Set(JNIEnv* env, jobject object, jfieldID field,
                    const std::optional<std::u16string>& value) {
        const LocalRef<jstring> text = value ? newText(env, *value) : LocalRef<jstring>();
        env->SetObjectField(object, field, text.Get());
    }
    static std::optional<std::u16string> Get(JNIEnv* env, jobject object, jfieldID field) {
        const LocalRef text(env, static_cast<jstring>(env->GetObjectField(object, field)));
        return readText(env, text.Get());
    }
};

// The host's null is empty here.
template <>
struct HostValue<std::u16string> {
    using Optional = HostValue<std::optional<std::u16string>>;
    static constexpr auto& SIGNATURE = Optional::SIGNATURE;
    static void Set(JNIEnv* env, jobject object, jfieldID field, const std::u16string& value) {
        Optional::Set(env, object, field, value);
    }
    static std::u16string Get(JNIEnv* env, jobject object, jfieldID field) {
        return Optional::Get(env, object, field).value_or(u"");
    }
};

template <>
struct HostValue<std::string> {
    static constexpr auto& SIGNATURE = HostValue<std::u16string>::SIGNATURE;
    static void Set(JNIEnv* env, jobject object, jfieldID field, const std::string& value) {
        const LocalRef<jstring> text = newText(env, value);
        env->SetObjectField(object, field, text.Get());
    }
    static std::string Get(JNIEnv* env, jobject object, jfieldID field) {
        const LocalRef text(env, static_cast<jstring>(env->GetObjectField(object, field)));
        return readUtf8(env, text.Get()).value_or("");
    }
};

// A text that leaves the host's as it was when it is empty; in a new object that's null.
struct TextIfAny {
    const std::u16string& text;

    static TextIfAny ToHost(const std::u16string& text) { return {text}; }
};

template <>
struct HostValue<TextIfAny> {
    static constexpr auto& SIGNATURE = HostValue<std::u16string>::SIGNATURE;
    static void Set(JNIEnv* env, jobject object, jfieldID field, TextIfAny value) {
        if (!value.text.empty())
            HostValue<std::u16string>::Set(env, object, field, value.text);
    }
    static std::u16string Get(JNIEnv* env, jobject object, jfieldID field) {
        return HostValue<std::u16string>::Get(env, object, field);
    }
};

// The conversion of fields that need none.
struct AsItIs {
    template <typename Value>
    static const Value& ToHost(const Value& value) {
        return value;
    }
    template <typename Value>
    static Value ToEngine(Value value) {
        return value;
    }
};

// The same for what the host can't change.
struct ReadByHost {
    template <typename Value>
    static const Value& ToHost(const Value& value) {
        return value;
    }
};

template <typename Conversion, typename Member>
struct HostField {
    using ConversionType = Conversion;

    const char* name;
    Member member;
};

template <typename Conversion = AsItIs, typename Member>
constexpr HostField<Conversion, Member> field(const char* name, Member member) {
    return {name, member};
}

template <typename Outer, typename Inner>
struct InnerMember {
    Outer outer;
    Inner inner;

    template <typename Record>
    constexpr decltype(auto) operator()(Record& record) const {
        return std::invoke(inner, std::invoke(outer, record));
    }
};

template <typename Outer, typename Inner>
constexpr InnerMember<Outer, Inner> within(Outer outer, Inner inner) {
    return {outer, inner};
}

// The rows of a record that is a member of a larger one.
template <typename Outer, typename... Fields>
constexpr auto within(Outer outer, const std::tuple<Fields...>& fields) {
    return std::apply(
        [outer](const Fields&... rows) {
            return std::tuple{
                field<typename Fields::ConversionType>(rows.name, within(outer, rows.member))...};
        },
        fields);
}

// A class of the host with the fields of a table. It can be used once it has been found, on all
// threads.
template <typename Record, const auto& FIELDS>
class HostRecord {
public:
    explicit constexpr HostRecord(const char* className) : className_(className) {}

    // Before anything else, while classes can be found. False when the host lacks the class or one
    // of its fields; nothing is read or written then.
    bool Find(JNIEnv* env) {
        const LocalRef<jclass> type = findClass(env, className_);
        if (!type)
            return false;
        const jmethodID constructor = findMethod(env, type.Get(), "<init>", "()V");
        bool isComplete = constructor;
        ForEachField([&](const auto& row, jfieldID& id) {
            id = env->GetFieldID(type.Get(), row.name, HostType<decltype(row)>::SIGNATURE);
            isComplete = !clearException(env) && isComplete;
        });
        if (isComplete) {
            class_ = GlobalRef(env, type.Get());
            constructor_ = constructor;
        }
        return isComplete;
    }

    // A new object of the host; null when there is none to be had.
    LocalRef<> Create(JNIEnv* env, const Record& record) const {
        if (!class_)
            return {};
        LocalRef<> object(env, env->NewObject(class_.Get(), constructor_));
        clearException(env);
        Write(env, record, object.Get());
        return object;
    }

    // False for a null object, which changes nothing.
    bool Write(JNIEnv* env, const Record& record, jobject object) const {
        if (!class_ || !object)
            return false;
        ForEachField([&](const auto& row, jfieldID id) {
            using Row = std::remove_cvref_t<decltype(row)>;
            HostType<Row>::Set(env, object, id,
                               Row::ConversionType::ToHost(std::invoke(row.member, record)));
        });
        return true;
    }

    bool Read(JNIEnv* env, jobject object, Record& record) const {
        if (!class_ || !object)
            return false;
        ForEachField([&](const auto& row, jfieldID id) {
            using Conversion = typename std::remove_cvref_t<decltype(row)>::ConversionType;
            using Host = HostType<decltype(row)>;
            if constexpr (requires { Conversion::ToEngine(Host::Get(env, object, id)); })
                std::invoke(row.member, record) = Conversion::ToEngine(Host::Get(env, object, id));
        });
        return true;
    }

private:
    using Fields = std::remove_cvref_t<decltype(FIELDS)>;
    static constexpr size_t COUNT = std::tuple_size_v<Fields>;

    // What the host holds of a row's member.
    template <typename Row>
    using HostType =
        HostValue<std::remove_cvref_t<decltype(std::remove_cvref_t<Row>::ConversionType::ToHost(
            std::invoke(std::declval<const Row&>().member, std::declval<const Record&>())))>>;

    template <typename Use>
    void ForEachField(const Use& use) {
        ForEach(ids_, use, std::make_index_sequence<COUNT>());
    }
    template <typename Use>
    void ForEachField(const Use& use) const {
        ForEach(ids_, use, std::make_index_sequence<COUNT>());
    }
    template <typename Ids, typename Use, size_t... Index>
    static void ForEach(Ids& ids, const Use& use, std::index_sequence<Index...>) {
        (use(std::get<Index>(FIELDS), ids[Index]), ...);
    }

    const char* const className_;
    GlobalRef<jclass> class_;
    jmethodID constructor_ = nullptr;
    std::array<jfieldID, COUNT> ids_{};
};

}  // namespace qro_ni
