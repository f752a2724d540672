/*
 * Hands the invitation link of the active entry to the device's sharing and shows a short message
 * that depends on whether there is an entry.
 */
#pragma once

#include "Engine/Host/Device.h"
#include "Kavo/Core/UI/ShortMessage.h"
#include "Kavo/Features/InviteFriends/IInviteShareService.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeature.h"

namespace Kavo::Features::InviteFriends {

class InviteShareService final : public Object, public IInviteShareService {
public:
    explicit InviteShareService(Ref<InviteLinkFeatureConfiguration> configuration)
        : _configuration(std::move(configuration)) {}

    void Share() override {
        // The entry is read at each call, so a link that arrives later is found. One lookup
        // decides both the text and the message.
        const auto entry = _configuration->GetActiveEntry();
        Device().Share(entry ? entry->Data->Link : "");
        // Before the server has sent the link, nothing is copied.
        ShortMessage::Show(entry ? "common.invitation-copied" : "common.disconnected.title");
    }

private:
    const Ref<InviteLinkFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::InviteFriends
