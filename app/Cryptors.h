#pragma once
#include <cstring>

#include "platform/Platform.h"

namespace Tovan::Helper {
using Platform::Bytes;
using std::string, std::string_view, std::int64_t, std::span;

// Turns bytes into others and back, and wraps that in Base64 texts. Numbers go as their little-endian bytes.
class AbstractCryptor {
public:
    explicit AbstractCryptor(string_view key); // ASCII
    virtual ~AbstractCryptor() = default;
    virtual Bytes Encrypt(span<const std::byte> data) = 0;
    virtual Bytes Decrypt(span<const std::byte> data) = 0;

    string Encrypt(string_view text) { return Wrap(Platform::AsBytes(text)); }
    string Encrypt(const char* text) { return Encrypt(string_view(text)); }
    template <class T>
    requires std::is_arithmetic_v<T> string Encrypt(T value) { return Wrap(std::as_bytes(span(&value, 1))); }
    string Decrypt(string_view text) { return Platform::AsText(Unwrap(text, 0)); }
    int DecryptInt(string_view text) { return DecryptNumber<int>(text); }
    int64_t DecryptLong(string_view text) { return DecryptNumber<int64_t>(text); }
    float DecryptFloat(string_view text) { return DecryptNumber<float>(text); }
    double DecryptDouble(string_view text) { return DecryptNumber<double>(text); }
    bool DecryptBool(string_view text) { return DecryptNumber<char>(text) != 0; }

protected:
    const Bytes Key;

private:
    string Wrap(span<const std::byte> data);
    Bytes Unwrap(string_view text, std::size_t least);
    template <class T> T DecryptNumber(string_view text) {
        T value;
        std::memcpy(&value, Unwrap(text, sizeof value).data(), sizeof value);
        return value;
    }
};

// Hides values from a curious eye, no more: each byte XOR the key, which starts anew with every call.
class SimpleCryptor : public AbstractCryptor {
public:
    using AbstractCryptor::AbstractCryptor, AbstractCryptor::Encrypt, AbstractCryptor::Decrypt;
    Bytes Encrypt(span<const std::byte> data) override;
    Bytes Decrypt(span<const std::byte> data) override { return Encrypt(data); }
};
// AES with a vector that lives as long as this object: only it reads what it wrote.
class StandardCryptor : public AbstractCryptor {
public:
    explicit StandardCryptor(string_view key);
    using AbstractCryptor::Encrypt, AbstractCryptor::Decrypt;
    Bytes Encrypt(span<const std::byte> data) override;
    Bytes Decrypt(span<const std::byte> data) override;

private:
    const Bytes vector;
};

struct CryptoUtils {
    struct RsaKey {
        string modulus, exponent; // Base64
    };
    static inline RsaKey PublicKey;
    static inline string SessionKey;

    static string Base64Encode(string_view text), Base64Decode(string_view text);
    static string Sha256Hash(string_view text);
    static string MD5(span<const std::byte> content);
    static string Sign(span<const std::byte> key, span<const std::byte> message);
    static string Sign(string_view message); // with the session's key
    static Bytes EncryptRSA(span<const std::byte> message);
    static void CreateSessionKey();
    static string GenerateRandomString(int length);
};
} // namespace Tovan::Helper
