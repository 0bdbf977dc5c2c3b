#include "write/Password.h"

#include <optional>
#include <string_view>

#include "openxml/EncryptedOpenXMLManager.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_write::DocProperties;

namespace {

bool IsWriteProtected(const DocProperties& properties) {
    return !properties.GetWriteProtectionProviderType().empty();
}

// It takes the place of the one that the file brought. Empty, it ends the protection. A document
// that asks to be read only goes on doing so.
void SetWritePassword(DocProperties& properties, const std::u16string& password) {
    static constexpr std::string_view PROTECTION = "writeProtection";
    qro_write::KeptElements settings = properties.GetKeptSettings();
    for (qro_write::KeptElement& setting : settings) {
        if (setting.name == PROTECTION)
            std::erase_if(setting.attributes,
                          [](const auto& attribute) { return attribute.first != "recommended"; });
    }
    std::erase_if(settings, [](const qro_write::KeptElement& setting) {
        return setting.name == PROTECTION && setting.attributes.empty();
    });
    properties.SetKeptSettings(settings);
    properties.SetWriteProtectionProviderType({});
    properties.SetWriteProtectionPassword(password);
}

// The password is known from then on, so that the document can be saved with its protection.
bool CheckWritePassword(DocProperties& properties, const std::u16string& password) {
    using qro_filter_import_openxml::EncryptedOpenXMLManager;
    if (!IsWriteProtected(properties)) {
        return !properties.GetWriteProtectionPassword().empty() &&
               properties.GetWriteProtectionPassword() == password;
    }
    if (!EncryptedOpenXMLManager::CompareWritePassword(
            password, properties.GetWriteProtectionAlgorithmId(),
            properties.GetWriteProtectionSpinCount(), properties.GetWriteProtectionSalt(),
            properties.GetWriteProtectionHash()))
        return false;
    properties.SetWriteProtectionPassword(password);
    return true;
}

}  // namespace

bool Password::Run(const ActionRequest& request, const std::u16string& password, int mode) {
    // A save reads the passwords.
    std::optional<WriteDocumentSession::WorkerGuard> change;
    if (mode != HAS_OPEN_PASSWORD && mode != HAS_WRITE_PASSWORD &&
        !change.emplace(request.session, WriteDocumentSession::CHANGE))
        return false;
    DocProperties& properties = request.session.GetDocument()->GetDocProperties();
    switch (mode) {
        case CHECK_WRITE_PASSWORD:
            return CheckWritePassword(properties, password);
        case HAS_OPEN_PASSWORD:
            return !properties.GetOpenPassword().empty();
        case HAS_WRITE_PASSWORD:
            return !properties.GetWriteProtectionPassword().empty() || IsWriteProtected(properties);
        default:
            if (mode > 0)
                properties.SetOpenPassword(password);
            else
                SetWritePassword(properties, password);
            return true;
    }
}

}  // namespace qro_write_ctrl
