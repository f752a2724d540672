/*
 * Declares the lobby's saga button and the interface through which it is driven. The caller picks
 * one of two states, progress or coming soon, and sets the alert separately. The tutorial reads
 * the button's place, pointer and click through IFtueButtonView.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
#include "Kavo/Features/Lobby/Ftue/IFtueButtonView.h"

namespace Kavo::Features::Saga {

// IView is a virtual base, so a class that inherits it virtually along several paths still has a
// single one.
class ISagaButtonView : public virtual IView, public Lobby::IFtueButtonView {
public:
    virtual void UpdateSceneData(int sceneNumber, int currentProgress, int totalProgress) = 0;
    // How many things the player could build right now.
    virtual void UpdateAlert(int alertAmount) = 0;
    // There is nothing to build for now.
    virtual void ShowComingSoonState(int nextSceneNumber) = 0;
};

// The lobby's button that leads to the island where the player builds.
class SagaButtonView : public Component, public ISagaButtonView {
public:
    void UpdateSceneData(int sceneNumber, int currentProgress, int totalProgress) override;
    void UpdateAlert(int alertAmount) override;
    void ShowComingSoonState(int nextSceneNumber) override;

    Handle<RectTransform> ButtonTransform() const override { return &_button->OwnTransform(); }
    // A separate anchor, so the pointer's place can differ from the button's own.
    Handle<RectTransform> PointerTransform() const override { return _pointerAnchor; }
    Event<>& ClickedEvent() override { return _button->Clicked; }
    Handle<ITooltipView> Tooltip() const override { return _tooltipView; }

private:
    // Shared by both states, so the island's number is written the same way in each.
    void ShowNumber(int sceneNumber);

    Handle<Button> _button;
    Handle<RectTransform> _pointerAnchor;
    Handle<TooltipView> _tooltipView;
    Handle<LocalizedLabel> _tooltipText;
    Handle<LocalizedLabel> _sceneNameLocalize;
    Handle<ProgressView> _sceneProgress;
    // Shown exactly when `_sceneProgress` is hidden, and the other way round, once a state is set.
    Handle<SceneObject> _comingSoonSubtitle;
    Handle<SceneObject> _alert;
    Handle<Label> _alertText;

    BOOST_DESCRIBE_CLASS(SagaButtonView, (Component), (), (),
                         (_button, _pointerAnchor, _tooltipView, _tooltipText, _sceneNameLocalize, _sceneProgress,
                          _comingSoonSubtitle, _alert, _alertText))
};

}  // namespace Kavo::Features::Saga
