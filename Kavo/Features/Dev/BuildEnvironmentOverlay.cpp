/*
 * Shows which build, environment and user are running. BuildEnvironmentLabel creates the overlay
 * from a template, hands it the user and destroys it in the end. The overlay then checks in each
 * Update() whether the environment or the user id has changed.
 */
#include "Kavo/Features/Dev/BuildEnvironmentOverlay.h"

#include "Engine/Assets/Template.h"
#include "Kavo/Core/Network/ServerEnvironment.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Features::Dev {

COMPONENT(BuildEnvironmentOverlay);

std::string BuildEnvironmentOverlay::FormatLabel(const std::string& fullVersion, bool isProduction,
                                                 const std::string& userId) {
    // Gives "1.2+preprod", for example, with the id on a second line. Without an id there is no
    // line break either.
    return fullVersion + (isProduction ? "+prod" : "+preprod") + (userId.empty() ? "" : "\n" + userId);
}

void BuildEnvironmentOverlay::Follow(Ref<IUserDataProvider> user) {
    _fullVersion = BuildInfo::FullVersion();
    _user = std::move(user);
    Update();
}

void BuildEnvironmentOverlay::Update() {
    // Until Follow() has been called there is no user to ask.
    if (!_user) {
        return;
    }
    // _shown is empty at first, so the first comparison differs and the text gets set. Later the
    // label is touched only when one of the two values changes.
    if (auto shown = std::pair(ServerEnvironment::IsProduction(), _user->UserId()); shown != _shown) {
        _label->Text = FormatLabel(_fullVersion, shown.first, shown.second);
        _shown = std::move(shown);
    }
}

void BuildEnvironmentLabel::Initialize() {
    _overlay =
        Instantiate(Assets::Load<Template<BuildEnvironmentOverlay>>("Kavo/Features/Dev/BuildEnvironment"), nullptr);
    _overlay->Follow(_user);
}

void BuildEnvironmentLabel::Dispose() {
    if (_overlay) {
        Destroy(&_overlay->Owner());
    }
}

}  // namespace Kavo::Features::Dev
