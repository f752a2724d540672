/*
 * Checks that messages unpack to their text one after another, that earlier text stays usable
 * until Reset(), and that damaged or overlong input is refused. Packer plays the peer, with one
 * deflate stream for all its messages.
 */
#include "Base/Inflater.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include "Base/Compression.h"
#include "Base/Errors.h"

namespace Base {

// Packs messages as a peer does that lets each refer to those before.
class Packer {
public:
    Packer() { deflateInit2(&_stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY); }
    ~Packer() { deflateEnd(&_stream); }
    std::string Pack(std::string text, int flush = Z_SYNC_FLUSH) {
        // Leaves room for the flush as well, so that a single deflate() call can write everything.
        std::string packed(deflateBound(&_stream, text.size()) + 16, '\0');
        _stream.next_in = reinterpret_cast<Bytef*>(text.data());
        _stream.avail_in = text.size();
        _stream.next_out = reinterpret_cast<Bytef*>(packed.data());
        _stream.avail_out = packed.size();
        deflate(&_stream, flush);
        packed.resize(packed.size() - _stream.avail_out);
        return packed;
    }

private:
    z_stream _stream{};
};

TEST(Inflater, MessagesReferToThoseBefore) {
    Inflater inflater;
    Packer packer;
    std::string text = "a text that is long enough to be worth a reference";
    EXPECT_EQ(inflater.Inflate(packer.Pack(text), 1000), text);
    auto second = packer.Pack(text);
    // The text has 50 characters; its repetition is mostly a reference and takes fewer than 25
    // bytes.
    EXPECT_LT(second.size(), text.size() / 2);
    EXPECT_EQ(inflater.Inflate(second, 1000), text);
    EXPECT_EQ(inflater.Inflate(packer.Pack(""), 1000), "");
    std::string large(3 << 20, 'x');
    // A result as long as the limit is allowed. It fills exactly 192 pieces of 16 KiB, so the loop
    // has to go round once more after the last.
    EXPECT_EQ(inflater.Inflate(packer.Pack(large), large.size()), large);

    auto third = packer.Pack("xxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx");
    inflater.Reset();
    // The third message refers to the text before it, which the reset has dropped.
    EXPECT_THROW(inflater.Inflate(third, 1000), IoError);
}

TEST(Inflater, AFinalBlockEndsOnlyItsMessage) {
    Inflater inflater;
    std::string text = "a text that is long enough to be worth a reference";
    const std::string padding("\0\0\xff\xff", 4);
    EXPECT_EQ(inflater.Inflate(Compression::Deflate(text) + padding, 1000), text);
    EXPECT_EQ(inflater.Inflate(Compression::Deflate("next") + padding, 1000), "next");
    // The next message may still refer to the text before.
    Packer packer;
    // The packed result is dropped; this only gives the packer the same past text that the
    // inflater has from its two messages.
    packer.Pack(text + "next");
    EXPECT_EQ(inflater.Inflate(packer.Pack(text), 1000), text);
}

TEST(Inflater, RefusesWhatIsDamagedOrTooLong) {
    Inflater inflater;
    EXPECT_THROW(inflater.Inflate("\xff\xff\xff", 1000), IoError);
    inflater.Reset();
    auto bomb = Compression::Deflate(std::string(10 << 20, '\0'));
    EXPECT_LT(bomb.size(), 20'000u);
    // Under 20000 bytes would grow to 10 MiB, so the limit of 1 MiB ends the work early.
    EXPECT_THROW(inflater.Inflate(bomb, 1 << 20), IoError);
    inflater.Reset();
    EXPECT_EQ(inflater.Inflate(Compression::Deflate("fine"), 4), "fine");
}

}  // namespace Base
