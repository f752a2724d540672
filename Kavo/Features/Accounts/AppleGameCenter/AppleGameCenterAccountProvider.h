#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

class IGameCenterAdapter {
public:
    virtual ~IGameCenterAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    virtual bool IsAuthenticated() const = 0;
    // The player's id, which is the same in all games of one company.
    virtual std::string TeamPlayerId() const = 0;
    // The system may ask the player to sign in, so this can take long.
    virtual Task<> AuthenticateAsync() = 0;
    // Proves to the server who the player is. The caller fills in the TeamPlayerId.
    virtual Task<UserService::GameCenterSignature> FetchIdentityAsync(CancellationToken token) = 0;
};

// For devices without Game Center.
class GameCenterAdapterStub final : public Object, public IGameCenterAdapter {
public:
    bool IsPlatformSupported() const override { return false; }
    bool IsAuthenticated() const override { return false; }
    std::string TeamPlayerId() const override { return ""; }
    Task<> AuthenticateAsync() override { return ReadyTask(); }
    Task<UserService::GameCenterSignature> FetchIdentityAsync(CancellationToken) override {
        return FailedTask<UserService::GameCenterSignature>(
            std::make_exception_ptr(NotSupportedError("Game Center is not supported on this platform")));
    }
};

// The system asks the player to sign in only once in a process, so this lives in the root scope.
class GameCenterAuthentication final : public Object {
public:
    explicit GameCenterAuthentication(Ref<IGameCenterAdapter> adapter) : _adapter(std::move(adapter)) {}

    const Ref<IGameCenterAdapter>& Adapter() const { return _adapter; }
    // Whether the player is signed in. Waits 30 seconds at most; the authentication itself goes on afterwards.
    Task<bool> TryAuthenticateAsync(CancellationToken token);

private:
    const Ref<IGameCenterAdapter> _adapter;
    std::optional<Task<>> _authentication;
};

class AppleGameCenterAccountProvider final : public AccountProvider {
public:
    explicit AppleGameCenterAccountProvider(Ref<GameCenterAuthentication> authentication)
        : _authentication(std::move(authentication)) {}

    std::string CredentialType() const override { return "appleGameCenterId"; }
    bool IsSupported() const override { return _authentication->Adapter()->IsPlatformSupported(); }
    bool IsAutomatic() const override { return true; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<GameCenterAuthentication> _authentication;
};

}  // namespace Kavo::Features::Accounts
