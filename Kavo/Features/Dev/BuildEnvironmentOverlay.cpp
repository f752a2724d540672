#include "Kavo/Features/Dev/BuildEnvironmentOverlay.h"

#include "Engine/Assets/Template.h"
#include "Kavo/Core/Network/ServerEnvironment.h"
#include "Kavo/Core/Utility/BuildInfo.h"

namespace Kavo::Features::Dev {

COMPONENT(BuildEnvironmentOverlay);

std::string BuildEnvironmentOverlay::FormatLabel(const std::string& fullVersion, bool isProduction,
                                                 const std::string& userId) {
    return fullVersion + (isProduction ? "+prod" : "+preprod") + (userId.empty() ? "" : "\n" + userId);
}

void BuildEnvironmentOverlay::Follow(Ref<IUserDataProvider> user) {
    _fullVersion = BuildInfo::FullVersion();
    _user = std::move(user);
    Update();
}

void BuildEnvironmentOverlay::Update() {
    if (!_user) {
        return;
    }
    if (auto userId = _user->UserId(); userId != _shownUserId) {
        _label->Text = FormatLabel(_fullVersion, ServerEnvironment::IsProduction, userId);
        _shownUserId = std::move(userId);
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
