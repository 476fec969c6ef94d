#pragma once
#include "engine/types/EnumNames.h"

namespace Tovan::Kz {
// What the player can upgrade. Saves hold the numbers.
enum class UpgradableAttribute {
    CHARACTER_SPEED = 0,
    CHARACTER_POWER = 1,
    CHARACTER_DIG_SPEED = 2,
    BAG = 3,               // pieces that the player can carry
    TICKET_EMPLOYEE = 101, // above 0: somebody sells the tickets
    WORKER_NUMBER = 201,
    WORKER_POWER = 202,
    VISITOR_TIME = 301, // seconds between two waves
    TICKET = 302,       // from display value to ticket price
    VIP_RATE = 303,
    VIP_TIP_VALUE = 304, // share of the ticket price
    AD_BOOST_VALUE = 401,
    AD_BOOST_DURATION = 402,
    REDUCE_CHARGING_TIME = 403, // share
};
constexpr auto& Names(UpgradableAttribute) {
    using enum UpgradableAttribute;
    return Engine::namesOf<CHARACTER_SPEED, CHARACTER_POWER, CHARACTER_DIG_SPEED, BAG, TICKET_EMPLOYEE, WORKER_NUMBER,
                           WORKER_POWER, VISITOR_TIME, TICKET, VIP_RATE, VIP_TIP_VALUE, AD_BOOST_VALUE,
                           AD_BOOST_DURATION, REDUCE_CHARGING_TIME>;
}
} // namespace Tovan::Kz
