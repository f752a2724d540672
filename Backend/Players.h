#pragma once

#include "Backend/Store.h"

namespace Backend {

// Something with which a player logs in, such as an installation or a Google account.
struct Credential {
    // The credential of a guest's installation. Other types come from CredentialServices.cpp, such as "googleId".
    static constexpr auto Guest = "installationId";
    static constexpr auto Device = "deviceId";
    std::string Type;
    // The hash of the secret token that identifies the player. The token itself isn't stored.
    std::string TokenHash;
};
BOOST_DESCRIBE_STRUCT(Credential, (), (Type, TokenHash))

enum class TokenUse : std::uint8_t {
    Login,    // given by a registration; opens a session
    Session,  // needed by all calls of a player; runs out soon, so that the game has to renew it while somebody plays
    Refresh,  // opens the next session
};
BOOST_DESCRIBE_ENUM(TokenUse, Login, Session, Refresh)

// The records of all players: their credentials, and the tokens that they were given.
class Players {
public:
    Players(const Store& store, UtcTime now) : _store(store), _now(now) {}

    // Makes a new player and returns his id.
    std::string Create() const;
    std::optional<std::string> Find(const std::string& type, std::string_view token) const;
    // Returns the player's id, and whether he is new.
    std::pair<std::string, bool> FindOrCreate(const std::string& type, std::string_view token) const;
    // Returns a new installation token, with which a device logs in as this player.
    std::string NewInstallation(const std::string& player) const;
    // Gives the credential to the player. Whoever had it before loses it.
    void Link(const std::string& player, const std::string& type, std::string_view token) const;
    std::vector<Credential> CredentialsOf(const std::string& player) const;

    bool Exists(std::string_view player) const;
    // Whether the player has a session that hasn't run out.
    bool IsOnline(const std::string& player) const;

    // Deleting a player ends his sessions and refuses new ones, until he is restored.
    void SetDeleted(const std::string& player, bool isDeleted) const;
    bool IsDeleted(const std::string& player) const;

    static TimeSpan LifetimeOf(TokenUse use);
    std::string Issue(const std::string& player, TokenUse use) const;
    // The id of the player whose token this is; empty if it is unknown, has run out or is for another use.
    std::optional<std::string> Owner(const std::string& token, TokenUse use) const;

private:
    struct Record;
    std::optional<Record> Read(std::string_view player) const;
    // The players' ids, by type and hash of their credentials.
    OrderedMap<std::string, std::string> ReadOwners() const;

    const Store& _store;
    UtcTime _now;
};

}  // namespace Backend
