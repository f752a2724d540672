#pragma once

#include "Engine/Assets/Assets.h"

// Where the saga's views and the islands' pictures lie.
namespace Kavo::Features::Saga::SagaAssets {

inline constexpr auto BuyItemsPopup = "Kavo/Features/Saga/BuySceneItemPopup/kavo-ui-popup-saga-buy-items Variant";
inline constexpr auto ScenesMapPopup = "Kavo/Features/Saga/ScenesMapPopup/SagaScenesMapPopup";
inline constexpr auto SceneCompletedPopup = "Kavo/Features/Saga/SceneCompletedPopup/SagaSceneCompletedPopup";
inline constexpr auto CompletedScenePopup = "Kavo/Features/Saga/CompletedScenePopup/ShowCompletedScenePopup";
// Of islands that are newer than the game.
inline constexpr auto UnknownScene = "Art/SagaScenes/Common/UnknownScene";

// An island's own folder. The server names it, so it may lead to none.
inline std::string KeyOf(const std::string& assetId, const char* kind) {
    return "Art/SagaScenes/" + assetId + "/" + assetId + kind;
}
inline std::string Scene(const std::string& assetId) {
    auto key = KeyOf(assetId, "");
    return Assets::Contains(key) ? key : UnknownScene;
}
inline std::string Icons(const std::string& assetId) {
    return KeyOf(assetId, "_icons");
}
inline std::string Previews(const std::string& assetId) {
    return KeyOf(assetId, "_previews");
}

}  // namespace Kavo::Features::Saga::SagaAssets
