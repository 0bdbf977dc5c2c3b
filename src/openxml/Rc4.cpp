/*
 * Derives a key stream from a permutation of the 256 byte values: the constructor shuffles it by
 * the key, and Apply keeps shuffling it while it XORs the stream into the bytes.
 */
#include "openxml/Rc4.h"

#include <numeric>
#include <utility>

namespace qro_filter_import_openxml {

Rc4::Rc4(std::span<const uint8_t> key) {
    std::iota(state_.begin(), state_.end(), uint8_t{0});
    uint8_t j = 0;
    for (size_t i = 0; i < state_.size(); ++i) {
        // A shorter key is repeated, and the sum wraps at 256.
        j = static_cast<uint8_t>(j + state_[i] + key[i % key.size()]);
        std::swap(state_[i], state_[j]);
    }
}

void Rc4::Apply(std::span<uint8_t> bytes) {
    for (uint8_t& byte : bytes) {
        ++i_;
        j_ = static_cast<uint8_t>(j_ + state_[i_]);
        std::swap(state_[i_], state_[j_]);
        byte ^= state_[static_cast<uint8_t>(state_[i_] + state_[j_])];
    }
}

}  // namespace qro_filter_import_openxml
