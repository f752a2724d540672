#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

// The platform outlives restarts of the app, so its adapter lives in the root scope.
class IGooglePlayGamesAdapter {
public:
    virtual ~IGooglePlayGamesAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    // Returns whether a player is signed in with Play Games. Never asks him to.
    virtual Task<bool> AuthenticateAsync(CancellationToken token) = 0;
    // Returns a new code with which the server can sign in once. It may be empty.
    virtual Task<std::string> RequestServerSideAccessAsync(CancellationToken token) = 0;
};

// Signs in as the player whom Play Games knows on this device.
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

// Stands in for Play Games, which this machine doesn't have: the player named on the command line is signed in, and his
// name serves as the server's code. Without a name, the platform isn't supported.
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
