#include "Backend/Service.h"

// The pages that the game opens in the browser.
namespace Backend {

namespace {

Answer Page(const std::string& title, const std::string& content) {
    Answer page;
    page.Headers.Set("Content-Type", "text/html; charset=utf-8");
    page.Body = "<!doctype html><meta name=viewport content='width=device-width'><title>" + title + "</title><h1>" +
                title + "</h1>" + content;
    return page;
}

// The action isn't escaped: a player's id in it has to be checked with KnownPlayer().
std::string Button(const std::string& action, const std::string& text) {
    return "<form method=post action='" + action + "'><button>" + text + "</button></form>";
}

std::string KnownPlayer(const Call& call, const std::string& id) {
    if (id.find_first_not_of("0123456789abcdef") != std::string::npos || call.AllPlayers().CredentialsOf(id).empty()) {
        throw Refusal(404, "not_found", "There is no such player.");
    }
    return id;
}

Answer ShowSupport(const Call& call) {
    const auto player = call.Http.QueryValue("user_id").value_or("");
    std::string content = "<p>How can we help you?</p>";
    if (!player.empty() && call.AllPlayers().IsDeleted(KnownPlayer(call, player))) {
        content += Button("/support/restore/" + player, "Bring my account back");
    }
    return Page("Support", content);
}

Answer Restore(const Call& call) {
    call.AllPlayers().SetDeleted(KnownPlayer(call, call.PathParts.at(0)), false);
    return Page("Welcome back", "<p>Start the game again.</p>");
}

Answer AskToDelete(const Call& call) {
    return Page("Delete your account",
                "<p>All your progress will be lost.</p>" +
                    Button("/delete-account/" + KnownPlayer(call, call.PathParts.at(0)), "Delete my account"));
}

Answer Delete(const Call& call) {
    call.AllPlayers().SetDeleted(KnownPlayer(call, call.PathParts.at(0)), true);
    return Page("Your account is deleted", "<p>Changed your mind? Ask our support.</p>");
}

const Service pages({
    {"GET", "/terms-service/", Access::Anybody,
     [](const Call&) { return Page("Terms of service", "<p>Play fair, and have fun.</p>"); }},
    {"GET", "/privacy-notice/", Access::Anybody,
     [](const Call&) { return Page("Privacy notice", "<p>What you play stays on this machine.</p>"); }},
    {"GET", "/responsible_gaming", Access::Anybody,
     [](const Call&) { return Page("Play responsibly", "<p>Take a break now and then.</p>"); }},
    {"GET", "/store/apps/details", Access::Anybody,
     [](const Call&) { return Page("The store", "<p>There is no newer version yet.</p>"); }},
    {"GET", "/support", Access::Anybody, &ShowSupport},
    {"POST", "/support/restore/*", Access::Anybody, &Restore},
    {"GET", "/delete-account/*", Access::Anybody, &AskToDelete},
    {"POST", "/delete-account/*", Access::Anybody, &Delete},
});

}  // namespace

}  // namespace Backend
