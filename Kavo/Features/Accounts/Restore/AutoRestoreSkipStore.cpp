/*
 * Keeps a set of credential types as one text in the preferences.
 */
#include "Kavo/Features/Accounts/Restore/AutoRestoreSkipStore.h"

#include "Engine/Preferences.h"

namespace Kavo::Features::Accounts {

// The credential types are joined by commas.
static constexpr auto key = "AutoRestoreSkipCredentialTypes";

// An empty or already stored type changes nothing, so the list gets no duplicates.
void AutoRestoreSkipStore::Skip(const std::string& credentialType) {
    if (credentialType.empty() || IsSkipped(credentialType)) {
        return;
    }
    auto& preferences = Preferences::Current();
    const auto stored = preferences.Text(key);
    preferences.Set(key, stored.empty() ? credentialType : stored + "," + credentialType);
    preferences.Save();
}

bool AutoRestoreSkipStore::IsSkipped(std::string_view credentialType) const {
    // The outer commas make only whole entries match: if "googleId" is stored, ",googleId," is
    // found, but ",google," is not.
    const auto all = "," + Preferences::Current().Text(key) + ",";
    return !credentialType.empty() && all.find("," + std::string(credentialType) + ",") != std::string::npos;
}

}  // namespace Kavo::Features::Accounts
