#pragma once

#include "Backend/Profiles.h"

namespace Backend {

struct SentRequest {
    std::string Id;
    UtcTime Since;
};
BOOST_DESCRIBE_STRUCT(SentRequest, (), (Id, Since))

// A player's friends, requests and suggestions. Each player has a record, and whatever one of them does changes both.
// The made-up players answer and send requests as time passes.
class Friends {
public:
    // A new player already knows a few of the made-up ones.
    explicit Friends(const Call& call) : _call(call), _own(Load(call.Player)) {}

    // The whole record, as the game reads it.
    std::string ToJson() const;
    // A player's id and profile, as the game reads them; null if there is no such player.
    JsonValue Describe(const std::string& player) const;

    // Ask(), Accept() and Part() throw a Refusal if they can't be carried out, such as for an unknown player. If there
    // is nothing to change, they do nothing.
    void Ask(const std::string& player);
    void Accept(const std::string& player);
    // Ends a request in either direction, a suggestion or a friendship, whatever there is.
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
