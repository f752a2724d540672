/*
 * Puts a player with saved progress into the store: it creates her, ties two more sign-ins to the
 * same player and writes her state file under her id.
 */
#include "Backend/Anna.h"

namespace Backend {

void AddAnna(const Store& store, UtcTime now) {
    constexpr auto name = "anna";
    const Players players(store, now);
    const auto [anna, isNew] = players.FindOrCreate("googleId", name);
    // A player who is already known keeps her file, so a later call doesn't reset what she has won
    // or spent since.
    if (!isNew) {
        return;
    }
    // All three kinds of sign-in use the same name and lead to one id.
    players.Link(anna, "facebookId", name);
    players.Link(anna, "googlePlayGamesId", name);
    // The progress as UserStateService stores it.
    store.WriteFile("kavo-user-state", anna + ".json", R"({
  "partitions": {
    "wallet": {
      "version": { "t": 1767600000000, "seqNum": 1 },
      "state": { "coins_balance": 123456, "state": { "is_initial_balance_set": true } }
    },
    "bingo": {
      "version": { "t": 1767600000000, "seqNum": 2 },
      "state": {
        "powerupsingledaub_balance": 70,
        "powerupdoubledaub_balance": 60,
        "powerupinstantbingo_balance": 50,
        "powerupcandy_balance": 40,
        "powerupbomb_balance": 30
      }
    },
    "room": {
      "version": { "t": 1767600000000, "seqNum": 3 },
      "state": { "roomtarget_balance": 0, "state": { "CurrentRoomNumber": 3 } }
    }
  }
})");
}

}  // namespace Backend
