/*
 * Follows the open and write passwords of one document through the native interface, where a
 * single call sets, asks for or checks a password depending on its mode. The write password may be
 * there as plain text or as a salted hash, and the answers must be right for both. The steps build
 * on each other, so their order matters.
 */
#include "write/Password.h"

#include <gtest/gtest.h>

#include "openxml/EncryptedOpenXMLManager.h"
#include "support/TestNativeInterface.h"
#include "write/WriteActionContext.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_write_ctrl::Password;

TEST(PasswordTest, KeepsThePasswordsOfADocument) {
    constexpr int MODULE = 0;
    test_support::TestNativeInterface interface;
    auto* context = new qro_write_ctrl::WriteActionContext(interface);
    interface.RegisterActionContext(MODULE, context);
    const int id = static_cast<int>(qro_ctrl::ActionContext::NextDocumentId());
    auto* document = new qro_write::Document;
    context->AddDocumentSession(id, "", document);
    const auto run = [&](const char16_t* password, int mode) {
        return interface.Password(MODULE, id, password, mode);
    };

    EXPECT_FALSE(run(u"", Password::HAS_OPEN_PASSWORD));
    EXPECT_TRUE(run(u"open", Password::SET_OPEN_PASSWORD));
    EXPECT_TRUE(run(u"", Password::HAS_OPEN_PASSWORD));
    EXPECT_EQ(document->GetDocProperties().GetOpenPassword(), u"open");

    EXPECT_FALSE(run(u"", Password::CHECK_WRITE_PASSWORD));
    EXPECT_FALSE(run(u"", Password::HAS_WRITE_PASSWORD));
    // Mode -1 sets the write password. Checking it afterwards respects upper and lower case.
    EXPECT_TRUE(run(u"write", -1));
    EXPECT_TRUE(run(u"write", Password::CHECK_WRITE_PASSWORD));
    EXPECT_FALSE(run(u"Write", Password::CHECK_WRITE_PASSWORD));

    // A file tells its password by a hash only.
    constexpr int SHA_1 = 4;
    constexpr int SPIN_COUNT = 10;
    std::u16string salt;
    std::u16string hash;
    // Salt and hash are filled in by this call and have to be stored along with the same algorithm
    // and spin count, or the check can't arrive at the same hash.
    ASSERT_EQ(qro_filter_import_openxml::EncryptedOpenXMLManager::CreatePasswordHash(
                  u"secret", SHA_1, SPIN_COUNT, salt, hash),
              0);
    qro_write::DocProperties& properties = document->GetDocProperties();
    // Takes the plain password away, so that the checks below have to go by the hash.
    properties.SetWriteProtectionPassword({});
    properties.SetWriteProtectionProviderType(u"rsaFull");
    properties.SetWriteProtectionAlgorithmId(SHA_1);
    properties.SetWriteProtectionSpinCount(SPIN_COUNT);
    properties.SetWriteProtectionSalt(salt);
    properties.SetWriteProtectionHash(hash);
    EXPECT_TRUE(run(u"", Password::HAS_WRITE_PASSWORD));
    EXPECT_FALSE(run(u"write", Password::CHECK_WRITE_PASSWORD));
    // A wrong password leaves nothing behind, while the right one is kept as plain text once it
    // matches the hash.
    EXPECT_EQ(properties.GetWriteProtectionPassword(), u"");
    EXPECT_TRUE(run(u"secret", Password::CHECK_WRITE_PASSWORD));
    EXPECT_EQ(properties.GetWriteProtectionPassword(), u"secret");

    // A new one takes its place, but a document that asks to be read only goes on doing so.
    const qro_write::KeptElement other{0, "updateFields", {}};
    const qro_write::KeptElement recommendation{0, "writeProtection", {{"recommended", u"1"}}};
    // Setting an empty password drops the hash from the kept element. What remains is the
    // recommendation, or no element at all if there was nothing else in it. The neighbouring
    // element keeps its place.
    properties.SetKeptSettings(
        {{0, "writeProtection", {{"recommended", u"1"}, {"hash", u"a=="}}}, other});
    EXPECT_TRUE(run(u"", -1));
    EXPECT_FALSE(run(u"", Password::HAS_WRITE_PASSWORD));
    EXPECT_EQ(properties.GetKeptSettings(), (qro_write::KeptElements{recommendation, other}));
    properties.SetKeptSettings({{0, "writeProtection", {{"hash", u"a=="}}}, other});
    EXPECT_TRUE(run(u"", -1));
    EXPECT_EQ(properties.GetKeptSettings(), qro_write::KeptElements{other});
    interface.Exit();
}

}  // namespace
