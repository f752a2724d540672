/*
 * Builds a panel that prints the state of the leagues as text and offers buttons to change it.
 * Each change in the service runs RefreshInfo(), which rewrites all the labels, so BuildContent()
 * must have created them first. Some buttons act on the service, one publishes a simulated round,
 * and the rest work on the mock source, which exists only while a mock scenario is applied. Those
 * last ones leave a message in the status label when there is no such source.
 */
#include "Kavo/Features/Leagues/Cheats/LeaguesCheatsTabHandler.h"

#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Features::Leagues {

static const ClassLogger Log("LeaguesCheatsTabHandler");

// The subscription starts after the base class has activated the tab and ends before it
// deactivates it, so changes reach RefreshInfo() only in between.
void LeaguesCheatsTabHandler::Activate(SceneObject& content) {
    BaseCheatsTabHandler::Activate(content);
    _changed = _service->Changed().Subscribe(this, &LeaguesCheatsTabHandler::RefreshInfo);
}

void LeaguesCheatsTabHandler::Deactivate() {
    _changed.Reset();
    BaseCheatsTabHandler::Deactivate();
}

void LeaguesCheatsTabHandler::BuildContent() {
    AddSectionHeader("Snapshot");
    // These names are also the keys by which RefreshInfo() finds the labels, so a name changed
    // here has to change there too.
    for (const auto* name :
         {"State", "League", "Me", "Timers", "Pending rounds", "Pending result", "Config", "Local", "Leaderboard"}) {
        _infos[name] = CheatElements::AddValue(*Root(), name, "");
    }
    _infos["Leaderboard"]->Masked = true;  // names of other players stand there
    AddButton("Dump snapshot to log", [this] { Log->Info(Json::WriteIndented(*_service->Snapshot())); });

    AddSectionHeader("Round");
    // Created ahead of the buttons, whose callbacks write into it.
    _status = CheatElements::AddNote(*Root(), "");
    constexpr int daubs = 20;
    constexpr int bingos = 2;
    constexpr int mode = 2;
    AddButton(Text::Format("Simulate round {0} daubs / {1} bingos / mode {2}", daubs, bingos, mode),
              [this] { _status->Text = "Simulated round " + _simulator->SimulateRound(daubs, bingos, mode); });
    AddButton("Mock server: credit pending rounds", [this] { CreditPendingRounds(); });

    AddSectionHeader("Cycle (mock scenarios only)");
    const auto level =
        CheatElements::AddNumberField(*Root(), Text::Format("Level 1-{0}", LeaguesMockStates::LeagueCount), 1);
    const auto row = AddRow();
    // The outer lambda may capture by reference because it runs only inside this method. The click
    // handler outlives the method and therefore copies the field's handle and the rank.
    const auto addStart = [&](const char* text, int rank) {
        CheatElements::AddButton(*row, text, [this, level, rank] {
            // Looking up a league that does not exist throws, so the number is forced into range
            // first: 9 becomes 4 and 0 becomes 1. Writing it back shows which level was really
            // used.
            const auto within = std::clamp(CheatElements::NumberIn(*level), 1, LeaguesMockStates::LeagueCount);
            level->SetText(Text::From(within));
            WithMock([&](auto& mock) { mock.StartCycle(within, rank); });
        });
    };
    addStart("Start, rank 1", 1);
    addStart("Start, rank last", LeaguesMockStates::LastRank);
    AddButton("Bots gain points", [this] { WithMock(std::mem_fn(&MockLeaguesStateSource::AddBotPoints)); });
    AddButton("End cycle now", [this] { WithMock(std::mem_fn(&MockLeaguesStateSource::EndCycle)); });
    AddButton("Mark result shown", [this] { _service->MarkResultShown(); });
    AddButton("Reset local state", [this] { _service->ResetLocalState(); });
    // Fills the new labels now, without waiting for the service's next change.
    RefreshInfo();
}

void LeaguesCheatsTabHandler::WithMock(const std::function<void(MockLeaguesStateSource&)>& action) {
    // Also clears a message left by an earlier click when there is a source.
    _status->Text = _mock->Source ? "" : "There is no mock scenario: the feature manager's tab has them";
    // The local reference keeps the source alive until the action returns, even if the holder is
    // emptied meanwhile.
    if (const auto mock = _mock->Source) {
        action(*mock);
    }
}

// Goes through a copy of the list, because each credit removes confirmed rounds from the service's own.
void LeaguesCheatsTabHandler::CreditPendingRounds() {
    // Without a mock source the list stays empty, so rounds that wait for the real server are left
    // alone and the message below covers both cases.
    const auto rounds = _mock->Source ? _service->PendingRounds() : std::vector<PendingRoundDto>();
    if (rounds.empty()) {
        _status->Text = "Nothing to credit: no pending rounds or no mock scenario";
        return;
    }
    for (const auto& round : rounds) {
        _mock->Source->CreditRound(round.RoundId, round.Points);
    }
}

