#pragma once

namespace Tovan::Kz {
// Values from afar, for the switches of GlobalVar. The first value that a device applies stays there for good.
struct RemoteFlags {
    static void SetDefaults();
    static void SetConfigVariable(); // after every successful fetch
};
} // namespace Tovan::Kz
