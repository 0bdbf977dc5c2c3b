#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace qro_common {

// The arguments of one action request: addresses of values that the caller keeps alive until the
// action has run. What each position holds is agreed for each action id; whoever reads a position
// that was never added, or one of another type, gets a std::logic_error, and the request fails.
class Params {
public:
    Params() = default;
    virtual ~Params() = default;

    void AddUInt32(const unsigned int* value) { Add(value, INTEGER); }
    void AddInt32(const int* value) { Add(value, INTEGER); }
    void AddBool(const bool* value) { Add(value, BOOL); }
    void AddFloat(const float* value) { Add(value, FLOAT); }
    void AddInt64(const int64_t* value) { Add(value, LONG_INTEGER); }
    void AddString(const std::string* value) { Add(value, STRING); }
    void AddString16(const std::u16string* value) { Add(value, STRING16); }
    // An object that only the action knows: a canvas, a record to fill in.
    void Add(const void* value) { Add(value, OBJECT); }

    unsigned int GetUInt32(size_t index) const { return Read<unsigned int>(index, INTEGER); }
    int GetInt32(size_t index) const { return Read<int>(index, INTEGER); }
    bool IsBool(size_t index) const { return Read<bool>(index, BOOL); }
    float GetFloat(size_t index) const { return Read<float>(index, FLOAT); }
    int64_t GetInt64(size_t index) const { return Read<int64_t>(index, LONG_INTEGER); }
    // These answer the address itself. Actions write their results through the entries that the
    // caller added for that purpose.
    std::string* GetString(size_t index) const {
        return static_cast<std::string*>(const_cast<void*>(Find(index, STRING)));
    }
    std::u16string* GetString16(size_t index) const {
        return static_cast<std::u16string*>(const_cast<void*>(Find(index, STRING16)));
    }
    void* Get(size_t index) const { return const_cast<void*>(values_.at(index).address); }

    size_t GetCount() const { return values_.size(); }

private:
    enum TYPE : unsigned char { OBJECT, INTEGER, BOOL, FLOAT, LONG_INTEGER, STRING, STRING16 };

    struct Value {
        const void* address;
        TYPE type;
    };

    void Add(const void* value, TYPE type) { values_.push_back({value, type}); }

    const void* Find(size_t index, TYPE type) const {
        const Value& value = values_.at(index);
        if (value.type != type)
            throw std::invalid_argument("parameter " + std::to_string(index) + " has another type");
        return value.address;
    }

    template <typename T>
    T Read(size_t index, TYPE type) const {
        return *static_cast<const T*>(Find(index, type));
    }

    std::vector<Value> values_;
};

}  // namespace qro_common
