/*
 * Plays one kind of flight for each button of the page, from the chest to the balance or along a
 * rail. AnswerAsync picks the flight by the button's name and waits for it with the page's token,
 * so leaving the page cancels the wait. Flights made by the factory share their set-up in Prepare;
 * the others are set up in their own branches.
 */
#include "App/Styles/PageController.h"
#include "App/Styles/ScreenPages.h"
#include "Engine/Scene/Layers.h"

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/A2BAnimation/A2bAlongPathTweener.h"
#include "Kavo/Core/A2BAnimation/CoinsExplosionAnimationView.h"
#include "Kavo/Core/A2BAnimation/Flying3DObjectFollowingPath.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"
#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

namespace App {

// Lets things fly from the chest to the balance, in every way that there is. Each further tap hurries the coins, stars
// and pictures that are on their way.
class FlightPage : public ScreenPage {
public:
    Handle<CoinsExplosionAnimationView> _explosion;
    Handle<MultiPointsPathTweener> _rail;
    Handle<RectTransform> _chest;
    Handle<RectTransform> _balance;

private:
    BOOST_DESCRIBE_CLASS(FlightPage, (ScreenPage), (_explosion, _rail, _chest, _balance), (), ())
};
COMPONENT(FlightPage);

namespace {

class FlightPageController final : public PageController<FlightPage> {
public:
    FlightPageController(Ref<IA2BAnimationFactory> flights, Ref<IA2BPresetProvider> presets,
                         Ref<IA2BFlyingPrefabProvider> prefabs, Ref<ICameraProvider> cameras)
        : _flights(std::move(flights)),
          _presets(std::move(presets)),
          _prefabs(std::move(prefabs)),
          _cameras(std::move(cameras)) {}

private:
    Task<> AnswerAsync(std::string name, CancellationToken token) override {
        // Used by the pictures and by the last branch; the gifts fetch a preset of their own.
        auto preset = _presets->GetPresetById(PresetIds::QuestReward3D);
        if (name == "Pictures") {
            auto flight = _flights->Create2D(_prefabs->GetFlying2DPrefab("Coins"));
            Prepare(*flight, preset);
            co_await flight->PlayAsync(token);
        } else if (name == "Burst") {
            // The target is set before the view is initialized, and both come before the effect is
            // played.
            View()->_explosion->SetTarget(View()->_balance);
            View()->_explosion->Initialize();
            co_await View()->_explosion->PlayFxAsync(token);
        } else if (name == "Gifts") {
            auto tweener = Make<A2bAlongPathTweener>();
            tweener->Layer = Layers::Index("UIShadows");
            // Sends three gifts. The positions are copied at the tap, so the path doesn't depend
            // on the view afterwards.
            co_await tweener->PlayAsync(
                _prefabs->GetFlying3DPrefab("QuestReward3D"), 3,
                [start = View()->_chest->Position(), end = View()->_balance->Position()] {
                    // The middle point lies below or above the end at the height of the start, and
                    // 3 nearer in Z. From (0, 0, 0) to (4, 6, 0) it is (4, 0, -3), so the path
                    // sets out sideways and turns upwards towards its end.
                    return std::make_shared<BezierThreePoints>(start, Vector3(end.X, start.Y, start.Z - 3), end);
                },
                _presets->GetPresetById(PresetIds::InRoundChestReward3D), token);
        } else if (name == "Ribbon") {
            // Made without a parent, so it would not go away with the page; this branch has to
            // destroy it after the flight.
            auto ribbon = Instantiate(Assets::Load<Template<Flying3DObjectFollowingPath>>("Flying/Ribbon"), nullptr);
            ribbon->Init(View()->_chest, View()->_balance, *_cameras);
            co_await Settled(ribbon->PlayAsync(token));
            Destroy(&ribbon->Owner());
        } else if (name == "Parrot") {
            View()->_rail->Initialize();
            // The tween is given only its goal, a Progress of 1 after 1.5 s. Where it begins is
            // what Initialize has left there.
            co_await Tween::Member(View()->_rail, &MultiPointsPathTweener::Progress, 1, 1.5).Done(token);
        } else {
            // Every name without a branch above is taken as the name of a 3D prefab, so a new
            // button for such a flight needs a prefab but no code.
            auto flight = _flights->Create3D(_prefabs->GetFlying3DPrefab(name));
            Prepare(*flight, preset);
            co_await flight->PlayAsync(token);
        }
    }

    // A template because the 2D and the 3D flights have different types. Only flights that pass
    // through here can be hurried, and they must do so before they are played.
    template <class TAnimation>
    void Prepare(TAnimation& flight, const Ref<const A2BPreset>& preset) {
        flight.WithPreset(preset).WithStartRectTransform(View()->_chest).WithEndRectTransform(View()->_balance, true);
        MakeSkippable(flight, {.SkipType = AnimationSkipType::SpeedUp});
    }

    Ref<IA2BAnimationFactory> _flights;
    Ref<IA2BPresetProvider> _presets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<ICameraProvider> _cameras;
};

}  // namespace

void FlightPageInstaller::Install(ContainerBuilder& builder) {
    RegisterViewController<FlightPageController, FlightPage>(builder);
}

}  // namespace App
