#include "foundation/Secured.h"

#include "engine/objects/Time.h"
#include "engine/types/Format.h"
#include "foundation/math/Numerics.h"

namespace Tovan {
template <class Key> static Key RandomBytes() {
    std::uint64_t sum = 0;
    for (std::size_t i = 0; i < sizeof(Key); ++i) sum += std::uint64_t(Engine::Random::Value() * 255) << (8 * i);
    return Key(sum);
}
int64_t SecuredDouble::RandomKey() {
    return RandomBytes<int64_t>();
}
int SecuredInt::RandomKey() {
    return RandomBytes<int>();
}

// ---- units ----
static const SecuredDouble::Unit veryBig{0, "(VeryBIG)"}, noUnit{};
static double PowerOf(double value) {
    return std::floor(std::log10(std::abs(value)));
}
static SecuredDouble::Unit UnitByThousands(double value, std::span<const string> names) {
    double index = std::trunc(PowerOf(value) / 3);
    if (!(index >= 0)) return noUnit;
    return index < double(names.size()) ? SecuredDouble::Unit{int(index) * 3, names[std::size_t(index)]} : veryBig;
}
SecuredDouble::Unit SecuredDouble::Unit0::Find(double value) {
    static const std::vector<string> units = [] {
        std::vector<string> names{"", "k", "m", "b", "t"};
        for (char first = 'a'; first <= 'z'; ++first)
            for (char second = first; second <= 'z' && names.size() < 120; ++second) names.push_back({first, second});
        return names;
    }();
    return UnitByThousands(value, units);
}
SecuredDouble::Unit SecuredDouble::Unit1::Find(double value) {
    static const string units[] = {"", "K", "M", "B", "T"};
    double power = PowerOf(value);
    if (power < 15) return UnitByThousands(value, units);
    return power < 309 ? Unit{int(power), "e" + std::to_string(int(power))} : veryBig;
}
SecuredDouble::Unit SecuredDouble::Unit2::Find(double value) {
    static const string Signs[] = {"",  "k",  "m",  "b",  "t",  "q",  "Q",  "s",  "S",  "o",  "n", "d",
                                   "u", "Du", "Tr", "Qu", "Qi", "Sx", "Sp", "Oc", "No", "Vi", "Ce"};
    return UnitByThousands(value, Signs);
}
void SecuredDouble::SetUnit(int table) {
    _unitFinder = table == 0 ? &Unit0::Find : table == 1 ? &Unit1::Find : &Unit2::Find;
}

// ---- texts and conversions ----
string SecuredDouble::ToString(const Unit& unit, string_view format) const {
    double value = Value();
    if (!std::isfinite(value)) return "Infinity or NaN";
    return Engine::ToText(value / std::pow(10.0, unit.exponent), format.empty() ? "0.#" : format) + unit.name;
}
string SecuredFloat::ToString(string_view format) const {
    return Engine::ToText(Value(), format);
}
string SecuredInt::ToString(string_view format) const {
    return Engine::ToText(Value(), format);
}
string SecuredLong::ToString(string_view format) const {
    return Engine::ToText(Value(), format);
}
int SecuredDouble::AsInt() const {
    return Numerics::ToWhole<int>(Value());
}
int64_t SecuredDouble::AsLong() const {
    return Numerics::ToWhole<int64_t>(Value());
}

SecuredInt::SecuredInt(string_view serialized) {
    auto at = serialized.find('@');
    if (at == serialized.npos) return;
    string_view word = serialized.substr(at + 1);
    auto savedKey = Engine::ParseNumber<int>(serialized.substr(0, at));
    auto savedWord = Engine::ParseNumber<int>(word.substr(0, word.find('@')));
    if (!savedKey || !savedWord) return;
    key = *savedKey;
    masked = Word(*savedWord);
}
string SecuredInt::ToSerializedString() const {
    return std::to_string(key) + "@" + std::to_string(int(masked));
}

// Data gives the number itself; what is saved are the key and the word.
template <class T> static void DescribeSecured(Engine::TypeBuilder<T>& type) {
    type.Field("key", &T::key).Field("masked", &T::masked).Property("Value", &T::Value);
}
void SecuredDouble::Describe(Engine::TypeBuilder<SecuredDouble>& type) {
    DescribeSecured(type);
}
void SecuredFloat::Describe(Engine::TypeBuilder<SecuredFloat>& type) {
    DescribeSecured(type);
}
void SecuredInt::Describe(Engine::TypeBuilder<SecuredInt>& type) {
    DescribeSecured(type);
}
void SecuredLong::Describe(Engine::TypeBuilder<SecuredLong>& type) {
    DescribeSecured(type);
}
REGISTER_TYPE(SecuredDouble);
REGISTER_TYPE(SecuredFloat);
REGISTER_TYPE(SecuredInt);
REGISTER_TYPE(SecuredLong);
} // namespace Tovan
