#pragma once

#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>

// Digests, ciphers and encodings of bytes. What can't be decoded gives nothing.
namespace Codec {

std::string Hex(std::string_view bytes);  // lower case
std::optional<std::string> FromHex(std::string_view text);
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // blanks and line ends are skipped

std::string Md5(std::string_view bytes);   // the digest's 16 bytes
std::string Md5(std::istream& stream);     // of all that is left in it, piece by piece
std::string Sha1(std::string_view bytes);  // 20 bytes
std::string Sha256(std::string_view bytes);

// Whether the owner of that key has signed the bytes, by Ed25519.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature);

// AES with PKCS#7 padding. A key of the wrong length gives nothing too.
std::optional<std::string> EncryptAes256Cbc(std::string_view bytes, std::string_view key, std::string_view vector);
std::optional<std::string> DecryptAes256Cbc(std::string_view bytes, std::string_view key, std::string_view vector);
std::optional<std::string> EncryptAes128Ecb(std::string_view bytes, std::string_view key);
std::optional<std::string> DecryptAes128Ecb(std::string_view bytes, std::string_view key);

std::string Rc4(std::string_view bytes, std::string_view key);  // both ways

std::string Gzip(std::string_view bytes);
std::optional<std::string> Gunzip(std::string_view bytes);  // up to 256 MB

}  // namespace Codec
