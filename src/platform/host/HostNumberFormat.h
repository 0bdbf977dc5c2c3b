#pragma once

#include "common/NumberFormat.h"

namespace qro_host {

// Formats numbers with the environment's formatter. Parse turns a pattern such as "#,##0.00" into
// the bytes that Format takes.
class HostNumberFormat : public qro_common::NumberFormat {
public:
    char* Parse(const std::u16string& text, int& length) override;
    std::u16string* Format(const char* data, int length, double value) override;
};

}  // namespace qro_host
