/*
 * Keeps the registered handlers and calls them at each trigger and in each update. A handler
 * leaves when its subscription ends. With auto skip on, a trigger also applies to those that
 * register later.
 */
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"

#include "Engine/Scene/Scene.h"

namespace Kavo::Core {

float AnimationSkipConfig::NextSpeed(int& level) const {
    if (SkipType == AnimationSkipType::Skip) {
        return SkipSpeed;
    }
    // Raises the caller's level first: with a maximum of 5, the first call reads the curve at 0.2
    // and the second at 0.4.
    return SpeedUpCurve.At(static_cast<float>(++level) / static_cast<float>(SpeedUpMaxLevel));
}

AnimationSkipService& AnimationSkipService::Current() {
    return Scene::Current().Part<AnimationSkipService>();
}

void AnimationSkipService::Created() {
    Object::Created();
    _update = FrameLoop::Current().Add(Stage::Update, this, &AnimationSkipService::Update);
}

Subscription AnimationSkipService::RegisterHandler(Ref<IAnimationSkipHandler> handler, AnimationSkipConfig config) {
    auto entry = std::make_shared<Entry>(std::move(handler), std::move(config));
    _entries.push_back(entry);
    // Held weakly, so a registration may outlive the service.
    Subscription registration([service = Weak<AnimationSkipService>(Self(this)), entry] {
        if (auto held = service.lock()) {
            held->Remove(entry);
        }
    });
    if (_isAutoSkipTriggered) {
        entry->Handler->SkipAnimation(entry->Config);
    }
    return registration;
}

void AnimationSkipService::TriggerSkipAnimations(const std::string& triggerSource) {
    // Set before anything is called, so that what a handler registers meanwhile is hurried too.
    _isAutoSkipTriggered = _isAutoSkipEnabled;
    _skipTriggered.Raise(triggerSource);
    // Copied, because a handler may register or remove entries. One removed meanwhile is still
    // called in this round.
    for (const auto& entry : std::vector(_entries)) {
        entry->Handler->SkipAnimation(entry->Config);
    }
}

void AnimationSkipService::Update() {
    for (const auto& entry : std::vector(_entries)) {
        entry->Handler->UpdateAnimation();
    }
}

void AnimationSkipInstaller::Install(ContainerBuilder& builder) {
    builder.RegisterInstance(Self(&AnimationSkipService::Current())).As<IAnimationSkipService>();
}

}  // namespace Kavo::Core
