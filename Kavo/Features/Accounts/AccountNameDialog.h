#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/TextInput.h"

#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/Accounts/GoogleSignIn/GoogleSignInAccountProvider.h"

namespace Kavo::Features::Accounts {

class AccountNameDialogView : public Component {
public:
    void SetCompany(const std::string& name) { _title->Bind("Settings", "settings.sign-in-with", name); }
    // Gives the account's name that the player types. Ends as cancelled when he backs out.
    Task<std::string> AskAsync(CancellationToken token);

private:
    Handle<LocalizedLabel> _title;
    Handle<TextInput> _name;
    Handle<Button> _signInButton;
    Handle<Button> _closeButton;

    BOOST_DESCRIBE_CLASS(AccountNameDialogView, (Component), (), (), (_title, _name, _signInButton, _closeButton))
};

// Stands in for the sign-in pages of Google and Facebook, which this machine doesn't have: the player types an
// account's name and counts as its owner. Like those pages, the dialog lies over everything, because restoring an
// account may need it before the game can show popups.
class AccountNameDialog final : public Object, public IGoogleSignInAdapter, public IFacebookSdkGateway {
public:
    bool IsPlatformSupported() const override { return true; }
    Task<std::string> SignInAsync(CancellationToken token) override { return AskAsync("Google", std::move(token)); }

    bool IsInitialized() const override { return true; }
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    std::optional<FacebookSdkToken> SilentToken() const override { return std::nullopt; }
    Task<std::string> GetProfileNameAsync(CancellationToken) override { return ReadyTask(std::string()); }
    Task<FacebookSdkToken> LoginAsync(CancellationToken token) override;
    std::string AccessToken() const override { return _facebookToken; }
    std::optional<FacebookSdkProfile> LimitedProfile() const override { return std::nullopt; }

private:
    static Task<std::string> AskAsync(std::string company, CancellationToken token);

    std::string _facebookToken;
};

}  // namespace Kavo::Features::Accounts
