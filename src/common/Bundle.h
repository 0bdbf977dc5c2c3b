#pragma once

#include <cstddef>
#include <string>
#include <vector>

namespace qro_common {

// The values of an action event: addresses that the sender keeps alive until every listener has
// read them. Reading a position that was never added throws std::out_of_range.
class Bundle {
public:
    void AddInt32(int* value) { values_.push_back(value); }
    void AddUInt32(unsigned int* value) { values_.push_back(value); }
    void AddFloat(float* value) { values_.push_back(value); }
    void AddString(std::string* value) { values_.push_back(value); }

    int GetInt32(size_t index) const { return *static_cast<int*>(values_.at(index)); }
    unsigned int GetUInt32(size_t index) const {
        return *static_cast<unsigned int*>(values_.at(index));
    }
    float* GetFloat(size_t index) const { return static_cast<float*>(values_.at(index)); }
    std::string* GetString(size_t index) const {
        return static_cast<std::string*>(values_.at(index));
    }

    size_t GetCount() const { return values_.size(); }

private:
    std::vector<void*> values_;
};

}  // namespace qro_common
