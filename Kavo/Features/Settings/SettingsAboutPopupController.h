#pragma once

#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Network/WebPages.h"
#include "Kavo/Features/Settings/IDeleteAccountService.h"
#include "Kavo/Features/Settings/SettingsPopupBase.h"

namespace Kavo::Features::Settings {

// Shows what the law wants players to find: the terms, the privacy notice, help against playing too much, and the way
// to delete the account.
class SettingsAboutPopupController final : public SettingsPopupBase {
public:
    SettingsAboutPopupController(Ref<UIPlaceholder> placeholder, Ref<IUiAnalyticsTracker> analytics,
                                 Ref<WebPages> pages, Ref<IUserDataProvider> user,
                                 Ref<IDeleteAccountService> deleteAccount);

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnButtonAsync(std::string button, CancellationToken token) override;

    const Ref<WebPages> _pages;
    const Ref<IUserDataProvider> _user;
    const Ref<IDeleteAccountService> _deleteAccount;
};

}  // namespace Kavo::Features::Settings
