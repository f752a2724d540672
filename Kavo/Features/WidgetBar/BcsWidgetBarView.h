#pragma once

#include "Base/Collections.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Mask.h"
#include "Kavo/Core/UI/IView.h"

namespace Kavo::Features::WidgetBar {

// A strip that tells what comes next: a feature behind a lock, which may open before the player's eyes, or a tip. It is
// hidden until it has something to say.
class BcsWidgetBarView : public Component, public virtual IView {
public:
    // The keys of the features' pictures, of which only one is ever loaded at a time.
    OrderedMap<std::string, std::string> Icons;
    float WipeStripeWidth = 24;
    double WipeSeconds = 0.9;

    void SetTip(std::string tip);
    // Shows the feature in grey, behind a lock. `icon` may be null.
    void SetLocked(Ref<const Picture> icon, std::string featureName, int level);
    // Replaces the picture by that of another feature, in grey.
    void PlayIconIdleAnimation(const std::string& featureId);
    // The lock breaks, and a wiper puts the feature's name in the place of the level.
    Task<> PlayUnlockAnimationAsync(CancellationToken token);

private:
    void Show(const Component& bar);
    // `progress` goes from 0 to 1, and the wiper from the right to the left.
    void ShowWipe(float progress);

    Handle<SceneObject> _content;
    Handle<Mask> _lockedBar;
    Handle<Mask> _unlockedBar;
    Handle<RectTransform> _tipBar;
    Handle<Label> _tipText;
    Handle<LocalizedLabel> _levelText;
    Handle<Label> _featureText;
    Handle<Image> _icon;
    Handle<ClipPlayer> _lock;
    Handle<RectTransform> _wiper;

    BOOST_DESCRIBE_CLASS(BcsWidgetBarView, (Component), (Icons, WipeStripeWidth, WipeSeconds), (),
                         (_content, _lockedBar, _unlockedBar, _tipBar, _tipText, _levelText, _featureText, _icon, _lock,
                          _wiper))
};

}  // namespace Kavo::Features::WidgetBar
