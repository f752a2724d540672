/*
 * Collects console lines, shows those that pass the filters, and sends support cards. OnWritten()
 * only stores the entry and raises _hasChanged, as do the filters, the search and the Clear
 * button. While the list is seen, a callback in each frame takes the flag down and lets
 * ShowLines() build the list anew. Many lines within one frame therefore cost only one rebuild.
 */
#include "Kavo/Features/Dev/Cheats/ConsoleCheatsTabHandler.h"

#include <ctime>

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Features::Dev {

static const ClassLogger Log("ConsoleCheatsTabHandler");

using Level = Console::Level;

static std::string LocalTimeOfDay(UtcTime time) {
    const auto seconds =
        static_cast<std::time_t>(std::chrono::floor<std::chrono::seconds>(time.time_since_epoch()).count());
    std::tm local{};
    localtime_r(&seconds, &local);
    std::array<char, 16> text{};
    // The result has eight characters, which fit into the array with their terminator. strftime
    // returns their number, which becomes the string's length.
    return {text.data(), std::strftime(text.data(), text.size(), "%H:%M:%S", &local)};
}

static Colour ColourOf(Level level) {
    switch (level) {
        case Level::Error:
            return {0.96f, 0.26f, 0.21f};
        case Level::Warning:
            return {1, 0.76f, 0.03f};
        default:
            return {1, 1, 1};
    }
}

void ConsoleCheatsTabHandler::Initialize() {
    BaseCheatsTabHandler::Initialize();
    _written = Console::Written().Subscribe(this, &ConsoleCheatsTabHandler::OnWritten);
}

void ConsoleCheatsTabHandler::Dispose() {
    _written.Reset();
    // Ends a card that is still being sent, which would otherwise go on using this object.
    _end.Cancel();
    BaseCheatsTabHandler::Dispose();
}

void ConsoleCheatsTabHandler::OnWritten(const std::string& text, const std::string&, Level level) {
    _entries.push_back({text, level, FrameLoop::Current().Clock()->UtcNow()});
    // The 201st entry pushes out the oldest one.
    if (_entries.size() > MaxEntries) {
        _entries.pop_front();
    }
    _hasChanged = true;
}

void ConsoleCheatsTabHandler::BuildContent() {
    // The row is created once, with the lambda, so all three toggles share it. `shows` refers to a
    // field of this object, so the callback may go on using it after addFilter has returned.
    const auto addFilter = [this, row = AddRow()](const char* name, bool& shows) {
        CheatElements::AddToggle(*row, name, shows, [this, &shows](bool isOn) {
            shows = isOn;
            _hasChanged = true;
        });
    };
    addFilter("Log", _showsLog);
    addFilter("Warning", _showsWarnings);
    addFilter("Error", _showsErrors);
    const auto actions = AddRow();
    CheatElements::AddButton(*actions, "Clear", [this] {
        _entries.clear();
        _hasChanged = true;
    });
    for (const bool includeFeatureData : {false, true}) {
        CheatElements::AddButton(*actions, includeFeatureData ? "Send Dump" : "Send Card", [this, includeFeatureData] {
            Forget(SendCardAsync(includeFeatureData, _end.Token()), Log, _end.Token());
        });
    }
    CheatElements::AddTextField(*Root(), "Search…", _searchText, [this](const std::string& text) {
        _searchText = text;
        _hasChanged = true;
    });
    _lines = CheatElements::AddScrollView(*Root());
    // The flag is taken down before the rebuild, so a change raised during the rebuild isn't lost
    // but leads to another one.
    _seen = _lines->Add<WhileSeen>()->Frame.Subscribe(this, [](ConsoleCheatsTabHandler* self) {
        if (std::exchange(self->_hasChanged, false)) {
            self->ShowLines();
        }
    });
    // The new list is still empty, and the lines collected before it existed have to appear even
    // if nothing more is written.
    _hasChanged = true;
}

// Every level other than Error and Warning falls under the "Log" filter.
bool ConsoleCheatsTabHandler::IsWanted(const LogEntry& entry) const {
    const bool isShown = entry.Level == Level::Error     ? _showsErrors
                         : entry.Level == Level::Warning ? _showsWarnings
                                                         : _showsLog;
    // Both sides are lowered, so case doesn't matter. An empty search text is found in every
    // message.
    return isShown && Text::Lower(entry.Message).find(Text::Lower(_searchText)) != std::string::npos;
}

void ConsoleCheatsTabHandler::ShowLines() {
    // Walks over a copy, because destroying a line may change the list of children.
    for (const auto& line : std::vector(_lines->Children())) {
        Destroy(line.get());
    }
    for (const auto& entry : _entries) {
        if (!IsWanted(entry)) {
            continue;
        }
        // One entry may become several labels, so all the children added since this count get its
        // size and colour.
        const auto before = _lines->Children().size();
        CheatElements::AddLongText(*_lines, Text::Format("[{0}] {1}", LocalTimeOfDay(entry.Time), entry.Message));
        for (auto i = before; i < _lines->Children().size(); i++) {
            const auto label = _lines->Children()[i]->Get<Label>();
            label->Size = 16;
            label->Colour = ColourOf(entry.Level);
        }
    }
}

Task<> ConsoleCheatsTabHandler::SendCardAsync(bool includeFeatureData, CancellationToken token) {
    // The card's picture has to show the game, not the panel.
    _panel->SetVisible(false);
    // The panel is gone from the picture only once another frame has been drawn.
    co_await NextFrame(token);
    // Settled turns a failure into a value instead of an exception, so the panel comes back after
    // a failed card too.
    auto number = co_await Settled(_cards->SendCardAsync("cheat", includeFeatureData, token));
    // After a cancellation there is no panel to show again.
    token.ThrowIfCancelled();
    if (number.IsCompleted()) {
        Log->InfoFormat("Card sent: #{0}", number.Value());
    } else if (number.IsFailed()) {
        Log->Error("Failed to send card", number.Error());
    }
    _panel->SetVisible(true);
}

}  // namespace Kavo::Features::Dev
