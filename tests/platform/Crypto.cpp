#include "platform/Crypto.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>

using namespace Platform;

TEST(Crypto, DigestsOfThePublishedExamples) {
    EXPECT_EQ(ToHex(Sha256(AsBytes("abc"))), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(Md5(AsBytes("abc"))), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(HmacSha1(AsBytes("Jefe"), AsBytes("what do ya want for nothing?"))),
              "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
}
TEST(Crypto, Base64) {
    std::pair<string, string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xFE", "//4="}};
    for (auto& [plain, text] : cases) {
        EXPECT_EQ(ToBase64(AsBytes(plain)), text);
        EXPECT_EQ(AsText(FromBase64(text)), plain);
    }
    for (const char* bad : {"Zg=", "Zg", "Z===", "Zm9v!", "=m9v", "Zm 9"}) EXPECT_ANY_THROW(FromBase64(bad)) << bad;
}
TEST(Crypto, CiphersGoBothWays) {
    Bytes vector(16);
    for (std::size_t size : {16, 24, 32})
        for (const string& text : {string(), string("exactly 16 bytes"), string(100, 'x')}) {
            Bytes key = RandomBytes(size), hidden = EncryptAes(key, vector, AsBytes(text));
            EXPECT_EQ(hidden.size(), text.size() / 16 * 16 + 16);
            EXPECT_EQ(AsText(DecryptAes(key, vector, hidden)), text);
        }
    EXPECT_ANY_THROW(EncryptAes(Bytes(15), vector, {}));
    EXPECT_ANY_THROW(DecryptAes(Bytes(16), vector, AsBytes("no whole block")));
}
TEST(Crypto, RsaReachesTheHolderOfTheKey) {
    EVP_PKEY* key = EVP_RSA_gen(1024);
    auto part = [&](const char* name) {
        BIGNUM* number = nullptr;
        EVP_PKEY_get_bn_param(key, name, &number);
        Bytes bytes(std::size_t(BN_num_bytes(number)));
        BN_bn2bin(number, reinterpret_cast<unsigned char*>(bytes.data()));
        BN_free(number);
        return bytes;
    };
    Bytes hidden = EncryptRsa(part(OSSL_PKEY_PARAM_RSA_N), part(OSSL_PKEY_PARAM_RSA_E), AsBytes("secret"));
    EVP_PKEY_CTX* reader = EVP_PKEY_CTX_new(key, nullptr);
    EVP_PKEY_decrypt_init(reader);
    EVP_PKEY_CTX_set_rsa_padding(reader, RSA_PKCS1_OAEP_PADDING);
    unsigned char plain[128];
    std::size_t length = sizeof plain;
    ASSERT_EQ(EVP_PKEY_decrypt(reader, plain, &length, reinterpret_cast<unsigned char*>(hidden.data()), hidden.size()),
              1);
    EXPECT_EQ(string(reinterpret_cast<char*>(plain), length), "secret");
    EVP_PKEY_CTX_free(reader);
    EVP_PKEY_free(key);
}
TEST(Crypto, IdentifiersDiffer) {
    string one = NewIdentifier();
    EXPECT_EQ(one.size(), 32u);
    EXPECT_EQ(one.find_first_not_of("0123456789abcdef"), string::npos);
    EXPECT_NE(one, NewIdentifier());
}
