#include "engine/data/Codec.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <istream>
#include <memory>
#include <numeric>

static const size_t MaxUnpacked = 256 << 20;

static const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

static unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

std::string Codec::Hex(std::string_view bytes) {
    std::string text;
    for (unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::optional<std::string> Codec::FromHex(std::string_view text) {
    if (text.size() % 2) return std::nullopt;
    std::string bytes;
    int value = 0;
    for (size_t i = 0; i < text.size(); i++) {
        size_t digit = std::string_view("0123456789abcdefABCDEF").find(text[i]);
        if (digit == std::string_view::npos) return std::nullopt;
        value = value * 16 + static_cast<int>(digit < 16 ? digit : digit - 6);
        if (i % 2) {
            bytes += static_cast<char>(value);
            value = 0;
        }
    }
    return bytes;
}

std::string Codec::Base64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);  // the library adds a zero
    text.resize(EVP_EncodeBlock(Raw(text), Raw(bytes), static_cast<int>(bytes.size())));
    return text;
}

std::optional<std::string> Codec::FromBase64(std::string_view text) {
    std::string clean;
    for (char c : text) {
        if (c != ' ' && c != '\t' && c != '\r' && c != '\n') clean += c;
    }
    if (clean.empty()) return "";
    size_t end = clean.find_last_not_of('=') + 1;
    size_t filled = clean.size() - end;
    if (clean.size() % 4 || filled > 2 || clean.find('=') < end) return std::nullopt;
    std::string bytes(clean.size() / 4 * 3, 0);
    int size = EVP_DecodeBlock(Raw(bytes), Raw(std::string_view(clean)), static_cast<int>(clean.size()));
    if (size < 0) return std::nullopt;
    bytes.resize(size - filled);
    return bytes;
}

static std::string Digest(std::string_view bytes, const EVP_MD* kind) {
    std::string digest(EVP_MAX_MD_SIZE, 0);
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), Raw(digest), &size, kind, nullptr);
    digest.resize(size);
    return digest;
}

std::string Codec::Md5(std::string_view bytes) { return Digest(bytes, EVP_md5()); }

std::string Codec::Md5(std::istream& stream) {
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> state(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit(state.get(), EVP_md5());
    char piece[1 << 16];
    while (stream.read(piece, sizeof piece).gcount() > 0) EVP_DigestUpdate(state.get(), piece, size_t(stream.gcount()));
    std::string digest(size_t(EVP_MD_get_size(EVP_md5())), 0);
    EVP_DigestFinal(state.get(), Raw(digest), nullptr);
    return digest;
}

std::string Codec::Sha1(std::string_view bytes) { return Digest(bytes, EVP_sha1()); }
std::string Codec::Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }

bool Codec::IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature) {
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Raw(publicKey), publicKey.size()), EVP_PKEY_free);
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return key && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(check.get(), Raw(signature), signature.size(), Raw(bytes), bytes.size()) == 1;
}

static std::optional<std::string> Cipher(bool isEncrypting, const EVP_CIPHER* kind, std::string_view bytes,
                                         std::string_view key, std::string_view vector) {
    if (key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(kind)) ||
        vector.size() != static_cast<size_t>(EVP_CIPHER_get_iv_length(kind))) {
        return std::nullopt;
    }
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, 0);
    int size = 0;
    int rest = 0;
    bool isGood = EVP_CipherInit_ex(context.get(), kind, nullptr, Raw(key), Raw(vector), isEncrypting) &&
                  EVP_CipherUpdate(context.get(), Raw(result), &size, Raw(bytes), static_cast<int>(bytes.size())) &&
                  EVP_CipherFinal_ex(context.get(), Raw(result) + size, &rest);
    if (!isGood) return std::nullopt;
    result.resize(size + rest);
    return result;
}

std::optional<std::string> Codec::EncryptAes256Cbc(std::string_view bytes, std::string_view key,
                                                   std::string_view vector) {
    return Cipher(true, EVP_aes_256_cbc(), bytes, key, vector);
}

std::optional<std::string> Codec::DecryptAes256Cbc(std::string_view bytes, std::string_view key,
                                                   std::string_view vector) {
    return Cipher(false, EVP_aes_256_cbc(), bytes, key, vector);
}

std::optional<std::string> Codec::EncryptAes128Ecb(std::string_view bytes, std::string_view key) {
    return Cipher(true, EVP_aes_128_ecb(), bytes, key, "");
}

std::optional<std::string> Codec::DecryptAes128Ecb(std::string_view bytes, std::string_view key) {
    return Cipher(false, EVP_aes_128_ecb(), bytes, key, "");
}

std::string Codec::Rc4(std::string_view bytes, std::string_view key) {
    std::string result(bytes);
    if (key.empty()) return result;
    unsigned char state[256];
    std::iota(state, state + 256, 0);
    unsigned char j = 0;
    for (int i = 0; i < 256; i++) {
        j += state[i] + static_cast<unsigned char>(key[i % key.size()]);
        std::swap(state[i], state[j]);
    }
    unsigned char i = 0;
    j = 0;
    for (char& byte : result) {
        j += state[++i];
        std::swap(state[i], state[j]);
        byte ^= static_cast<char>(state[static_cast<unsigned char>(state[i] + state[j])]);
    }
    return result;
}

static const int GzipFormat = MAX_WBITS + 16;

std::string Codec::Gzip(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY);
    std::string result(deflateBound(&stream, bytes.size()), 0);
    stream.next_in = const_cast<unsigned char*>(Raw(bytes));
    stream.avail_in = static_cast<unsigned>(bytes.size());
    stream.next_out = Raw(result);
    stream.avail_out = static_cast<unsigned>(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

std::optional<std::string> Codec::Gunzip(std::string_view bytes) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipFormat) != Z_OK) return std::nullopt;
    stream.next_in = const_cast<unsigned char*>(Raw(bytes));
    stream.avail_in = static_cast<unsigned>(bytes.size());
    std::string result;
    int state = Z_OK;
    while (state == Z_OK && result.size() < MaxUnpacked) {
        size_t size = result.size();
        result.resize(std::max<size_t>(size * 2, 4096));
        stream.next_out = Raw(result) + size;
        stream.avail_out = static_cast<unsigned>(result.size() - size);
        state = inflate(&stream, Z_NO_FLUSH);
        result.erase(result.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (state != Z_STREAM_END) return std::nullopt;
    return result;
}
