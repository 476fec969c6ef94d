#include "foundation/math/Vectors.h"

#include <openssl/bn.h>

#include <memory>
#include <stdexcept>

#include "foundation/math/Numerics.h"

Engine::Vec2 MathUtils::Rotate(Engine::Vec2 v, float delta) {
    float sine = std::sin(delta), cosine = std::cos(delta);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

namespace Tovan::MathExtensions {
template <int L> static IVec<L> ToWholes(Vec<L> v, double (*round)(double)) {
    IVec<L> whole;
    for (int i = 0; i < L; ++i) whole[i] = Numerics::ToWhole<int>(round(double(v[i])));
    return whole;
}
IVec<2> Rounded(Vec2 v) {
    return ToWholes<2>(v, std::nearbyint);
}
IVec<3> Rounded(Vec3 v) {
    return ToWholes<3>(v, std::nearbyint);
}
IVec<2> Floored(Vec2 v) {
    return ToWholes<2>(v, std::floor);
}
IVec<3> Floored(Vec3 v) {
    return ToWholes<3>(v, std::floor);
}
IVec<2> Ceiled(Vec2 v) {
    return ToWholes<2>(v, std::ceil);
}
IVec<3> Ceiled(Vec3 v) {
    return ToWholes<3>(v, std::ceil);
}
Vec2 Rotate(Vec2 v, float degrees) {
    return MathUtils::Rotate(v, degrees * radians);
}

Vec3 Position(const Mat4& matrix) {
    return Vec3(matrix[3]);
}
Vec3 Scale(const Mat4& matrix) {
    return {glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])};
}

// ---- whole numbers of any length ----
struct FreeBig {
    void operator()(BIGNUM* number) const { BN_free(number); }
};
using Big = std::unique_ptr<BIGNUM, FreeBig>;
static Big BigFrom(const std::string& digits) {
    BIGNUM* number = nullptr;
    bool isNumber = std::size_t(BN_dec2bn(&number, digits.c_str())) == digits.size() && number;
    Big big(number);
    if (!isNumber) throw std::invalid_argument("no whole number: " + digits);
    return big;
}
static std::string Digits(const BIGNUM& number) {
    std::unique_ptr<char, void (*)(char*)> text(BN_bn2dec(&number), [](char* digits) { OPENSSL_free(digits); });
    return text.get();
}
std::string Multiply(std::string_view val, std::string_view d) {
    std::string digits(d);
    auto point = digits.find('.');
    std::size_t scale = point == digits.npos ? 0 : digits.size() - point - 1;
    if (point != digits.npos) digits.erase(point, 1);
    Big product = BigFrom(std::string(val)), factor = BigFrom(digits);
    Big divisor = BigFrom("1" + std::string(scale, '0'));
    std::unique_ptr<BN_CTX, void (*)(BN_CTX*)> space(BN_CTX_new(), BN_CTX_free);
    BN_mul(product.get(), product.get(), factor.get(), space.get());
    BN_div(product.get(), nullptr, product.get(), divisor.get(), space.get());
    return Digits(*product);
}
std::string LerpTo(std::string_view val, std::string_view v2, std::string_view d) {
    Big from = BigFrom(std::string(val)), way = BigFrom(std::string(v2));
    BN_sub(way.get(), way.get(), from.get());
    way = BigFrom(Multiply(Digits(*way), d));
    BN_add(from.get(), from.get(), way.get());
    return Digits(*from);
}
} // namespace Tovan::MathExtensions
