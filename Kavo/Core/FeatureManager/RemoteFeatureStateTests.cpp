/*
 * Checks how a state of the server's is edited, updated, stored and restored, with one state that
 * has only the server's part and one that also has a part of the game's own. Told notes the events
 * that a state raises, so that tests can compare what is saved and in which order. Update changes
 * the data in memory, and Commit stores it and raises Changed.
 */
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

#include <gmock/gmock.h>

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The server's part. With the Wire rules its JSON key is "name", while RunData, which has no
// rules, writes "Friends" as declared.
struct ProfileData {
    std::string Name;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ProfileData, (), (Name))

struct RunData {
    int Friends = 0;
};
BOOST_DESCRIBE_STRUCT(RunData, (), (Friends))

class ProfileState final : public RemoteFeatureState<ProfileData> {
public:
    std::string FeatureKey() const override { return "profile"; }
    // The edit is kept and applied again to later answers, so the lambda holds a copy of the name.
    Ref<RemoteEdit> Rename(const std::string& name) {
        return UpdateRemote("e", [name](ProfileData& profile) { profile.Name = name; });
    }
    void Refuse(const Ref<RemoteEdit>& edit) { ForgetEdit("e", edit); }
};

// With a local type, Key() is "invites" and the server's part goes to "local/invites".
class InvitesState final : public RemoteFeatureState<RunData, ProfileData> {
public:
    std::string FeatureKey() const override { return "invites"; }
    using RemoteFeatureState::SetLocal;
};

// Notes down what the state saves, under which key, and when it tells of a change.
class Told {
public:
    // The lambdas hold this object and the state by reference, so both must stay in place while
    // events can be raised.
    explicit Told(IFeatureState& state) {
        _subscriptions.push_back(state.OnSaveTriggered().Subscribe([this, &state](const std::string& eventId) {
            _lines.push_back(state.Key() + " for " + eventId + ": " + state.Serialize());
        }));
        _subscriptions.push_back(state.OnAuxiliarySaveTriggered().Subscribe(
            [this](const std::string& key, const std::string& json) { _lines.push_back(key + ": " + json); }));
        _subscriptions.push_back(state.Changed().Subscribe([this] { _lines.push_back("changed"); }));
    }
    // Empties the notes, so each check sees only what came since the last one.
    std::vector<std::string> Take() { return std::exchange(_lines, {}); }

private:
    std::vector<std::string> _lines;
    std::vector<Subscription> _subscriptions;
};

}  // namespace

TEST(RemoteFeatureStateTests, WhatOnlyTheServerOwnsIsKeptOnTheDevice) {
    auto state = Make<ProfileState>();
    state->Restore(nullptr);
    Told told(*state);
    // There is no data to rename yet, so the edit only waits. The update then fails for lack of a
    // name, which leaves nothing for Commit to store.
    state->Rename("nobody")->IsTold = true;
    EXPECT_THROW(state->Update("e", Json::Parse("{}"), "h"), JsonError);
    state->Commit();
    EXPECT_THAT(told.Take(), IsEmpty());

    // The edit was told before this, so the answer is taken to know of it: the name is "Anna", not
    // "nobody", and the hash is kept.
    state->OnAsked("e");
    state->Update("e", Json::Parse(R"({"name":"Anna"})"), "h");
    state->Update("f", Json::Parse(R"({"name":"Ben"})"), std::nullopt);
    EXPECT_EQ(state->GetRemote("e")->Name, "Anna");
    EXPECT_THAT(told.Take(), IsEmpty());
    state->Commit();
    // With nothing new since the first Commit, this one neither saves nor raises Changed.
    state->Commit();
    // One record holds the server's parts of all events, which is why it is saved for the default
    // event and not for "e" or "f".
    const std::string both = R"({"Events":{"e":{"Local":null,"Remote":{"name":"Anna"},"Hash":"h"},)"
                             R"("f":{"Local":null,"Remote":{"name":"Ben"},"Hash":null}}})";
    EXPECT_THAT(told.Take(), ElementsAre("local/profile for default: " + both, "changed"));

    auto restored = Make<ProfileState>();
    restored->Restore(Json::Parse(both));
    EXPECT_THAT(restored->EventIds(), ElementsAre("e", "f"));
    EXPECT_EQ(restored->GetStateHash("e"), "h");
    // This record has its hash under "StateHash" instead of "Hash". The data is read but the hash
    // isn't, so the next sync can't skip the update as already known.
    auto older = Make<ProfileState>();
    older->Restore(Json::Parse(R"({"Events":{"e":{"Local":null,"Remote":{"name":"Anna"},"StateHash":"h"}}})"));
    EXPECT_EQ(older->GetRemote("e")->Name, "Anna");
    EXPECT_EQ(older->GetStateHash("e"), std::nullopt) << "Older versions may have left something out.";
    restored->Rename("Clara");
    EXPECT_EQ(restored->GetRemote("e")->Name, "Clara");
    restored->RemoveEvent("e");
    EXPECT_EQ(restored->GetRemote("e"), nullptr);
}

