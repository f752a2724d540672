/*
 * Declares the service between those who trigger a skip and the handlers that carry it out. The
 * list and each subscription share an entry, and two flags separate auto skip being on from its
 * having been triggered.
 */
#pragma once

#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"

namespace Kavo::Core {

// The scene has one of these, for components and functions that no scope makes.
class AnimationSkipService final : public Object, public IAnimationSkipService {
public:
    static AnimationSkipService& Current();

    [[nodiscard]] Subscription RegisterHandler(Ref<IAnimationSkipHandler> handler,
                                               AnimationSkipConfig config = {}) override;
    void TriggerSkipAnimations(const std::string& triggerSource) override;
    // Hurries nothing yet; the next trigger does, and from then on new handlers are too.
    void StartAutoSkip() override { _isAutoSkipEnabled = true; }
    // What is already hurried keeps its speed.
    void StopAutoSkip() override { _isAutoSkipEnabled = _isAutoSkipTriggered = false; }
    Event<std::string>& SkipTriggered() override { return _skipTriggered; }

    void Created() override;

private:
    struct Entry {
        Ref<IAnimationSkipHandler> Handler;
        AnimationSkipConfig Config;
    };

    void Update();
    // Goes by the entry, not the handler, so one registered twice loses just one.
    void Remove(const Ref<Entry>& entry) { std::erase(_entries, entry); }

    std::vector<Ref<Entry>> _entries;
    bool _isAutoSkipEnabled = false;
    bool _isAutoSkipTriggered = false;
    Event<std::string> _skipTriggered;
    Subscription _update;
};

struct AnimationSkipInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
