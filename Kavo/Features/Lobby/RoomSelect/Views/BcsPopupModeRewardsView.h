#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupSkuView.h"
#include "Kavo/Features/Quest/IQuestModel.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"

namespace Kavo::Features::Lobby {

// A row of rewards. With a filter it shows only the SKUs listed there, in that order.
class BcsRewardSlot : public Component {
public:
    std::vector<SkuId> Filter;

private:
    BOOST_DESCRIBE_CLASS(BcsRewardSlot, (Component), (Filter), (), ())
};

// What a round in the selected mode pays. Coins have a place of their own, all else comes to the slots below.
class BcsPopupModeRewardsView : public Component {
public:
    float ScaleDuration = 0.15f;

    void ApplyRewards(OrderedMap<SkuId, int> rewards, int modeIndex, Quest::QuestObjectiveType questObjective,
                      bool animate);
    // Sets the icon of the room's target. Without it, the rewards show the usual icon.
    void SetRoomTargetSprite(Ref<const Picture> sprite) { _roomTargetSprite = std::move(sprite); }

private:
    void Rebuild();
    void Add(const BcsRewardSlot& slot, SkuId skuId, int amount);
    void ScaleCells(float from, float to, Ease ease);

    Handle<SceneObject> _coinsReward;
    Handle<Label> _coinsRewardText;
    Template<BcsPopupSkuView> _skuContainerPrefab;
    Template<SkuSystem::SkuView> _skuViewPrefab;
    std::vector<Handle<BcsPopupSkuView>> _cells;
    Sequence _change;
    Ref<const Picture> _roomTargetSprite;
    OrderedMap<SkuId, int> _rewards;
    int _modeIndex = 0;
    Quest::QuestObjectiveType _questObjective = Quest::QuestObjectiveType::None;

    BOOST_DESCRIBE_CLASS(BcsPopupModeRewardsView, (Component), (ScaleDuration), (),
                         (_coinsReward, _coinsRewardText, _skuContainerPrefab, _skuViewPrefab))
};

}  // namespace Kavo::Features::Lobby
