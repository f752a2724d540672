#pragma once

#include "Backend/Profiles.h"

namespace Backend {

struct SentRequest {
    std::string Id;
    UtcTime Since;
};
BOOST_DESCRIBE_STRUCT(SentRequest, (), (Id, Since))

// What the players are to each other: a record for each, and what one does is written in both. The made-up ones answer
// and invite while time passes.
class Friends {
public:
    // Whoever asks for the first time knows a few of the made-up players.
    explicit Friends(const Call& call) : _call(call), _own(Load(call.Player)) {}

    // As the game has it.
    std::string ToJson() const;
    // As the service answers about one player.
    JsonValue Describe(const std::string& player) const;

    // These refuse players whom nobody knows. What is so already stays so.
    void Ask(const std::string& player);
    void Accept(const std::string& player);
    // A request, in either direction, a suggestion or a friendship.
    void Part(const std::string& player);

private:
    struct Record;
    Ref<Record> Load(const std::string& player) const;
    void Save(const std::string& player, const Record& record) const;
    void LetTimePass(Record& record) const;
    // The other player's record; null for a made-up one.
    Ref<Record> RecordOf(const std::string& player) const;
    JsonValue PageOf(const std::vector<std::string>& players) const;

    const Call& _call;
    Ref<Record> _own;
};

}  // namespace Backend
