#include "engine/data/Codec.h"

#include <doctest/doctest.h>
#include <sstream>

using namespace Codec;

TEST_CASE("digests, ciphers and encodings give the known results") {
    std::string key = *FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
    std::string vector = *FromHex("000102030405060708090A0B0C0D0E0F");
    std::string block = *FromHex("6bc1bee22e409f96e93d7e117393172a");
    std::string shortKey = *FromHex("2b7e151628aed2a6abf7158809cf4f3c");
    struct {
        std::string got;
        const char* wanted;
    } cases[] = {
        {Hex(Md5("")), "d41d8cd98f00b204e9800998ecf8427e"},
        {Hex(Md5("The quick brown fox jumps over the lazy dog")), "9e107d9d372bb6826bd81d3542a419d6"},
        {Hex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d"},
        {Base64("f") + Base64("fo") + Base64("foo") + Base64(""), "Zg==Zm8=Zm9v"},
        {Hex(EncryptAes256Cbc(block, key, vector)->substr(0, 16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6"},
        {Hex(EncryptAes128Ecb(block, shortKey)->substr(0, 16)), "3ad77bb40d7a3660a89ecaf32466ef97"},
        {Hex(Rc4("Plaintext", "Key")), "bbf316e8d940af0ad3"},
    };
    for (auto& [got, wanted] : cases) CHECK(got == std::string(wanted));
}

TEST_CASE("what was encoded is decoded, and what is broken gives nothing") {
    std::string key(32, 'k');
    std::string vector(16, 'v');
    for (std::string bytes : {std::string(), std::string("a\0b", 3), std::string(16, 'x'), std::string(100000, 'y')}) {
        CHECK(FromHex(Hex(bytes)) == bytes);
        CHECK(FromBase64(Base64(bytes)) == bytes);
        CHECK(Rc4(Rc4(bytes, "k"), "k") == bytes);
        CHECK(DecryptAes256Cbc(*EncryptAes256Cbc(bytes, key, vector), key, vector) == bytes);
        CHECK(DecryptAes128Ecb(*EncryptAes128Ecb(bytes, vector), vector) == bytes);
        CHECK(Gunzip(Gzip(bytes)) == bytes);
        CHECK_FALSE(Gunzip(Gzip(bytes).substr(0, 15)));
    }
    CHECK(FromBase64("Zm9v\r\n Zg==") == "foof");
    for (const char* text : {"Zg=", "Z===", "Zg==Zg==", "Z!==", "Zm9vZ"}) CHECK_FALSE(FromBase64(text));
    for (const char* text : {"abc", "xy"}) CHECK_FALSE(FromHex(text));
    CHECK_FALSE(EncryptAes256Cbc("a", "short", vector));
    CHECK_FALSE(DecryptAes256Cbc("no whole block", key, vector));
    CHECK_FALSE(DecryptAes256Cbc(std::string(32, 'x'), key, vector));
    CHECK_FALSE(Gunzip("no gzip stream"));
    std::string damaged = Gzip("some bytes");
    damaged[damaged.size() - 6] ^= 1;
    CHECK_FALSE(Gunzip(damaged));
}

TEST_CASE("a signature holds for its key and its bytes alone") {
    const std::string key = *FromBase64("2hlBaQxTZclx//fuU5kdZ7/w65QvgpjfdJAjz3PbpzU=");
    const std::string signature =
        *FromBase64("XhBD4vVMC5e+X2YY6qg7wWLckVZiZoFLZXFE6KCYtdXQy88S91cElcWW6xSJNHURBsvpP3hNEiaNDgxUyTpLBA==");
    CHECK(IsSignedBy(key, "new code of A", signature));
    CHECK_FALSE(IsSignedBy(key, "new code of B", signature));
    CHECK_FALSE(IsSignedBy(std::string(32, 'k'), "new code of A", signature));
    for (auto& broken : {std::string(), signature.substr(1)}) CHECK_FALSE(IsSignedBy(key, "new code of A", broken));
    CHECK_FALSE(IsSignedBy("", "new code of A", signature));
}

TEST_CASE("the digest of a stream is that of its bytes") {
    for (size_t size : {0, 5, 65'536, 200'000}) {
        std::istringstream stream(std::string(size, 'x'));
        CHECK(Codec::Md5(stream) == Codec::Md5(std::string(size, 'x')));
    }
}