// The server was asked before the player changed something, and answers with the state of that time.
TEST(RemoteFeatureStateTests, AnOldAnswerUndoesNoEdit) {
    auto state = Make<ProfileState>();
    state->Restore(nullptr);
    // The server says "Anna" each time, so another name in the result comes from an edit that
    // still applies. A "-" means that the edited data has no hash.
    const auto answer = [&](const char* hash) {
        state->Update("e", Json::Parse(R"({"name":"Anna"})"), hash);
        state->Commit();
        return state->GetRemote("e")->Name + " " + state->GetStateHash("e").value_or("-");
    };
    const auto ben = state->Rename("Ben");
    EXPECT_EQ(answer("h1"), "Ben -") << "Also if it is the first one.";
    state->OnAsked("e");
    EXPECT_EQ(answer("h2"), "Ben -") << "The server hasn't heard of it yet.";
    // What counts is whether the edit was told when the server was asked. Here it is told just
    // after, so h3 still gets the edit; once h3 is taken over, the edit is dropped and h4 stands.
    state->OnAsked("e");
    ben->IsTold = true;
    EXPECT_EQ(answer("h3"), "Ben -") << "Now it has, but not when it was asked.";
    EXPECT_EQ(answer("h4"), "Anna h4") << "The next one counts.";
    state->Rename("Clara")->IsTold = true;
    state->OnAsked("e");
    EXPECT_EQ(answer("h5"), "Anna h5");
    const auto dora = state->Rename("Dora");
    const auto eve = state->Rename("Eve");
    // Edits are forgotten one by one: with Dora gone, Eve is still applied to h6.
    state->Refuse(dora);
    EXPECT_EQ(answer("h6"), "Eve -") << "Only the refused one is forgotten.";
    state->Refuse(eve);
    EXPECT_EQ(answer("h7"), "Anna h7");
}

TEST(RemoteFeatureStateTests, ThePartOfTheGameIsStoredApart) {
    auto state = Make<InvitesState>();
    state->Restore(nullptr);
    Told told(*state);
    // The game's part is saved at once, without a Commit, and only for its own event. The server's
    // part is left null in this record.
    state->SetLocal("e", {3});
    const std::string local = R"({"Events":{"e":{"Local":{"Friends":3},"Remote":null,"Hash":null}}})";
    EXPECT_THAT(told.Take(), ElementsAre("invites for e: " + local, "changed"));
    state->Update("e", Json::Parse(R"({"name":"Anna"})"), "h");
    state->Commit();
    const std::string remote = R"({"Events":{"e":{"Local":null,"Remote":{"name":"Anna"},"Hash":"h"}}})";
    EXPECT_THAT(told.Take(), ElementsAre("local/invites: " + remote, "changed"));

    auto restored = Make<InvitesState>();
    restored->Restore(Json::Parse(local));
    EXPECT_EQ(restored->GetLocal("e")->Friends, 3);
    EXPECT_EQ(restored->GetRemote("e"), nullptr) << "On a new device, until the next sync.";
    restored->RestoreAuxiliary(Json::Parse(remote));
    EXPECT_EQ(restored->GetRemote("e")->Name, "Anna");

    // Both records are saved without a Commit, the server's first, and Changed is raised once for
    // the two.
    state->RemoveEvent("e");
    EXPECT_THAT(told.Take(),
                ElementsAre(R"(local/invites: {"Events":{}})", R"(invites for e: {"Events":{}})", "changed"));
}

TEST(RemoteFeatureStateTests, IsOneObjectForAll) {
    ContainerBuilder builder;
    // Were there an object for each interface, the sync would update one that the feature never
    // reads.
    RegisterRemoteFeatureState<ProfileState>(builder);
    auto scope = builder.Build();
    auto profile = scope->Resolve<ProfileState>();
    EXPECT_EQ(scope->Resolve<IFeatureState>().get(), profile.get());
    EXPECT_EQ(scope->Resolve<IRemoteFeatureStateSyncTarget>().get(), profile.get());
    scope->Dispose();
}

}  // namespace Kavo::Core
