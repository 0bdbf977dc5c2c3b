#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "base/NonCopyable.h"

namespace qro_write_filter {

class FIB;

// Decrypts the streams of a protected DOC file: the main, the table and the Data stream. All others
// can be read without the password.
class DocDecryption : public qro_base::NonCopyable {
public:
    // How the file is protected stands in its information block and at the start of its table
    // stream. Null when this password, in UTF-8, doesn't open it, or when it is protected in a way
    // that we don't know.
    static std::unique_ptr<DocDecryption> Open(const FIB& fib, std::span<const uint8_t> tableStream,
                                               const std::string& password);

    // Decrypts a whole stream in place.
    virtual void Decrypt(std::span<uint8_t> stream) const = 0;
    // The main stream begins with bytes that aren't protected.
    void DecryptMainStream(std::span<uint8_t> stream) const;
};

}  // namespace qro_write_filter
