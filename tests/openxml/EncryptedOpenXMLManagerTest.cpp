/*
 * Checks password protection of Open XML packages from two sides: packages that the manager
 * encrypted itself, and a compound file put together here from fixed values. A caller first gives
 * IsEncrypted the path, then Verify the password, and only then calls Decrypt, which has nothing
 * to return until a password has matched. Write protection is a separate matter: its two static
 * functions make or compare a salted hash of many rounds and take no file at all.
 */
#include "openxml/EncryptedOpenXMLManager.h"

#include <gtest/gtest.h>

#include "openxml/Crypto.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"

namespace {

using qro_filter_import_openxml::EncryptedOpenXMLManager;
using test_support::TemporaryFolder;

// Takes over the binary that the manager returns and turns null into "nothing", so that one
// comparison tells a refusal from a package with the wrong content.
std::string Decrypt(EncryptedOpenXMLManager& manager) {
    const std::unique_ptr<qro_base::Binary> package(manager.Decrypt());
    return package ? std::string(reinterpret_cast<const char*>(package->bytes),
                                 static_cast<size_t>(package->length))
                   : "nothing";
}

TEST(EncryptedOpenXMLManager, OpensWhatItEncrypts) {
    const TemporaryFolder folder;
    const std::string target = folder.GetPath("encrypted");
    const std::string password = "Schl\u00FCssel \U0001F511";
    // One byte, exactly one AES block of 16, one byte past 256 blocks, and about three megabytes,
    // so that both the padding at the end and long input are met.
    for (const size_t size : {1, 16, 4097, 3000000}) {
        std::string content(size, 'x');
        // Marks every seventh byte with its place, so that lost or swapped neighbouring blocks
        // show: byte 14 becomes 1, byte 21 becomes 2, and at byte 2051 the shift gives 256, which
        // wraps to 0.
        for (size_t i = 0; i < size; i += 7)
            content[i] = static_cast<char>(i >> 3);
        const std::string package = folder.Write("package", content);
        ASSERT_TRUE(EncryptedOpenXMLManager().Encrypt(target, package, password));

        // A new manager has to learn everything from the file, as the one that encrypted it is
        // already gone.
        EncryptedOpenXMLManager manager;
        ASSERT_TRUE(manager.IsEncrypted(target.c_str()));
        EXPECT_FALSE(manager.Verify("Schlussel"));
        // A wrong password must leave nothing to decrypt with, yet must not spoil the manager for
        // the right one that follows.
        EXPECT_EQ(Decrypt(manager), "nothing");
        EXPECT_TRUE(manager.Verify(password));
        // Compared as a bool, because EXPECT_EQ would print up to three million bytes on failure.
        EXPECT_TRUE(Decrypt(manager) == content) << size;
    }
}

TEST(EncryptedOpenXMLManager, SaysWhenItCannotEncrypt) {
    const TemporaryFolder folder;
    const std::string package = folder.Write("package", "content");
    EncryptedOpenXMLManager manager;
    EXPECT_FALSE(manager.Encrypt(folder.GetPath("a"), package, ""));
    EXPECT_FALSE(manager.Encrypt(folder.GetPath("a"), folder.GetPath("missing"), "password"));
    EXPECT_FALSE(manager.Encrypt("/no/such/folder/a", package, "password"));
    // Linux lets this device be opened but answers writes with "no space left", so the failure
    // comes only while writing.
    EXPECT_FALSE(manager.Encrypt("/dev/full", package, "password"));
}

// The second key belongs to the owner of a certificate.
TEST(EncryptedOpenXMLManager, OpensPackagesOfTheNewerKind) {
    const std::string description =
        R"(<encryption><keyData saltValue="0I9dx1EkR+NAQwACa25UVQ=="/><encryptedKey )"
        R"(spinCount="1000" cipherAlgorithm="AES" keyBits="256" hashAlgorithm="SHA512" )"
        R"(saltValue="grcO7n8aUDm+8H7CNH8Gbg==" )"
        R"(encryptedVerifierHashInput="Ore+WlFgEbZGq+exYkbu6w==" )"
        R"(encryptedVerifierHashValue="sBwjgZ9CB9cC2nf8UrYEFJL0olrWVdj7PCbG/pDE0HmbyMsIof1MO0CFZt)"
        R"(BrnUauD8VRvOPPraqUBHAzaE4YKw==" )"
        R"(encryptedKeyValue="H9goJk1lX7XyzkNApABqtI/YBEBhs9SqK7ol1tGgn+s="/>)"
        R"(<encryptedKey encryptedKeyValue="gOw3vJcS3S5qrrlLro0vn6KcWihMnvdSGCnPEHmwgOk="/>)"
        R"(</encryption>)";
    const auto package =
        qro_filter_import_openxml::DecodeBase64("EAAAAAAAAADJ7J+E+NLoH6z1T+XZmGoO");
    const TemporaryFolder folder;
    // The length 8 is given because the header contains zero bytes; without it the string would
    // end after its first byte.
    const std::string path = folder.Write(
        "file", test_support::TestCompoundFile::Make(
                    {{"EncryptionInfo", std::string("\4\0\4\0\x40\0\0\0", 8) + description},
                     {"EncryptedPackage", std::string(package.begin(), package.end())}}));
    EncryptedOpenXMLManager manager;
    ASSERT_TRUE(manager.IsEncrypted(path.c_str()));
    EXPECT_FALSE(manager.Verify("schl\u00FCssel"));
    // The right password fails too when the question is answered with yes, so even 1000 rounds
    // must ask at least once.
    EXPECT_FALSE(manager.Verify("Schl\u00FCssel", [] { return true; }));
    EXPECT_TRUE(manager.Verify("Schl\u00FCssel", [] { return false; }));
    EXPECT_EQ(Decrypt(manager), "an agile package");
}

