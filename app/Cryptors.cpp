#include "app/Cryptors.h"

#include "platform/Crypto.h"

using Platform::AsBytes, Platform::AsText;

namespace Tovan::Helper {
namespace {
Bytes KeyBytes(string_view key) {
    string ascii;
    for (char c : key)
        if ((c & 0xC0) != 0x80) ascii += c & 0x80 ? '?' : c; // one for each letter
    auto bytes = AsBytes(ascii);
    return {bytes.begin(), bytes.end()};
}
} // namespace

AbstractCryptor::AbstractCryptor(string_view key) : Key(KeyBytes(key)) {}
string AbstractCryptor::Wrap(span<const std::byte> data) {
    return Platform::ToBase64(Encrypt(data));
}
Bytes AbstractCryptor::Unwrap(string_view text, std::size_t least) {
    Bytes data = Decrypt(Platform::FromBase64(text));
    if (data.size() < least) throw std::out_of_range("an encrypted value that is too short");
    return data;
}

Bytes SimpleCryptor::Encrypt(span<const std::byte> data) {
    Bytes result(data.begin(), data.end());
    for (std::size_t i = 0; i < result.size(); ++i) result[i] ^= Key.at(i % std::max<std::size_t>(Key.size(), 1));
    return result;
}
StandardCryptor::StandardCryptor(string_view key) : AbstractCryptor(key), vector(Platform::RandomBytes(16)) {}
Bytes StandardCryptor::Encrypt(span<const std::byte> data) {
    return Platform::EncryptAes(Key, vector, data);
}
Bytes StandardCryptor::Decrypt(span<const std::byte> data) {
    return Platform::DecryptAes(Key, vector, data);
}

string CryptoUtils::Base64Encode(string_view text) {
    return Platform::ToBase64(AsBytes(text));
}
string CryptoUtils::Base64Decode(string_view text) {
    return AsText(Platform::FromBase64(text));
}
string CryptoUtils::Sha256Hash(string_view text) {
    return Platform::ToHex(Platform::Sha256(AsBytes(text)));
}
string CryptoUtils::MD5(span<const std::byte> content) {
    return Platform::ToBase64(Platform::Md5(content));
}
string CryptoUtils::Sign(span<const std::byte> key, span<const std::byte> message) {
    return Platform::ToBase64(Platform::HmacSha1(key, message));
}
string CryptoUtils::Sign(string_view message) {
    return Sign(AsBytes(SessionKey), AsBytes(message));
}
Bytes CryptoUtils::EncryptRSA(span<const std::byte> message) {
    return Platform::EncryptRsa(Platform::FromBase64(PublicKey.modulus), Platform::FromBase64(PublicKey.exponent),
                                message);
}
void CryptoUtils::CreateSessionKey() {
    SessionKey = GenerateRandomString(16);
}
string CryptoUtils::GenerateRandomString(int length) {
    if (length <= 0) throw std::invalid_argument("Expected nonce to have positive length");
    constexpr string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    static_assert(alphabet.size() == 64);
    string text;
    while (true) // a byte above 63 is left out: every letter has the same chance
        for (std::byte byte : Platform::RandomBytes(16)) {
            if (std::size_t(byte) < alphabet.size()) text += alphabet[std::size_t(byte)];
            if (text.size() == std::size_t(length)) return text;
        }
}
} // namespace Tovan::Helper
