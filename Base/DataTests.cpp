/*
 * Compares small data types with known answers. Each test stands alone, without a fixture. Most go
 * from a value to its text and back, then try texts that must be refused, where the parsers return
 * no value instead of throwing. Several expected values fix a format that others can read, such as
 * the digests and the Base64 texts.
 */
#include <gtest/gtest.h>

#include "Base/Crypto.h"
#include "Base/Guid.h"
#include "Base/HeaderMap.h"
#include "Base/Random.h"
#include "Base/Uri.h"

// The small kinds of data, which need a few checks each.
namespace Base {
namespace {

TEST(Collections, KeepTheirOrder) {
    OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}, {"c", 3}};
    map["b"] = 4;
    map.erase("a");
    // Erasing gave up the old place, so "a" now comes last, while "b" kept its own when its value
    // was replaced.
    map["a"] = 5;
    EXPECT_EQ(Json::Write(map), R"({"b":4,"c":3,"a":5})");
    EXPECT_TRUE(map.contains(std::string_view("c")));
}

TEST(HeaderMap, IgnoresCaseAndKeepsOrder) {
    HeaderMap headers{{"Accept", "a"}, {"X-Id", "1"}, {"accept", "b"}};
    EXPECT_EQ(headers.Get("ACCEPT"), "a");
    EXPECT_EQ(headers.GetAll("accept"), (std::vector<std::string>{"a", "b"}));
    // One entry is left, in the place of the first match; the later "accept" goes.
    headers.Set("ACCEPT", "c");
    EXPECT_EQ(headers, (HeaderMap{{"ACCEPT", "c"}, {"X-Id", "1"}}));
    headers.Remove("accept");
    EXPECT_FALSE(headers.Has("Accept"));
}