// Shows the two largest useful units: 90,061,000 ms gives "in 1d 1h", 3,900,000 ms gives "in 1h
// 05m" and 65,000 ms gives "in 1m 05s". Zero and negative times give "already", which completes
// phrases such as "cycle ends already".
static std::string Remaining(std::int64_t milliseconds) {
    if (milliseconds < 1) {
        return "already";
    }
    const auto seconds = milliseconds / 1000;
    const auto days = seconds / 86'400;
    const auto hours = seconds / 3600 % 24;
    const auto minutes = seconds / 60 % 60;
    const auto twoDigits = [](std::int64_t number) { return (number < 10 ? "0" : "") + Text::From(number); };
    return days > 0    ? Text::Format("in {0}d {1}h", days, hours)
           : hours > 0 ? Text::Format("in {0}h {1}m", hours, twoDigits(minutes))
                       : Text::Format("in {0}m {1}s", minutes, twoDigits(seconds % 60));
}

void LeaguesCheatsTabHandler::RefreshInfo() {
    const auto snapshot = _service->Snapshot();
    // Read once, so that both timers count from the same moment.
    const auto now = ServerTime::UnixMilliseconds();
    const auto show = [this](const char* name, const std::string& text) { _infos[name]->Text = text; };
    // Decides only the state, league and timer rows. The player's row and the pending result can
    // be absent on their own and are tested separately, as is the number of pending rounds.
    const auto isActive = snapshot->IsActive;
    show("State", isActive ? Text::From(snapshot->WidgetState) : "Inactive");
    show("League", isActive ? Text::Format("level {0} of {1}, bucket {2}", snapshot->LeagueLevel, snapshot->LeagueCount,
                                           snapshot->Leaderboard.size())
                            : "-");
    const auto& me = snapshot->MyRow;
    show("Me", me ? Text::Format("rank {0}, {1}, {2} pts", me->Rank, me->Zone, me->Points) : "-");
    show("Timers", isActive
                       ? Text::Format("cycle ends {0}, finalizing ends {1}", Remaining(snapshot->CycleEndsAtMs - now),
                                      Remaining(snapshot->FinalizingEndsAtMs - now))
                       : "-");
    show("Pending rounds",
         snapshot->PendingRoundCount > 0
             ? Text::Format("{0} round(s): +{1}", snapshot->PendingRoundCount, snapshot->PendingPoints)
             : "-");
    const auto& result = snapshot->PendingResult;
    show("Pending result", result ? Text::Format("{0}, rank {1} of {2}, {3} reward(s)", result->Outcome, result->Rank,
                                                 result->BucketSize, result->Rewards.size())
                                  : "-");
    show("Config", DescribeConfiguration());
    show("Local", DescribeLocalState());
    show("Leaderboard", DescribeLeaderboard());
}

std::string LeaguesCheatsTabHandler::DescribeConfiguration() const {
    const auto entry = _configuration->GetActiveEntry();
    // An entry can be present without its data, so both are checked before the scoring is read.
    if (!entry || !entry->Data) {
        return "no active entry";
    }
    const auto& scoring = entry->Data->Scoring;
    std::string multipliers;
    // Puts a comma before each pair but the first; the mock configuration's multipliers come out
    // as "1:1,2:2,3:3".
    for (const auto& [mode, multiplier] : scoring.ModeMultipliers) {
        multipliers += Text::Format("{0}{1}:{2}", multipliers.empty() ? "" : ",", mode, multiplier);
    }
    return Text::Format("{0} · event {1} · {2}/daub {3}/bingo ×[{4}] · capacity {5}{6}",
                        _mock->Source ? "mock" : "server", entry->EventId, scoring.PointsPerDaub,
                        scoring.PointsPerBingo, multipliers, entry->Data->BucketCapacity,
                        entry->Data->Hidden ? " · HIDDEN" : "");
}

std::string LeaguesCheatsTabHandler::DescribeLocalState() const {
    const auto state = _localState->Data();
    return state ? Text::Format("history {0}, rewards granted {1}, results shown {2}", state->LeagueHistory.size(),
                                state->GrantedRewardLeagueIds.size(), state->ShownResultLeagueIds.size())
                 : "not loaded";
}

static const char* MarkOf(LeagueZone zone) {
    return zone == LeagueZone::Promotion ? "↑" : zone == LeagueZone::Demotion ? "↓" : "·";
}

// Lists the first three ranks, those around the player, and the last.
std::string LeaguesCheatsTabHandler::DescribeLeaderboard() const {
    const auto& rows = _service->Snapshot()->Leaderboard;
    const auto mine = std::ranges::find(rows, true, &LeagueLeaderboardRow::IsMe);
    // Rank 0 stands for a player who is not in the list. Its neighbours would be ranks 1 and 2,
    // which are printed anyway, so just the top three and the last remain.
    const int myRank = mine == rows.end() ? 0 : mine->Rank;
    // Using the row count as the last rank relies on ranks that run from 1 without gaps or ties.
    const int last = static_cast<int>(rows.size());
    std::string text;
    int before = 0;
    for (const auto& row : rows) {
        if (row.Rank > 3 && std::abs(row.Rank - myRank) > 2 && row.Rank != last) {
            continue;
        }
        // A jump of more than one since the last printed rank means that rows were skipped.
        // Starting from 0 keeps the ellipsis away from rank 1.
        text += row.Rank > before + 1 ? "…\n" : "";
        before = row.Rank;
        text += Text::Format("{0}{1}. {2} — {3} {4}\n", row.IsMe ? "> " : "", row.Rank,
                             row.Name.empty() ? row.UserId : row.Name, row.Points, MarkOf(row.Zone));
    }
    return text.empty() ? "-" : Text::Trim(text);
}

}  // namespace Kavo::Features::Leagues
