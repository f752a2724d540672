#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

namespace Kavo::Features::Dev {

// The JSON files that the game keeps on the device. A tap on a content copies it.
class JsonsCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    using BaseCheatsTabHandler::BaseCheatsTabHandler;

private:
    std::string TabId() const override { return "Jsons"; }
    bool UseTabScrollView() const override { return false; }
    void BuildContent() override;
    void ShowContent(const std::string& relativePath);

    Handle<SceneObject> _content;
};

}  // namespace Kavo::Features::Dev
