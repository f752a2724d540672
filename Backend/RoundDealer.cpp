#include "Backend/RoundDealer.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "Base/Random.h"

namespace Backend {

namespace {

constexpr int Columns = 5;
constexpr int Rows = 5;
constexpr int NumbersPerColumn = 15;
constexpr int Centre = 12;
// Far more than it ever takes with balls for half of the numbers.
constexpr int MaxTries = 10000;

// The same everywhere, unlike std::hash.
std::uint64_t SeedOf(const std::string& text) {
    std::uint64_t seed = 14695981039346656037u;
    for (char letter : text) {
        seed = (seed ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    }
    return seed;
}

std::vector<int> Shuffled(int first, int count, Random& random) {
    std::vector<int> numbers(static_cast<std::size_t>(count));
    std::iota(numbers.begin(), numbers.end(), first);
    for (int i = count - 1; i > 0; i--) {
        std::swap(numbers[static_cast<std::size_t>(i)], numbers[static_cast<std::size_t>(random.Next(i + 1))]);
    }
    return numbers;
}

DealtCard DealCard(int id, Random& random) {
    DealtCard card{.CardId = id, .Cells = std::vector<DealtCell>(Columns * Rows)};
    for (int column = 0; column < Columns; column++) {
        auto numbers = Shuffled(1 + column * NumbersPerColumn, NumbersPerColumn, random);
        for (int row = 0; row < Rows; row++) {
            card.Cells[static_cast<std::size_t>(row * Columns + column)].Number =
                numbers[static_cast<std::size_t>(row)];
        }
    }
    card.Cells[Centre].IsPredaubed = true;
    return card;
}

bool CanBeWon(const DealtCard& card, const std::vector<int>& balls) {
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

}  // namespace

DealtRound DealRound(const RoundWishes& wishes, const std::string& roundId) {
    Random random(SeedOf(wishes.RoomId + "/" + roundId));
    DealtRound round{.RoomId = wishes.RoomId,
                     .RoundId = roundId,
                     .UserRoundId = roundId,
                     .NumberOfPlayers = wishes.PlayerCount,
                     .BingosLeft = wishes.PlayerCount / 2};
    for (int id = 1; id <= wishes.CardCount; id++) {
        round.Cards.push_back(DealCard(id, random));
    }
    for (int tries = 0; tries < MaxTries; tries++) {
        round.Balls.Sequence = Shuffled(1, Columns * NumbersPerColumn, random);
        round.Balls.Sequence.resize(static_cast<std::size_t>(wishes.BallCount));
        if (std::ranges::all_of(round.Cards, [&](const auto& card) { return CanBeWon(card, round.Balls.Sequence); })) {
            return round;
        }
    }
    throw InvalidOperationError("No " + std::to_string(wishes.BallCount) + " balls win all cards of " + roundId + ".");
}

}  // namespace Backend
