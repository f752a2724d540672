/*
 * Fills a tab with two scroll views: the upper one has a button for each JSON file, the lower one
 * shows the file chosen last. The list is read while the tab is built, so Refresh rebuilds the tab
 * to find new files. A file's text is read at each tap, so it can be newer than the list.
 */
#include "Kavo/Features/Dev/Cheats/JsonsCheatsTabHandler.h"

#include "Engine/Host/Device.h"
#include "Kavo/Features/Dev/Cheats/JsonDataFiles.h"

namespace Kavo::Features::Dev {

void JsonsCheatsTabHandler::BuildContent() {
    AddSectionHeader("Json Files");
    AddButton("Refresh", [this] { Rebuild(); });
    const auto list = CheatElements::AddScrollView(*Root());
    const auto paths = JsonDataFiles::List();
    if (paths.empty()) {
        CheatElements::AddSectionHeader(*list, "No .json files found");
    }
    for (const auto& path : paths) {
        // The path is captured by value, because the list of paths is gone by the time the button
        // is tapped.
        CheatElements::AddButton(*list, path, [this, path] { ShowContent(path); });
    }
    AddSectionHeader("Content");
    _content = CheatElements::AddScrollView(*Root());
    CheatElements::AddNote(*_content, "Select a file to view its content.");
}

void JsonsCheatsTabHandler::ShowContent(const std::string& relativePath) {
    // Walks a copy of the child list, because destroying a child may change the list itself.
    for (const auto& child : std::vector(_content->Children())) {
        Destroy(child.get());
    }
    const auto text = JsonDataFiles::TryRead(relativePath);
    if (!text) {
        CheatElements::AddNote(*_content, "Failed to read " + relativePath);
        return;
    }
    // A tap on the text copies it: the labels catch the tap, and the column's button answers it.
    const auto column = CheatElements::AddColumn(*_content);
    CheatElements::AddLongText(*column, *text);
    for (const auto& label : column->AllInChildren<Label>()) {
        label->RaycastTarget = true;
    }
    // The button keeps its own copy of the text, since the one read here ends with this method.
    column->Add<CheatControl>()->Listen(column->Add<Button>()->Clicked, [text = *text] { Device().Copy(text); });
}

}  // namespace Kavo::Features::Dev
