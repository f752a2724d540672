#pragma once

#include "Engine/Assets/Assets.h"

// Where the assets of the saga's views and of the islands lie.
namespace Kavo::Features::Saga::SagaAssets {

inline constexpr auto BuyItemsPopup = "Kavo/Features/Saga/BuySceneItemPopup/kavo-ui-popup-saga-buy-items Variant";
inline constexpr auto ScenesMapPopup = "Kavo/Features/Saga/ScenesMapPopup/SagaScenesMapPopup";
inline constexpr auto SceneCompletedPopup = "Kavo/Features/Saga/SceneCompletedPopup/SagaSceneCompletedPopup";
inline constexpr auto CompletedScenePopup = "Kavo/Features/Saga/CompletedScenePopup/ShowCompletedScenePopup";

// An asset from the island's own folder. The server may name an island that is newer than the game; that one gets a
// bare picture for all unknown islands.
inline std::string OfScene(const std::string& assetId, const std::string& kind) {
    auto key = "Art/SagaScenes/" + assetId + "/" + assetId + kind;
    return Assets::Contains(key) ? key : "Art/SagaScenes/Common/UnknownScene" + kind;
}
inline std::string Scene(const std::string& assetId) {
    return OfScene(assetId, "");
}
inline std::string Icons(const std::string& assetId) {
    return OfScene(assetId, "_icons");
}
inline std::string Previews(const std::string& assetId) {
    return OfScene(assetId, "_previews");
}

}  // namespace Kavo::Features::Saga::SagaAssets
