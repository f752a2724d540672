/*
 * Deals bingo rounds from a random generator seeded with the room and round id, so that a round
 * can be dealt again identically. DealRound deals the cards once, then shuffles balls until they
 * suit the cards and the board, and adds the extras last. These depend on what is there already:
 * the charge needs the balls, and the power-ups need cards, balls and charge. The helpers draw
 * from one shared generator, so an added, dropped or moved draw changes what is dealt after it.
 * The welcome round takes a path of its own, without tries or extras.
 */
#include "Backend/RoundDealer.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <numeric>
#include <ranges>
#include <span>

#include "Base/Random.h"

namespace Backend {

namespace {

// Cells are indexed row * Columns + column. CanBeWon uses Columns for the length and number of
// rows as well, so the card must stay square.
constexpr int Columns = 5;
constexpr int Rows = 5;
// Column 0 holds numbers from 1 to 15, column 4 from 61 to 75, which makes 75 balls.
constexpr int NumbersPerColumn = 15;
// Row 2, column 2: 2 * 5 + 2.
constexpr int Centre = 12;
constexpr int Coins = 15430001;
// With balls for half of the numbers, a round that can be won is found long before.
constexpr int MaxTries = 10000;

// A hash that is the same on every machine, which std::hash is not.
std::uint64_t SeedOf(const std::string& text) {
    std::uint64_t seed = 14695981039346656037u;
    for (char letter : text) {
        // The cast gives the same value whether char is signed or not, and the unsigned product
        // wraps by definition. Both keep the seed equal across machines.
        seed = (seed ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    }
    return seed;
}

// Gives the numbers from first to first + count - 1 in random order. Going down from the end, it
// swaps each place with one at or before it, so no number is lost or doubled.
std::vector<int> Shuffled(int first, int count, Random& random) {
    std::vector<int> numbers(static_cast<std::size_t>(count));
    std::iota(numbers.begin(), numbers.end(), first);
    for (int i = count - 1; i > 0; i--) {
        std::swap(numbers[static_cast<std::size_t>(i)], numbers[static_cast<std::size_t>(random.Next(i + 1))]);
    }
    return numbers;
}

// Takes the first five of each column's fifteen shuffled numbers, so a card has no number twice.
// Cards are shuffled separately and may share numbers.
DealtCard DealCard(int id, Random& random) {
    DealtCard card{.CardId = id, .Cells = std::vector<DealtCell>(Columns * Rows)};
    for (int column = 0; column < Columns; column++) {
        auto numbers = Shuffled(1 + column * NumbersPerColumn, NumbersPerColumn, random);
        for (int row = 0; row < Rows; row++) {
            card.Cells[static_cast<std::size_t>(row * Columns + column)].Number =
                numbers[static_cast<std::size_t>(row)];
        }
    }
    // The centre keeps its number but counts as daubed without a ball.
    card.Cells[Centre].IsPredaubed = true;
    return card;
}

// Tests the twelve lines of a card as a first cell and a step. Step 6 from cell 0 visits 0, 6, 12,
// 18 and 24; step 4 from cell 4 visits 4, 8, 12, 16 and 20. Rows use step 1 and columns step 5.
bool CanBeWon(const DealtCard& card, std::span<const int> balls) {
    const auto isComplete = [&](int first, int step) {
        return std::ranges::all_of(std::views::iota(0, Columns), [&](int i) {
            const auto& cell = card.Cells[static_cast<std::size_t>(first + i * step)];
            return cell.IsPredaubed || std::ranges::find(balls, cell.Number) != balls.end();
        });
    };
    return isComplete(0, Columns + 1) || isComplete(Columns - 1, Columns - 1) ||
           std::ranges::any_of(std::views::iota(0, Columns),
                               [&](int i) { return isComplete(i * Columns, 1) || isComplete(i, Columns); });
}

// Cards 1 and 2 must have a complete line within the first BallsForTwoCards balls, the others
// within the whole sequence. The limit must not exceed the number of balls.
bool CanAllBeWon(const RoundWishes& wishes, const DealtRound& round) {
    const std::span<const int> balls = round.Balls.Sequence;
    const auto early = balls.first(static_cast<std::size_t>(wishes.BallsForTwoCards));
    return std::ranges::all_of(round.Cards,
                               [&](const auto& card) { return CanBeWon(card, card.CardId <= 2 ? early : balls); });
}

// Deals the round's power-ups. Each aims at every other card, in turns, so two neighbouring cards get all kinds.
class PowerUpDealer {
public:
    // Cards and balls must be final by now. Creates the three optional parts, which the other
    // methods use without a test, and gives each card a shuffled list of its 24 cells besides the
    // centre.
    PowerUpDealer(DealtRound& round, int freeUse, Random& random) : _round(round), _freeUse(freeUse), _random(random) {
        _round.PowerUps.emplace();
        _round.Experience.emplace();
        _round.PotentialRewards.emplace();
        for (std::size_t card = 0; card < round.Cards.size(); card++) {
            auto& cells = _freeCells.emplace_back(Shuffled(0, Columns * Rows, random));
            std::erase(cells, Centre);
        }
    }

    void Deal(int count) {
        using enum DealtPowerUpType;
        std::vector kinds{SingleDaub, Bomb, Candy, DoubleDaub, Gacha, Cluster, InstantBingo, SuperCharger};
        // This is why DealRound must deal the charge before the power-ups.
        if (_round.Character) {
            kinds.push_back(CharacterCharge);
        }
        std::vector<int> order;
        for (int i = 0; i < count; i++) {
            // Kinds are drawn like cards from a pile that is shuffled anew when empty, so none
            // returns before the others have had their turn.
            if (order.empty()) {
                order = Shuffled(0, static_cast<int>(kinds.size()), _random);
            }
            auto kind = kinds[static_cast<std::size_t>(order.back())];
            order.pop_back();
            // Strong power-ups charge longer, yet a player who daubs every number on two cards gets all kinds.
            const bool isStrong = kind == Bomb || kind == Candy || kind == Cluster || kind == InstantBingo;
            // Even power-ups start at the first card and odd ones at the second.
            _round.PowerUps->Queue.push_back(
                {.PowerUpType = kind, .DaubsToCharge = isStrong ? 3 : 2, .Details = Details(kind, i % 2)});
        }
    }

private:
    static int TargetCount(DealtPowerUpType kind) {
        // Targets per card, not per power-up: with four cards a cluster aims at eight cells on two
        // of them.
        return kind == DealtPowerUpType::DoubleDaub ? 2 : kind == DealtPowerUpType::Cluster ? 4 : 1;
    }

    DealtDetails Details(DealtPowerUpType kind, int firstCard) {
        if (kind == DealtPowerUpType::SuperCharger) {
            return {.SuperChargerAmount = 1};
        }
        if (kind == DealtPowerUpType::CharacterCharge) {
            return {};
        }
        DealtDetails details;
        for (auto card = static_cast<std::size_t>(firstCard); card < _round.Cards.size(); card += 2) {
            // Stops early when a card has no free cells left, which TakeCell relies on.
            for (int i = 0; i < TargetCount(kind) && !_freeCells[card].empty(); i++) {
                details.Targets.push_back({.CardId = _round.Cards[card].CardId, .CellIndex = TakeCell(card, kind)});
                // The target is already in the list, and Charge writes its ExperienceId there
                // through the reference.
                Charge(kind, details.Targets.back());
            }
        }
        return details;
    }

    // Takes a cell for the power-up to aim at. What acts only when its cell is daubed gets one whose ball comes late.
    int TakeCell(std::size_t card, DealtPowerUpType kind) {
        using enum DealtPowerUpType;
        auto& cells = _freeCells[card];
        auto taken = std::prev(cells.end());
        if (kind == InstantBingo || kind == Candy || kind == Bomb || kind == Gacha) {
            const auto& balls = _round.Balls.Sequence;
            // With 40 balls, these are the last 20.
            const auto late = std::span(balls).subspan(balls.size() / 2);
            auto called = std::ranges::find_if(cells, [&](int cell) {
                return std::ranges::find(late, _round.Cards[card].Cells[static_cast<std::size_t>(cell)].Number) !=
                       late.end();
            });
            // If no free cell has a late ball, the last free one must do, whose number may come
            // early or not at all.
            taken = called == cells.end() ? taken : called;
        }
        const int cell = *taken;
        // Removing the cell keeps two power-ups from aiming at the same one.
        cells.erase(taken);
        return cell;
    }

    // Deals what the power-up leaves on the cell: a reward, or the cells that a bomb or candy will daub.
    void Charge(DealtPowerUpType kind, DealtTarget& target) {
        if (kind == DealtPowerUpType::Gacha) {
            // One capsule in three holds a free use. Without one to give, the first test also
            // skips the draw.
            const bool isFreeUse = _freeUse != 0 && _random.Next(3) == 0;
            _round.PotentialRewards->Modifiers.push_back(
                {target.CardId,
                 target.CellIndex,
                 {isFreeUse ? DealtSku{_freeUse, {1}} : DealtSku{Coins, {50 * (1 + _random.Next(4))}}}});
        } else if (kind == DealtPowerUpType::Bomb || kind == DealtPowerUpType::Candy) {
            auto& modifiers = _round.Experience->Modifiers;
            // Ids start at 1, because 0 means that the target has no modifier.
            target.ExperienceId = static_cast<int>(modifiers.size()) + 1;
            auto cells = kind == DealtPowerUpType::Bomb ? Around(target.CellIndex) : Anywhere(target.CellIndex, 3);
            DealtDetails details;
            for (int cell : cells) {
                details.Targets.push_back({.CardId = target.CardId, .CellIndex = cell});
            }
            modifiers.push_back({target.ExperienceId, std::move(details)});
        }
    }

    static std::vector<int> Around(int cell) {
        std::vector<int> around;
        for (int other = 0; other < Columns * Rows; other++) {
            // Compares columns and rows separately, so that cells 4 and 5, neighbours by index but
            // in different rows, don't count as near. Cell 6 gets 0, 1, 2, 5, 7, 10 and 11; the
            // centre is left out.
            bool isNear =
                std::abs(other % Columns - cell % Columns) <= 1 && std::abs(other / Columns - cell / Columns) <= 1;
            if (isNear && other != cell && other != Centre) {
                around.push_back(other);
            }
        }
        return around;
    }

    // At least 23 cells remain after the removal, well above the three asked for; a larger count
    // would be filled up with cell 0. The cells may be targets of other power-ups too.
    std::vector<int> Anywhere(int except, std::size_t count) {
        auto cells = Shuffled(0, Columns * Rows, _random);
        std::erase_if(cells, [&](int cell) { return cell == except || cell == Centre; });
        cells.resize(count);
        return cells;
    }

    DealtRound& _round;
    const int _freeUse;
    Random& _random;
    std::vector<std::vector<int>> _freeCells;  // for each card, the cells that no power-up aims at yet
};

// Daubs in the column with the most balls charge the character. Each reward is larger than the last; few rounds reach
// the third.
DealtCharge DealCharge(int steps, const std::vector<int>& balls) {
    std::array<int, Columns> count{};
    for (int ball : balls) {
        // Subtracting 1 keeps the last number of a column in it: 15 gives 0, 16 gives 1 and 75
        // gives 4.
        count[static_cast<std::size_t>((ball - 1) / NumbersPerColumn)]++;
    }
    // On a tie, the leftmost of the fullest columns wins.
    DealtCharge character{.TargetColumn = static_cast<int>(std::ranges::max_element(count) - count.begin())};
    for (int coins : {100, 200, 400}) {
        character.Cycles.push_back({steps, {{Coins, {coins}}}});
    }
    return character;
}

// Every second shot wins a bingo where that is possible, and one in five of these even two. The others only come close.
DealtCannon DealCannon(int shotCount, Random& random) {
    DealtCannon cannon;
    // With five shots, 0 makes shots 0, 2 and 4 the winning ones, and 1 makes it shots 1 and 3.
    const int winning = random.Next(2);
    for (int i = 0; i < shotCount; i++) {
        DealtShot shot{.ShotIndex = i,
                       .Experiencies = {.Bingo = {{"INCREASE_1TG", 5}, {"CHARACTER_1TG", 3}, {"CHARACTER_COMPLETE", 8}},
                                        .NoBingo = {{"INCREASE_1TG", 10}, {"CHARACTER_1TG", 3}}}};
        if (i % 2 == winning) {
            if (random.Next(5) == 0) {
                shot.Outcomes.push_back({.UniqueBingoCount = 2});
            }
            shot.Outcomes.push_back({.UniqueBingoCount = 1});
        }
        // An outcome without a bingo ends each list. Winning shots thus offer 2, 1, 0 or 1, 0
        // bingos, and the others just 0.
        shot.Outcomes.emplace_back();
        cannon.Shots.push_back(std::move(shot));
    }
    return cannon;
}

}  // namespace

// Overwrites the numbers that DealCard gave and keeps ids and daubed centres. The cards share one
// shuffle per column, so no number occurs twice; fifteen numbers suffice for three cards at most.
static void DealWelcome(DealtRound& round, Random& random) {
    for (int column = 0; column < Columns; column++) {
        const auto numbers = Shuffled(1 + column * NumbersPerColumn, NumbersPerColumn, random);
        // Runs on from card to card without a restart, which keeps their numbers apart.
        auto next = numbers.begin();
        for (auto& card : round.Cards) {
            for (int row = 0; row < Rows; row++) {
                card.Cells[static_cast<std::size_t>(row * Columns + column)].Number = *next++;
            }
        }
    }
    // The balls complete the middle row of the first card and the middle column of the second, in turns.
    for (int i : {0, 1, 3, 4}) {
        // Index 2 is missing above because both lines cross the daubed centre. Of the eight balls,
        // the seventh completes the first card and the eighth the second.
        round.Balls.Sequence.push_back(round.Cards[0].Cells[static_cast<std::size_t>(2 * Columns + i)].Number);
        round.Balls.Sequence.push_back(round.Cards[1].Cells[static_cast<std::size_t>(i * Columns + 2)].Number);
    }
}

DealtRound DealRound(const RoundWishes& wishes, const std::string& roundId) {
    // The slash keeps pairs apart that would otherwise join to the same text, such as room_1 with
    // 12 and room_11 with 2.
    Random random(SeedOf(wishes.RoomId + "/" + roundId));
    DealtRound round{.RoomId = wishes.RoomId,
                     .RoundId = roundId,
                     .UserRoundId = roundId,
                     .NumberOfPlayers = wishes.PlayerCount,
                     .BingosLeft = wishes.PlayerCount / 2};
    for (int id = 1; id <= wishes.CardCount; id++) {
        round.Cards.push_back(DealCard(id, random));
    }
    if (wishes.IsWelcome) {
        DealWelcome(round, random);
        return round;
    }
    // The generator runs on between tries, so each one gets other balls for the same cards.
    for (int tries = 0; tries < MaxTries; tries++) {
        round.Balls.Sequence = Shuffled(1, Columns * NumbersPerColumn, random);
        round.Balls.Sequence.resize(static_cast<std::size_t>(wishes.BallCount));
        // The line test is for classic boards; on others DealBoard alone decides. A false from
        // either leads to another try.
        if ((wishes.Board != Board::Classic || CanAllBeWon(wishes, round)) && DealBoard(wishes.Board, round, random)) {
            if (wishes.CharacterSteps > 0) {
                round.Character = DealCharge(wishes.CharacterSteps, round.Balls.Sequence);
            }
            if (wishes.PowerUpCount > 0) {
                PowerUpDealer(round, wishes.FreeUse, random).Deal(wishes.PowerUpCount);
            }
            if (wishes.ShotCount > 0) {
                round.Cannon = DealCannon(wishes.ShotCount, random);
            }
            return round;
        }
    }
    // Reached when no try fits, so a caller never gets a round whose balls were turned down.
    throw InvalidOperationError("No " + std::to_string(wishes.BallCount) + " balls win all cards of " + roundId + ".");
}

}  // namespace Backend
