/*
 * Declares the console tab, whose parts meet in a few shared fields. The entries, the three filter
 * flags and the search text decide what the list shows, and _hasChanged tells the frame callback
 * that one of them is different. Listening begins in Initialize(), but _lines is set only by
 * BuildContent(), so entries can pile up before there is a list.
 */
#pragma once

#include <deque>

#include "Engine/Console.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Features/Cards/ICardsSender.h"

namespace Kavo::Features::Dev {

// Shows the latest lines of the log, and sends support cards. It listens from the start of the app, and rebuilds its
// list only while somebody looks at it.
class ConsoleCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Limits the memory for entries as well as the work of a rebuild, which goes through all of
    // them.
    static constexpr std::size_t MaxEntries = 200;

    ConsoleCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<Cards::ICardsSender> cards,
                            Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)), _cards(std::move(cards)), _panel(std::move(panel)) {}

    void Initialize() override;
    void Dispose() override;

private:
    struct LogEntry {
        std::string Message;
        Console::Level Level;
        UtcTime Time;
    };

    std::string TabId() const override { return "Console"; }
    int TabPriority() const override { return 50; }
    // BuildContent() adds a scroll view for the lines alone, so the filters, buttons and search
    // field don't scroll away with them.
    bool UseTabScrollView() const override { return false; }
    void BuildContent() override;

    void OnWritten(const std::string& text, const std::string& stack, Console::Level level);
    bool IsWanted(const LogEntry& entry) const;
    void ShowLines();
    Task<> SendCardAsync(bool includeFeatureData, CancellationToken token);

    // The sender and the panel are used only when a card is sent.
    Lazy<Cards::ICardsSender> _cards;
    Lazy<ICheatsVisibilityToggle> _panel;
    std::deque<LogEntry> _entries;
    bool _showsLog = true;
    bool _showsWarnings = true;
    bool _showsErrors = true;
    std::string _searchText;
    bool _hasChanged = false;
    Handle<SceneObject> _lines;
    // Cancelled in Dispose(); its token goes to each card being sent.
    CancellationSource _end;
    Subscription _written;
    Subscription _seen;
};

}  // namespace Kavo::Features::Dev