// A file may ask for millions of rounds, and nobody may have to wait for them.
TEST(EncryptedOpenXMLManager, StopsCheckingAPasswordWhenAsked) {
    using namespace qro_filter_import_openxml;
    int questions = 0;
    // The third question gets a yes. The empty hash then tells a stopped run from a finished one,
    // and no fourth question may follow.
    const Bytes hash = HashPassword(HashAlgorithm::SHA512, {}, u"password", 1000000,
                                    SpinOrder::NUMBER_FIRST, [&] { return ++questions == 3; });
    EXPECT_TRUE(hash.empty());
    EXPECT_EQ(questions, 3);
}

TEST(EncryptedOpenXMLManager, ComparesWriteProtectionPasswords) {
    struct Case {
        int algorithm;
        long spins;
        const char16_t* salt;
        const char16_t* hash;
        bool matches;
    };
    // The third row leaves out the equals signs that close Base64. The fourth and fifth share salt
    // and rounds but have different hashes, and both must match. The last four fail through a hash
    // made with another salt, an unsupported algorithm, too many rounds and an empty hash.
    const Case cases[] = {
        {4, 1000, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"6yVVyoZQckd85ElUk47FKA9RzFM=", true},
        {4, 0, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"lSRwFz+vYAAg9Y2eDT5Kd5s8b5k=", true},
        {14, 1000, u"AQIDBAUGBwgJCgsMDQ4PEA",
         u"qSh8PIGw51Dxsbmgp6FYIek0zCTJvbND9M0UGH/JvNdq7sX1+4eaAec9BRv1t3oc3mpckiwqRmyn6rUPk13hXQ",
         true},
        {4, 1000, u"AAECAwQFBgcICQoLDA0ODw==", u"7WgVgymqgzjUurVycXvvXSISJJg=", true},
        {4, 1000, u"AAECAwQFBgcICQoLDA0ODw==", u"1XAmCWxnN8/nqnU5OnnsCOG9stg=", true},
        {4, 1000, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"1XAmCWxnN8/nqnU5OnnsCOG9stg=", false},
        {3, 1000, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"6yVVyoZQckd85ElUk47FKA9RzFM=", false},
        {4, 10000001, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"6yVVyoZQckd85ElUk47FKA9RzFM=", false},
        {4, 1000, u"AQIDBAUGBwgJCgsMDQ4PEA==", u"", false},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(EncryptedOpenXMLManager::CompareWritePassword(u"secret", test.algorithm,
                                                                test.spins, test.salt, test.hash),
                  test.matches)
            << &test - cases;
        EXPECT_FALSE(EncryptedOpenXMLManager::CompareWritePassword(
            u"Secret", test.algorithm, test.spins, test.salt, test.hash));
    }

    std::u16string salt;
    std::u16string hash;
    // Algorithm 14 can be compared, as above, but not created, and 10000001 rounds are refused
    // here as well. Neither error may touch the two strings.
    EXPECT_EQ(EncryptedOpenXMLManager::CreatePasswordHash(u"\xD55C", 14, 10, salt, hash), 4);
    EXPECT_EQ(EncryptedOpenXMLManager::CreatePasswordHash(u"\xD55C", 4, 10000001, salt, hash), 5);
    EXPECT_TRUE(salt.empty() && hash.empty());
    EXPECT_EQ(EncryptedOpenXMLManager::CreatePasswordHash(u"\xD55C", 4, 10, salt, hash), 0);
    // Base64 turns 16 bytes into six groups of four characters, 24 in all.
    EXPECT_EQ(salt.size(), 24u);
    EXPECT_TRUE(EncryptedOpenXMLManager::CompareWritePassword(u"\xD55C", 4, 10, salt, hash));
    EXPECT_FALSE(EncryptedOpenXMLManager::CompareWritePassword(u"\xD55D", 4, 10, salt, hash));
}

}  // namespace
