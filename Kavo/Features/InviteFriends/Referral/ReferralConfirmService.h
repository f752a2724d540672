#pragma once

#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"
#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Features/InviteFriends/Referral/ReferralLinkClient.h"

namespace Kavo::Features::InviteFriends {

// Handles the links in friends' invitations.
class ReferralDeepLinkHandler final : public DeepLinkHandler<std::string> {
public:
    explicit ReferralDeepLinkHandler(std::function<void(std::string reference)> referenceReceived)
        : _referenceReceived(std::move(referenceReceived)) {}

    std::string Value() const override { return "referral"; }

private:
    std::optional<std::string> Parse(const std::array<std::string, 10>& subValues) const override {
        return subValues[0].empty() ? std::nullopt : std::optional(subValues[0]);
    }
    void HandlePayload(std::string reference, bool) override { _referenceReceived(std::move(reference)); }

    const std::function<void(std::string reference)> _referenceReceived;
};

// Tells the server once by whose link the player came. It stores the link's reference until the server has answered,
// and tries again at each start of the app, after each login, or with the next link.
class ReferralConfirmService final : public Object, public IInitializable {
public:
    // The client is only created when it is first needed.
    ReferralConfirmService(Ref<IDeepLinkService> deepLinks, Ref<ILoginStateProvider> login,
                           Lazy<IReferralLinkClient> client, const Ref<IDataProviderFactory>& data)
        : _deepLinks(std::move(deepLinks)),
          _login(std::move(login)),
          _client(std::move(client)),
          _pendingReference(data->GetDataProvider("local/Referral"), "pendingReference") {}

    void Initialize() override;
    void Dispose() override;

private:
    void SavePendingReference(std::string reference);
    void ConfirmPendingReference();
    Task<> ConfirmPendingReferenceAsync(CancellationToken token);
    Task<> ConfirmAsync(std::string reference, CancellationToken token);
    // Clears the stored reference, unless a newer one has taken its place.
    void ClearPendingReference(const std::string& reference);

    const Ref<IDeepLinkService> _deepLinks;
    const Ref<ILoginStateProvider> _login;
    const Lazy<IReferralLinkClient> _client;
    StoredValue<std::string> _pendingReference;
    CancellationSource _lifetime;
    Subscription _handler;
    Subscription _loggedIn;
    bool _isConfirming = false;
};

}  // namespace Kavo::Features::InviteFriends
