#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace qro_filter_import_openxml {

// The stream cipher of old office files, which the crypto library has given up. Only for reading
// them: it keeps nothing secret today.
class Rc4 {
public:
    // The key has 1 to 256 bytes.
    explicit Rc4(std::span<const uint8_t> key);

    // Encrypts what is plain and decrypts what is encrypted, in place. Goes on where the call
    // before has ended.
    void Apply(std::span<uint8_t> bytes);

private:
    std::array<uint8_t, 256> state_;
    uint8_t i_ = 0;
    uint8_t j_ = 0;
};

}  // namespace qro_filter_import_openxml
