/*
 * Holds one text, described so that generic code finds it by name.
 */
#pragma once

namespace Halcy::Payments {

struct UuidDto {
    std::string Uuid;
};
BOOST_DESCRIBE_STRUCT(UuidDto, (), (Uuid))

}  // namespace Halcy::Payments
