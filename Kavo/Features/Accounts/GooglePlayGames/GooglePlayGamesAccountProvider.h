#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

// The platform outlives the app's turns, so its adapter stands in the root scope.
class IGooglePlayGamesAdapter {
public:
    virtual ~IGooglePlayGamesAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    // Without asking the player. False if nobody is signed in.
    virtual Task<bool> AuthenticateAsync(CancellationToken token) = 0;
    // A new code for the server, which works once. It may be empty.
    virtual Task<std::string> RequestServerSideAccessAsync(CancellationToken token) = 0;
};

// Whoever the device plays as.
class GooglePlayGamesAccountProvider final : public AccountProvider {
public:
    explicit GooglePlayGamesAccountProvider(Ref<IGooglePlayGamesAdapter> adapter) : _adapter(std::move(adapter)) {}

    std::string CredentialType() const override { return "googlePlayGamesId"; }
    bool IsSupported() const override { return _adapter->IsPlatformSupported(); }
    bool IsAutomatic() const override { return true; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<IGooglePlayGamesAdapter> _adapter;
};

// This machine has no Play Games: whoever the command line names is signed in, with a name for a code. Without a name
// the platform is missing.
class NamedPlayGamesPlayer final : public Object, public IGooglePlayGamesAdapter {
public:
    explicit NamedPlayGamesPlayer(std::string name) : _name(std::move(name)) {}

    bool IsPlatformSupported() const override { return !_name.empty(); }
    Task<bool> AuthenticateAsync(CancellationToken) override { return ReadyTask(IsPlatformSupported()); }
    Task<std::string> RequestServerSideAccessAsync(CancellationToken) override { return ReadyTask(_name); }

private:
    const std::string _name;
};

}  // namespace Kavo::Features::Accounts
