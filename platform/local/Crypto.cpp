#include "platform/Crypto.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/param_build.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include <stdexcept>

namespace Platform {
namespace {
template <auto Free> struct Frees {
    template <class T> void operator()(T* handle) const { Free(handle); }
};
template <class T, auto Free> using Handle = std::unique_ptr<T, Frees<Free>>;

void Check(bool worked, const char* what) {
    if (!worked) throw std::runtime_error(string(what) + " failed");
}
const unsigned char* Raw(span<const std::byte> bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* Raw(Bytes& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}
Bytes Digest(const EVP_MD* kind, span<const std::byte> content) {
    Bytes digest(std::size_t(EVP_MD_get_size(kind)));
    Check(EVP_Digest(content.data(), content.size(), Raw(digest), nullptr, kind, nullptr), "a digest");
    return digest;
}
Bytes Cipher(bool encrypt, span<const std::byte> key, span<const std::byte> vector, span<const std::byte> content) {
    const EVP_CIPHER* kind = key.size() == 16   ? EVP_aes_128_cbc()
                             : key.size() == 24 ? EVP_aes_192_cbc()
                             : key.size() == 32 ? EVP_aes_256_cbc()
                                                : nullptr;
    if (!kind || vector.size() != 16) throw std::invalid_argument("AES takes keys of 16, 24 or 32 bytes");
    Handle<EVP_CIPHER_CTX, &EVP_CIPHER_CTX_free> cipher(EVP_CIPHER_CTX_new());
    Bytes result(content.size() + 16);
    int length = 0, rest = 0;
    Check(EVP_CipherInit_ex(cipher.get(), kind, nullptr, Raw(key), Raw(vector), encrypt) &&
              EVP_CipherUpdate(cipher.get(), Raw(result), &length, Raw(content), int(content.size())) &&
              EVP_CipherFinal_ex(cipher.get(), Raw(result) + length, &rest),
          encrypt ? "encryption" : "decryption");
    result.resize(std::size_t(length + rest));
    return result;
}
} // namespace

Bytes RandomBytes(std::size_t count) {
    Bytes bytes(count);
    Check(RAND_bytes(Raw(bytes), int(count)) == 1, "drawing random bytes");
    return bytes;
}
string NewIdentifier() {
    return ToHex(RandomBytes(16));
}

string ToHex(span<const std::byte> bytes) {
    string text;
    for (std::byte byte : bytes)
        for (int digit : {int(byte) >> 4, int(byte) & 15}) text += "0123456789abcdef"[digit];
    return text;
}
string ToBase64(span<const std::byte> bytes) {
    string text((bytes.size() + 2) / 3 * 4 + 1, 0); // the library ends it with a zero
    text.resize(
        std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Raw(bytes), int(bytes.size()))));
    return text;
}
Bytes FromBase64(string_view text) {
    static constexpr string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    if (text.size() % 4) throw std::invalid_argument("this is no Base64 text");
    Bytes bytes;
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::size_t digit = i < text.size() - padding ? digits.find(text[i]) : 0;
        if (digit == string_view::npos) throw std::invalid_argument("this is no Base64 text");
        bits = bits << 6 | std::uint32_t(digit);
        if (i % 4 == 3)
            for (int shift : {16, 8, 0}) bytes.push_back(std::byte(bits >> shift));
    }
    bytes.resize(bytes.size() - padding);
    return bytes;
}

Bytes Sha256(span<const std::byte> content) {
    return Digest(EVP_sha256(), content);
}
Bytes Md5(span<const std::byte> content) {
    return Digest(EVP_md5(), content);
}
Bytes HmacSha1(span<const std::byte> key, span<const std::byte> message) {
    Bytes digest(20);
    Check(HMAC(EVP_sha1(), key.data(), int(key.size()), Raw(message), message.size(), Raw(digest), nullptr), "signing");
    return digest;
}
Bytes EncryptAes(span<const std::byte> key, span<const std::byte> vector, span<const std::byte> content) {
    return Cipher(true, key, vector, content);
}
Bytes DecryptAes(span<const std::byte> key, span<const std::byte> vector, span<const std::byte> content) {
    return Cipher(false, key, vector, content);
}
Bytes EncryptRsa(span<const std::byte> modulus, span<const std::byte> exponent, span<const std::byte> message) {
    Handle<BIGNUM, &BN_free> n(BN_bin2bn(Raw(modulus), int(modulus.size()), nullptr));
    Handle<BIGNUM, &BN_free> e(BN_bin2bn(Raw(exponent), int(exponent.size()), nullptr));
    Handle<OSSL_PARAM_BLD, &OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, n.get());
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, e.get());
    Handle<OSSL_PARAM, &OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    Handle<EVP_PKEY_CTX, &EVP_PKEY_CTX_free> maker(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* made = nullptr;
    Check(EVP_PKEY_fromdata_init(maker.get()) == 1 &&
              EVP_PKEY_fromdata(maker.get(), &made, EVP_PKEY_PUBLIC_KEY, parameters.get()) == 1,
          "reading the public key");
    Handle<EVP_PKEY, &EVP_PKEY_free> key(made);
    Handle<EVP_PKEY_CTX, &EVP_PKEY_CTX_free> cipher(EVP_PKEY_CTX_new(key.get(), nullptr));
    std::size_t length = 0;
    Check(EVP_PKEY_encrypt_init(cipher.get()) == 1 &&
              EVP_PKEY_CTX_set_rsa_padding(cipher.get(), RSA_PKCS1_OAEP_PADDING) == 1 &&
              EVP_PKEY_encrypt(cipher.get(), nullptr, &length, Raw(message), message.size()) == 1,
          "encryption");
    Bytes result(length);
    Check(EVP_PKEY_encrypt(cipher.get(), Raw(result), &length, Raw(message), message.size()) == 1, "encryption");
    result.resize(length);
    return result;
}
} // namespace Platform
