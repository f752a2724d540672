/*
 * Makes link data from the JSON that the attribution service tells. The ten sub values are looked
 * up in the document itself and then in its "click_event", while the address comes from
 * "click_event" alone. If there is no address, one is made by writing the whole document as a
 * query.
 */
#include "Kavo/Core/Attribution/DeepLinkData.h"

#include "Base/Uri.h"

namespace Kavo::Core {

// A string is taken as it is, since written as JSON it would get quotes; anything else is written
// as JSON, so 5 gives "5".
static std::string TextOf(const JsonValue& value) {
    return value.is_string() ? std::string(value.get_string()) : Json::Write(value);
}

static std::string TextAt(const boost::json::object& data, std::string_view key) {
    const auto* value = data.if_contains(key);
    return value && !value->is_null() ? TextOf(*value) : "";
}

// "a=1&b.c=2" for a document within another.
static void AppendQuery(std::string& query, const boost::json::object& data, const std::string& prefix) {
    for (const auto& [key, value] : data) {
        // The prefix was encoded on the way down, so only the new key is encoded here.
        const auto name = prefix + Uri::Encode(key);
        if (const auto* inner = value.if_object()) {
            AppendQuery(query, *inner, name + ".");
        } else if (!value.is_null()) {
            query += (query.empty() ? "" : "&") + name + "=" + Uri::Encode(TextOf(value));
        }
    }
}

DeepLinkData DeepLinkData::CreateFound(std::string deepLinkValue, const boost::json::object& data, bool isDeferred) {
    DeepLinkData link{.DeepLinkValue = std::move(deepLinkValue), .IsDeferred = isDeferred};
    const auto* inner = data.if_contains("click_event");
    // Anything but an object counts as an empty one, so the lookups below need no check.
    const auto click = inner && inner->is_object() ? inner->get_object() : boost::json::object();
    for (std::size_t i = 0; i < link.DeepLinkSubValues.size(); i++) {
        // The keys count from 1 and the array from 0, so index 9 reads deep_link_sub10.
        const auto key = "deep_link_sub" + Text::From(i + 1);
        link.DeepLinkSubValues[i] = TextAt(data, key);
        if (link.DeepLinkSubValues[i].empty()) {
            link.DeepLinkSubValues[i] = TextAt(click, key);
        }
    }
    link.Link = TextAt(click, "link");
    if (link.Link.empty()) {
        std::string query;
        AppendQuery(query, data, "");
        link.Link = "kavoplay://generated_params?" + query;
    }
    return link;
}

}  // namespace Kavo::Core
