/*
 * Tests which targets a logger reaches at each level, and what happens to loggers when the
 * configuration changes. The fixture's logger is made from _config before that has a target, and
 * Add extends the same configuration later. The targets that Note makes share the list _notes, so
 * its order shows the order of the calls across targets.
 */
#include <gmock/gmock.h>

#include "Libraries/Annalo/Annalo.h"

namespace Annalo {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Records its own name with each message.
class Noted : public Target {
public:
    Noted(std::string name, std::vector<std::string>& notes) : _name(std::move(name)), _notes(notes) {}
    // Passes on the bare message, so the notes don't depend on a formatter.
    void Write(const Entry& entry, const IFormatter&) override { Write(entry.Message); }
    void Write(std::string_view text) override { _notes.push_back(_name + ":" + std::string(text)); }

private:
    std::string _name;
    std::vector<std::string>& _notes;
};

class Failing : public Target {
    void Write(std::string_view) override { throw IoError("The disk is full."); }
};

class LoggerTests : public testing::Test {
protected:
    void Add(LogLevel min, LogLevel max, Ref<Target> target) {
        // The lambda refers to the arguments of Add and moves `target` away, so it must run before
        // Add returns, and only once.
        _config->Configure([&](LogConfig::Targets& targets) { targets.push_back({min, max, std::move(target)}); });
    }
    Ref<Target> Note(std::string name) { return std::make_shared<Noted>(std::move(name), _notes); }

    std::vector<std::string> _notes;
    Ref<LogConfig> _config = std::make_shared<LogConfig>(std::make_shared<NullFormatter>());
    // Must stay below _config, because members are initialized in the order of their declaration.
    // The manager is gone after this line, while the logger goes on working.
    Logger _log = LogManager(_config).GetLogger("Tests");
};

}  // namespace

TEST_F(LoggerTests, ReachesEachTargetOfItsLevelInTheirOrder) {
    _log.Fatal("nobody listens");
    Add(LogLevel::Debug, LogLevel::Warn, Note("low"));
    // Stands between the two others, so that "high" gets its lines only if an exception doesn't
    // stop the round.
    Add(LogLevel::Trace, LogLevel::Fatal, std::make_shared<Failing>());
    Add(LogLevel::Warn, LogLevel::Error, Note("high"));
    _log.Trace("1");
    _log.Debug("2");
    _log.Warn("3");
    _log.ErrorFormat("{0} of {1}", 4, 5);
    // Both ends of a range count: "3" is a Warn, the upper end of "low" and the lower end of
    // "high", so both note it.
    EXPECT_THAT(_notes, ElementsAre("low:2", "low:3", "high:3", "high:4 of 5"));
}

TEST_F(LoggerTests, LevelsSetForAllOutlastNewTargets) {
    Add(LogLevel::Trace, LogLevel::Fatal, Note("a"));
    EXPECT_TRUE(_log.IsDebugEnabled());
    _config->Configure(LogLevel::Info, LogLevel::Error);
    // Asks for all levels but is held to Info up to Error, so "b" gets "2" and neither "1" nor
    // "3".
    Add(LogLevel::Trace, LogLevel::Fatal, Note("b"));
    EXPECT_FALSE(_log.IsDebugEnabled());
    _log.Debug("1");
    _log.Info("2");
    _log.Fatal("3");
    _config->SetEnabled(false);
    _log.Info("4");
    EXPECT_THAT(_notes, ElementsAre("a:2", "b:2"));
}

TEST_F(LoggerTests, RefusesAnEmptyTagAndAnUnknownLevel) {
    EXPECT_THROW(LogManager::Default()->GetLogger(""), ArgumentError);
    EXPECT_THROW(_log.Log(static_cast<LogLevel>(6), "?"), ArgumentError);
}

TEST_F(LoggerTests, KeepsItsConfigurationWhileThatOfAClassFollowsTheManager) {
    static const ClassLogger OfClass("Class");
    // The manager's configuration is shared by the whole process, so it is put back at the end.
    const auto installed = LogManager::Default()->Config();
    const auto old = std::make_shared<LogConfig>(std::make_shared<NullFormatter>());
    old->Configure(
        [&](LogConfig::Targets& targets) { targets.push_back({LogLevel::Info, LogLevel::Fatal, Note("old")}); });
    LogManager::Init(old);
    const auto early = LogManager::Default()->GetLogger("Early");
    OfClass->Info("1");
    Add(LogLevel::Info, LogLevel::Fatal, Note("new"));
    LogManager::Init(_config);
    early.Info("2");
    OfClass->Info("3");
    LogManager::Init(installed);
    const auto greeting = testing::MatchesRegex(
        "...:>>> LogManager initialized successfully. UTC time: "
        "..., .. ... .... ..:..:.. GMT");
    // Each Init greets the targets of the configuration it installs. `early` still writes to "old"
    // after the second Init, while OfClass, which is older than both, has moved on to "new".
    EXPECT_THAT(_notes, ElementsAre(greeting, "old:1", greeting, "old:2", "new:3"));
}

}  // namespace Annalo
