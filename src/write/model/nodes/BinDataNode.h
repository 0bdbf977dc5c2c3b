#pragma once

#include <utility>
#include <vector>

#include "text/nodes/Node.h"

namespace qro_write {

// Binary data that a file had in its text.
class BinDataNode final : public qro_text::Node {
public:
    BinDataNode(int formatIndex, std::vector<uint8_t> data)
        : Node(formatIndex), data_(std::move(data)) {}

    BinDataNode* Clone() const override { return new BinDataNode(*this); }
    BinDataNode* Create() const override { return new BinDataNode(GetFormatIndex(), {}); }
    int GetNodeType() const override { return qro_text::NODE_BINDATA; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}

    int GetLength() const { return static_cast<int>(data_.size()); }
    const std::vector<uint8_t>& GetData() const { return data_; }
    void SetData(std::vector<uint8_t> data) { data_ = std::move(data); }

    // The character that stands for the data in the paragraph's text.
    static constexpr char16_t GetBinDataCharacter() { return 1; }

private:
    std::vector<uint8_t> data_;
};

}  // namespace qro_write
