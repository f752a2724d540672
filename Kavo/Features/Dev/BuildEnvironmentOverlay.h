#pragma once

#include "Engine/UI/Label.h"
#include "Kavo/Core/Login/IUserDataProvider.h"

namespace Kavo::Features::Dev {

// Shows the version, the server's environment and the player's id at the lower edge of the screen, above everything.
class BuildEnvironmentOverlay : public Component {
public:
    static std::string FormatLabel(const std::string& fullVersion, bool isProduction, const std::string& userId);

    void Follow(Ref<IUserDataProvider> user);
    void Update() override;

private:
    Handle<Label> _label;
    std::string _fullVersion;
    Ref<IUserDataProvider> _user;
    std::optional<std::pair<bool, std::string>> _shown;  // whether it is production, and who plays

    BOOST_DESCRIBE_CLASS(BuildEnvironmentOverlay, (Component), (), (), (_label))
};

// Shows the overlay until the app restarts.
class BuildEnvironmentLabel final : public Object, public IInitializable {
public:
    explicit BuildEnvironmentLabel(Ref<IUserDataProvider> user) : _user(std::move(user)) {}
    void Initialize() override;
    void Dispose() override;

private:
    Ref<IUserDataProvider> _user;
    Handle<BuildEnvironmentOverlay> _overlay;
};

}  // namespace Kavo::Features::Dev
