#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace qro_common {

// The arguments of one action request: addresses of values that the caller keeps alive until the
// action has run. Both sides know the type of each position from the action id. Reading a
// position that was never added throws std::out_of_range.
class Params {
public:
    Params() = default;
    virtual ~Params() = default;

    void AddUInt32(const unsigned int* value) { Add(value); }
    void AddInt32(const int* value) { Add(value); }
    void AddBool(const bool* value) { Add(value); }
    void AddFloat(const float* value) { Add(value); }
    void AddInt64(const int64_t* value) { Add(value); }
    void AddString(const std::string* value) { Add(value); }
    void AddString16(const std::u16string* value) { Add(value); }
    void Add(const void* value) { values_.push_back(value); }

    unsigned int GetUInt32(size_t index) const { return Read<unsigned int>(index); }
    int GetInt32(size_t index) const { return Read<int>(index); }
    bool IsBool(size_t index) const { return Read<bool>(index); }
    float GetFloat(size_t index) const { return Read<float>(index); }
    int64_t GetInt64(size_t index) const { return Read<int64_t>(index); }
    // These answer the address itself. Actions write their results through the entries that the
    // caller added for that purpose.
    std::string* GetString(size_t index) const { return static_cast<std::string*>(Get(index)); }
    std::u16string* GetString16(size_t index) const {
        return static_cast<std::u16string*>(Get(index));
    }
    void* Get(size_t index) const { return const_cast<void*>(values_.at(index)); }

    size_t GetCount() const { return values_.size(); }

private:
    template <typename T>
    T Read(size_t index) const {
        return *static_cast<const T*>(values_.at(index));
    }

    std::vector<const void*> values_;
};

}  // namespace qro_common