TEST(Random, SameSeedSameDraws) {
    // Stored and shared seeds rely on these very numbers.
    Random random(42);
    // Braces evaluate from left to right, so the draws happen in this order.
    std::vector<int> draws{random.Next(100), random.Next(100), random.Next(-5, 5), random.Next(1'000'000)};
    EXPECT_EQ(draws, (std::vector{8, 37, 1, 924692}));
    EXPECT_NE(Random().Next(std::numeric_limits<int>::max()), Random().Next(std::numeric_limits<int>::max()));

    EXPECT_EQ(random.Next(0), 0);
    EXPECT_EQ(random.Next(7, 7), 7);
    EXPECT_THROW(random.Next(-1), ArgumentError);
    std::array<int, 3> counts{};
    for (int i = 0; i < 30'000; i++) {
        // The upper end is excluded: -1, 0 and 1 become the indexes 0 to 2, and at() throws for
        // anything else.
        counts.at(static_cast<std::size_t>(random.Next(-1, 2) + 1))++;
        auto number = random.NextFloat(2, 3);
        ASSERT_TRUE(number >= 2 && number <= 3);
        // The distance between these ends, 2^32 - 1, doesn't fit an int.
        random.Next(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    }
    // Each value is expected 10,000 times with a standard deviation of about 82, so 400 leaves
    // almost no room for chance.
    EXPECT_NEAR(counts[0], 10'000, 400);
    EXPECT_NEAR(counts[2], 10'000, 400);
}

TEST(Guid, TextsAndJson) {
    auto guid = Guid::New();
    EXPECT_NE(guid, Guid::New());
    // Behind 8 digits, a hyphen, 4 digits and a hyphen stands the version, 4 for random ones.
    EXPECT_EQ(guid.Text()[14], '4');
    EXPECT_EQ(Guid::Parse(guid.Text()), guid);
    EXPECT_EQ(Guid::Parse(Text::Upper(guid.Digits())), guid);
    // Empty, one digit short, a letter that is no hex digit, and the right length with misplaced
    // hyphens.
    for (const char* text : {"", "123e4567-e89b-42d3-a456-42661417400", "123e4567-e89b-42d3-a456-42661417400g",
                             "123e4567e89b-42d3-a456-4266-14174000"}) {
        EXPECT_EQ(Guid::Parse(text), std::nullopt);
    }
    std::map<Guid, int> map{{guid, 1}};
    EXPECT_EQ((Json::Read<std::map<Guid, int>>(Json::Write(map))), map);
}

TEST(Uri, Parts) {
    auto uri = Uri::Parse("HTTPS://Api.Example.com/v1/a%20b?x=1&y=a+b%26&x=&z#part");
    EXPECT_EQ(uri.Host, "api.example.com");
    EXPECT_EQ(uri.Port, 443);
    EXPECT_EQ(uri.Path, "/v1/a%20b");
    EXPECT_EQ(uri.QueryValue("y"), "a b&");
    // Text() writes one form: lower-case scheme and host, a space as %20 and "=" even behind an
    // empty value.
    EXPECT_EQ(uri.Text(), "https://api.example.com/v1/a%20b?x=1&y=a%20b%26&x=&z=#part");
    for (const char* text : {"ws://[::1]:8080/a", "http://127.0.0.1:81", "game://shop?id=7", "file:///a/b"}) {
        EXPECT_EQ(Uri::Parse(text).Text(), text);
    }
    // What stands before the "@" is user information, not the host.
    EXPECT_EQ(Uri::Parse("http://good.com:80@evil.com/").Host, "evil.com");
    for (const char* text :
         {"", "example.com", "http://", "http://a:b/", "http://a:70000", "http://a b/", "http://a\n/", "http://[::1",
          "http://evil.com\\@good.com/", "http://[abc]/", "http://[[::1]/"}) {
        EXPECT_EQ(Uri::TryParse(text), std::nullopt) << text;
    }
    EXPECT_EQ(Uri::Encode("aé /~"), "a%C3%A9%20%2F~");
    EXPECT_EQ(Uri::EncodeForm("a b+"), "a+b%2B");
    // With false, "+" stays as it is, and so does the unfinished "%4".
    EXPECT_EQ(Uri::Decode("%41+%4", false), "A+%4");
}

TEST(Crypto, DigestsAndTexts) {
    EXPECT_EQ(Crypto::Hex(Crypto::Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Crypto::Hex(Crypto::Sha256("")), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    for (auto [bytes, text] :
         {std::pair("", ""), std::pair("a", "YQ=="), std::pair("ab", "YWI="), std::pair("a\xFF~", "Yf9+")}) {
        EXPECT_EQ(Crypto::Base64(bytes), text);
        EXPECT_EQ(Crypto::FromBase64(text), bytes);
    }
    // In order: two wrong lengths, too much padding, padding in the middle, a line break, and
    // padding alone.
    for (const char* text : {"YQ=", "YQ", "Y===", "YQ==YQ==", "Y\nQ=", "===="}) {
        EXPECT_EQ(Crypto::FromBase64(text), std::nullopt) << text;
    }
}

TEST(Crypto, Aes) {
    std::string key(32, 'k');
    for (std::size_t size : {0, 15, 16, 1000}) {
        std::string plain(size, 'p');
        auto encrypted = Crypto::EncryptAes(plain, key);
        // The vector comes first, and full blocks get a whole block of padding: 15 bytes give 32,
        // 16 give 48.
        EXPECT_EQ(encrypted.size(), 16 + (size / 16 + 1) * 16);
        EXPECT_NE(encrypted, Crypto::EncryptAes(plain, key));
        EXPECT_EQ(Crypto::DecryptAes(encrypted, key), plain);
        // Without its last byte, the input no longer consists of whole blocks; for empty text it
        // is also below the minimum of 32.
        EXPECT_THROW(Crypto::DecryptAes(encrypted.substr(0, encrypted.size() - 1), key), InvalidOperationError);
    }
    EXPECT_THROW(Crypto::DecryptAes("", key), InvalidOperationError);
    EXPECT_THROW(Crypto::EncryptAes("", "short"), ArgumentError);
}

}  // namespace
}  // namespace Base
