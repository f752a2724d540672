#include "Backend/Players.h"

#include "Base/Crypto.h"
#include "Base/Random.h"

namespace Backend {

namespace {

constexpr std::string_view Folder = "players";
constexpr std::string_view Owners = "credentials";
// Older players have ids of 32 digits, and tokens in which the random part follows the id without a separator.
constexpr std::size_t OldIdLength = 32;
constexpr char AfterId = '-';

struct IssuedToken {
    TokenUse Use = TokenUse::Login;
    std::string Hash;
    UtcTime Until;
};
BOOST_DESCRIBE_STRUCT(IssuedToken, (), (Use, Hash, Until))

std::string HashOf(std::string_view token) {
    return Crypto::Hex(Crypto::Sha256(token));
}

// Only hex digits, so that an id from outside can't name another file.
bool IsId(std::string_view text) {
    return !text.empty() && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

}  // namespace

struct Players::Record {
    std::vector<Credential> Credentials;
    std::vector<IssuedToken> Tokens;
    bool IsDeleted = false;
    BOOST_DESCRIBE_CLASS(Record, (), (Credentials, Tokens, IsDeleted), (), ())
};

std::optional<Players::Record> Players::Read(std::string_view player) const {
    return _store.Read<Record>(Folder, player);
}

OrderedMap<std::string, std::string> Players::ReadOwners() const {
    auto owners = _store.Read<OrderedMap<std::string, std::string>>(Folder, Owners);
    return owners ? std::move(*owners) : OrderedMap<std::string, std::string>();
}

// Player ids have eight digits, so that friends can type them.
std::string Players::Create() const {
    Random random;
    std::string player;
    do {
        player = std::to_string(random.Next(10'000'000, 100'000'000));
    } while (Read(player));
    _store.Write(Folder, player, Record());
    return player;
}

std::optional<std::string> Players::Find(const std::string& type, std::string_view token) const {
    const auto owners = ReadOwners();
    const auto found = owners.find(type + ":" + HashOf(token));
    // Developers may delete a player's file, which leaves his credentials behind.
    return found != owners.end() && Read(found->second) ? std::optional(found->second) : std::nullopt;
}

std::pair<std::string, bool> Players::FindOrCreate(const std::string& type, std::string_view token) const {
    if (auto player = Find(type, token)) {
        return {std::move(*player), false};
    }
    auto player = Create();
    Link(player, type, token);
    return {std::move(player), true};
}

std::string Players::NewInstallation(const std::string& player) const {
    auto token = Crypto::Hex(Crypto::RandomBytes(24));
    Link(player, Credential::Guest, token);
    return token;
}

void Players::Link(const std::string& player, const std::string& type, std::string_view token) const {
    const Credential credential{type, HashOf(token)};
    auto owners = ReadOwners();
    auto& owner = owners[type + ":" + credential.TokenHash];
    if (auto before = Read(owner)) {
        std::erase_if(before->Credentials, [&](const Credential& other) {
            return other.Type == type && other.TokenHash == credential.TokenHash;
        });
        _store.Write(Folder, owner, *before);
    }
    owner = player;
    _store.Write(Folder, Owners, owners);
    auto record = Read(player).value_or(Record());
    record.Credentials.push_back(credential);
    _store.Write(Folder, player, record);
}

std::vector<Credential> Players::CredentialsOf(const std::string& player) const {
    return Read(player).value_or(Record()).Credentials;
}

void Players::SetDeleted(const std::string& player, bool isDeleted) const {
    if (auto record = Read(player)) {
        record->IsDeleted = isDeleted;
        std::erase_if(record->Tokens, [](const IssuedToken& token) { return token.Use == TokenUse::Session; });
        _store.Write(Folder, player, *record);
    }
}

bool Players::Exists(std::string_view player) const {
    return IsId(player) && Read(player);
}

bool Players::IsOnline(const std::string& player) const {
    const auto record = Read(player).value_or(Record());
    return std::ranges::any_of(
        record.Tokens, [&](const IssuedToken& token) { return token.Use == TokenUse::Session && token.Until > _now; });
}

bool Players::IsDeleted(const std::string& player) const {
    return Read(player).value_or(Record()).IsDeleted;
}

TimeSpan Players::LifetimeOf(TokenUse use) {
    constexpr double day = 24 * 60 * 60;
    return Seconds(use == TokenUse::Refresh ? 30 * day : use == TokenUse::Session ? 10 * 60 : 60);
}

// The token begins with the player's id, by which Owner() finds the record.
std::string Players::Issue(const std::string& player, TokenUse use) const {
    auto record = Read(player).value_or(Record());
    std::erase_if(record.Tokens, [&](const IssuedToken& token) { return token.Until <= _now; });
    auto token = player + AfterId + Crypto::Hex(Crypto::RandomBytes(16));
    record.Tokens.push_back({use, HashOf(token), _now + LifetimeOf(use)});
    _store.Write(Folder, player, record);
    return token;
}

std::optional<std::string> Players::Owner(const std::string& token, TokenUse use) const {
    const auto player = token.substr(0, std::min(token.find(AfterId), OldIdLength));
    if (!IsId(player)) {
        return std::nullopt;
    }
    const auto record = Read(player);
    const auto isKnown = record && std::ranges::any_of(record->Tokens, [&](const IssuedToken& issued) {
                             return issued.Use == use && issued.Until > _now && issued.Hash == HashOf(token);
                         });
    return isKnown ? std::optional(player) : std::nullopt;
}

}  // namespace Backend
