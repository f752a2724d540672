#include "Backend/Invitations.h"
#include "Backend/Profiles.h"

// Records through whose invitation link a new player came.
namespace Backend {

namespace {

constexpr std::string_view Folder = "link-tracker";
constexpr std::size_t PageSize = 5;
constexpr std::size_t JoinedAtFirst = 7;
constexpr std::size_t JoinedInTheEnd = 18;
constexpr auto JoiningTime = std::chrono::minutes(5);

struct Joined {
    std::string name;
    std::string avatarId;
};
BOOST_DESCRIBE_STRUCT(Joined, (), (name, avatarId))

struct Referral {
    Joined Friend;
    UtcTime At;
};
BOOST_DESCRIBE_STRUCT(Referral, (), (Friend, At))

struct Record {
    // The id of the player whose link this one opened; empty if there was none.
    std::string Reference;
    std::vector<Referral> Referrals;
    // The event's run that the player has seen last, and when he first saw it. The made-up players join from then on.
    std::int64_t Run = -1;
    UtcTime Since;
};
BOOST_DESCRIBE_STRUCT(Record, (), (Reference, Referrals, Run, Since))

Record Load(const Call& call, const std::string& player) {
    return call.Records.Read<Record>(Folder, player).value_or(Record());
}

struct LinkBody {
    std::string reference;
};
BOOST_DESCRIBE_STRUCT(LinkBody, (), (reference))

// A player counts for the first link that he opens, and only once.
Answer Confirm(const Call& call) {
    const auto sender = call.Body<LinkBody>().reference;
    if (sender == call.Player || !call.AllPlayers().Exists(sender)) {
        throw Refusal(400, "unknown_reference", "Nobody else has sent this link.");
    }
    auto own = Load(call, call.Player);
    if (own.Reference.empty()) {
        own.Reference = sender;
        call.Records.Write(Folder, call.Player, own);
        const auto profile = ProfileOf(call, call.Player).value_or(Profile());
        auto record = Load(call, sender);
        record.Referrals.push_back({{profile.name, profile.avatarId}, call.Now});
        call.Records.Write(Folder, sender, record);
    }
    return {};
}

const Service service({
    {"POST", "/link-tracker/public/api/v1/links/confirm", Access::Player, &Confirm},
});

// Everybody who has joined in this run. The game asks for pages by offset, so the order must not change: by time.
std::vector<Referral> AllJoined(const EventCall& call) {
    auto record = Load(call, call.Player);
    if (call.Room >= Invitations::FirstRoom && std::exchange(record.Run, call.Run) != call.Run) {
        record.Since = call.Now;
        call.Records.Write(Folder, call.Player, record);
    }
    std::vector<Referral> joined;
    for (const auto& referral : record.Referrals) {
        if (referral.At >= UtcTime(Seconds(static_cast<double>(call.Begins)))) {
            joined.push_back(referral);
        }
    }
    static constexpr const char* Names[] = {"Ben",  "Clara", "Hugo", "Iris", "Leo",  "Maya",  "Nils", "Olga", "Paul",
                                            "Rosa", "Sven",  "Tara", "Uma",  "Vera", "Willy", "Xena", "Yann", "Zara"};
    for (std::size_t i = 0; record.Run == call.Run && i < JoinedInTheEnd; i++) {
        const auto at = record.Since + JoiningTime * static_cast<int>(i < JoinedAtFirst ? 0 : i - JoinedAtFirst + 1);
        if (at <= call.Now) {
            // The second made-up player has a Facebook id as avatar, so that a picture from there can be seen.
            joined.push_back({{Names[i], i == 1 ? "100200300400500" : std::to_string(i + 1)}, at});
        }
    }
    std::ranges::stable_sort(joined, {}, &Referral::At);
    return joined;
}

}  // namespace

std::string Invitations::TellJoined(const EventCall& call) {
    const auto joined = AllJoined(call);
    const auto from = std::min(
        static_cast<std::size_t>(std::max<std::int64_t>(call.Parameter("offset", std::int64_t()), 0)), joined.size());
    const auto to = std::min(from + PageSize, joined.size());
    boost::json::array page;
    for (std::size_t i = from; i < to; i++) {
        page.push_back(Json::Parse(Json::Write(joined[i].Friend)));
    }
    return Json::Write(JsonValue(boost::json::object{
        {"userJoinedEvents", std::move(page)}, {"nextOffset", to}, {"hasMore", to < joined.size()}}));
}

}  // namespace Backend
