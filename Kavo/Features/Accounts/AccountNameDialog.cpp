#include "Kavo/Features/Accounts/AccountNameDialog.h"

#include "Base/Crypto.h"
#include "Engine/Assets/Template.h"

namespace Kavo::Features::Accounts {

COMPONENT(AccountNameDialogView);

Task<std::string> AccountNameDialogView::AskAsync(CancellationToken token) {
    _name->Focus();
    while (true) {
        CancellationSource rest(token);
        const auto isLeaving =
            co_await WhenAny(_signInButton->NextClick(rest.Token()), _closeButton->NextClick(rest.Token())) == 1;
        rest.Cancel();
        token.ThrowIfCancelled();
        if (isLeaving) {
            throw OperationCanceled();
        }
        if (auto name = Text::Trim(_name->Text()); !name.empty()) {
            co_return name;
        }
    }
}

Task<std::string> AccountNameDialog::AskAsync(std::string company, CancellationToken token) {
    const auto view = Instantiate(
        Assets::Load<Template<AccountNameDialogView>>("Kavo/Features/Accounts/Content/AccountNameDialog"), nullptr);
    const Subscription end([view] { Destroy(view ? Handle(&view->Owner()) : nullptr); });
    view->SetCompany(company);
    co_return co_await view->AskAsync(std::move(token));
}

// Makes up the player's id from the account's name: the same name always gives the same id.
static std::string UserIdOf(const std::string& name) {
    std::uint64_t number = 0;
    for (const char byte : Crypto::Sha1(name).substr(0, 6)) {
        number = number << 8 | static_cast<std::uint8_t>(byte);
    }
    return "1" + std::to_string(number);
}

Task<FacebookSdkToken> AccountNameDialog::LoginAsync(CancellationToken token) {
    const auto name = co_await AskAsync("Facebook", std::move(token));
    _facebookToken = name;
    co_return FacebookSdkToken{.Value = name, .UserId = UserIdOf(name), .Name = name};
}

}  // namespace Kavo::Features::Accounts
