#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/Clonable.h"
#include "common/OleProgId.h"

namespace qro_common {

// An embedded object: its native data, and what the document says about it.
class OleData : public qro_base::Clonable {
public:
    OleData* Clone() const override { return new OleData(*this); }

    // The shape whose picture shows the object; -1 is none.
    int GetShapeId() const { return shapeId_; }
    void SetShapeId(int shapeId) { shapeId_ = shapeId; }

    OLE_PROG_ID::Enum GetKind() const { return kind_; }
    void SetKind(OLE_PROG_ID::Enum kind) { kind_ = kind; }

    // The embedded part of a DOCX package, or a compound file with the object's storage.
    const std::vector<uint8_t>& GetData() const { return data_; }
    void SetData(std::vector<uint8_t> data) { data_ = std::move(data); }

    // Whether the picture is an icon and not the content.
    bool GetDisplayAsIcon() const { return displayAsIcon_; }
    void SetDisplayAsIcon(bool displayAsIcon) { displayAsIcon_ = displayAsIcon; }

    // The program id as the document gives it.
    const std::u16string& GetProgId() const { return progId_; }
    void SetProgId(std::u16string progId) { progId_ = std::move(progId); }

private:
    int shapeId_ = -1;
    OLE_PROG_ID::Enum kind_ = OLE_PROG_ID::NONE;
    std::vector<uint8_t> data_;
    bool displayAsIcon_ = false;
    std::u16string progId_;
};

}  // namespace qro_common
