/*
 * Checks that protected documents open with their password and that wrong passwords and cut
 * headers are refused. Each entry of FILES goes through the same path: MakeFib builds the file
 * header, FromHex the start of the table stream, and DocDecryption::Open gets both with a
 * password. The first test then decrypts text at its original place in the main stream.
 */
#include "write/filter/doc/read/DocDecryption.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <charconv>

#include "base/io/MemoryInputStream.h"
#include "write/filter/doc/FIB.h"

namespace {

using qro_write_filter::DocDecryption;
using qro_write_filter::FIB;
using Bytes = std::vector<uint8_t>;

Bytes FromHex(std::string_view text) {
    // Two digits make one byte, so "6f20" gives 0x6F and 0x20, and an odd last digit is left out.
    Bytes bytes(text.size() / 2);
    for (size_t i = 0; i < bytes.size(); ++i)
        std::from_chars(&text[2 * i], &text[2 * i + 2], bytes[i], 16);
    return bytes;
}

// What is needed of a protected file: marks, the start of the table stream, and some text of the
// main stream at its place.
struct ProtectedFile {
    const char* scheme;
    const char* password;
    uint32_t flags;
    uint32_t key;
    std::string_view tableStream;
    size_t position;
    std::string_view encrypted;
    std::u16string_view text;
};

constexpr ProtectedFile FILES[] = {
    {"RC4", "Pä55wort", 0x100, 0x34,
     "01000100c246a014c0653da9986462f3d968a5eaf07e57643c87eabdd7154d029760d85df76f829b7e385444e161"
     "e3efa588f8e2",
     8976, "6f2011e0b77ce2e5195057789fc1", u"Line 59"},
    {"CryptoAPI, 128 bits", "Pä55wort", 0x100, 0x6a,
     "04000200040000002200000004000000000000000168000004800000800000000100000000000000000000000000"
     "10000000000102030405060708090a0b0c0d0e0f342313bbbb4633c8517b8c3e6de93689140000001c541d9fb8ec"
     "c5a8f3d3d4650756a665f55a3911",
     8976, "e5db65479da9b20eb7a88aaf6187", u"Line 59"},
    {"CryptoAPI, 40 bits", "Pä55wort", 0x100, 0x6a,
     "04000200040000002200000004000000000000000168000004800000280000000100000000000000000000000000"
     "10000000000102030405060708090a0b0c0d0e0f7364377993de2e61e26feddef9616fc71400000068e59d47be26"
     "3808c6d1549e7c77588b5df5b2d9",
     8976, "b04bf9c8b3b65fabc0b4b31f2ca4", u"Line 59"},
    // The "w" is a byte of the key itself.
    {"obfuscated", "hello", 0x8100, 0xd26ec74a, "", 2088, "4a00920077009e006f006700a000",
     u" Zwölf "},
};

FIB MakeFib(const ProtectedFile& file) {
    std::string bytes(100, '\0');
    // The low byte comes first, so flags of 0x8100 put 0x00 at 10 and 0x81 at 11. The key follows
    // the same order from 14 on.
    bytes[10] = static_cast<char>(file.flags);
    bytes[11] = static_cast<char>(file.flags >> 8);
    for (int i = 0; i < 4; ++i)
        bytes[14 + i] = static_cast<char>(file.key >> 8 * i);
    qro_base::MemoryInputStream in(bytes.data(), bytes.size());
    return FIB(in);
}

TEST(DocDecryption, OpensEveryScheme) {
    for (const ProtectedFile& file : FILES) {
        SCOPED_TRACE(file.scheme);
        const auto decryption =
            DocDecryption::Open(MakeFib(file), FromHex(file.tableStream), file.password);
        ASSERT_NE(decryption, nullptr);

        const Bytes encrypted = FromHex(file.encrypted);
        // The filler puts the encrypted bytes at their place in the file, since decryption depends
        // on the position in the stream.
        Bytes stream(file.position, 'x');
        stream.insert(stream.end(), encrypted.begin(), encrypted.end());
        decryption->DecryptMainStream(stream);
        std::u16string text;
        for (size_t i = file.position; i < stream.size(); i += 2)
            text += static_cast<char16_t>(stream[i] | stream[i + 1] << 8);
        EXPECT_EQ(text, file.text);
        // The first 68 bytes must stay as they are, and decryption must begin right behind them.
        const auto changed =
            std::find_if(stream.begin(), stream.end(), [](uint8_t byte) { return byte != 'x'; });
        EXPECT_EQ(changed - stream.begin(), 68);
    }
}

TEST(DocDecryption, RefusesWrongPasswordsAndBrokenHeaders) {
    for (const ProtectedFile& file : FILES) {
        SCOPED_TRACE(file.scheme);
        const FIB fib = MakeFib(file);
        const Bytes table = FromHex(file.tableStream);
        // None of these is the password of an entry. Some differ from one only by an accent, a
        // space at the end or the case of a letter.
        for (const char* password : {"", "Pa55wort", "Pä55wort ", "hellO", "\xFF"})
            EXPECT_EQ(DocDecryption::Open(fib, table, password), nullptr) << password;
        for (size_t size = 0; size < table.size(); ++size)
            EXPECT_EQ(DocDecryption::Open(fib, {table.data(), size}, file.password), nullptr);
        // Whatever the sizes in the header say.
        for (size_t i = 0; i + 4 <= table.size(); i += 4) {
            for (const uint8_t byte : {0x00, 0x7F, 0xFF}) {
                // A fresh copy each time, so only one group of four bytes is damaged at once.
                Bytes damaged = table;
                std::fill_n(damaged.begin() + static_cast<ptrdiff_t>(i), 4, byte);
                // The result isn't compared, as the test only asks that the call comes back.
                DocDecryption::Open(fib, damaged, file.password);
            }
        }
    }
}

}  // namespace
