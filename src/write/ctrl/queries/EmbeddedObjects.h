#pragma once

#include <optional>
#include <string>

namespace qro_common {
class OleData;
}

namespace qro_write_ctrl {

// Embedded objects as files that other programs can open.

// What the file's name ends in, without the dot. Nothing for an object that is no file, as an
// equation.
std::optional<std::string> getEmbeddedObjectExtension(const qro_common::OleData& object);
bool writeEmbeddedObject(const qro_common::OleData& object, const std::string& path);

}  // namespace qro_write_ctrl
