#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

class IGameCenterAdapter {
public:
    virtual ~IGameCenterAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    virtual bool IsAuthenticated() const = 0;
    // The player's id among the games of one maker.
    virtual std::string TeamPlayerId() const = 0;
    // The system may ask the player, who takes his time.
    virtual Task<> AuthenticateAsync() = 0;
    // All but the player's id.
    virtual Task<UserService::GameCenterSignature> FetchIdentityAsync(CancellationToken token) = 0;
};

// Only Apple's devices have it.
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

// The system asks once in the life of a process, so this stands in the root scope.
class GameCenterAuthentication final : public Object {
public:
    explicit GameCenterAuthentication(Ref<IGameCenterAdapter> adapter) : _adapter(std::move(adapter)) {}

    const Ref<IGameCenterAdapter>& Adapter() const { return _adapter; }
    // Waits for it, but not for ever; it goes on meanwhile.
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
