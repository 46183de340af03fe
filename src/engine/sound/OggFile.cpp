/*
 * Decodes Ogg Vorbis sound held in memory, by way of vorbisfile. Open hands the library callbacks
 * that read, seek and tell within the Reader's own string. After that the format and the length
 * can be asked at once, while Decode runs through the stream to its end.
 */
#include "engine/sound/OggFile.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <bit>

struct OggFile::Reader {
    std::string Bytes;
    size_t At = 0;
    OggVorbis_File File;

    static size_t Read(void* to, size_t size, size_t count, void* self) {
        auto& reader = *static_cast<Reader*>(self);
        // The copy stops at the end of the bytes, so 0 comes back there, which the library takes
        // as the end.
        size_t read = reader.Bytes.copy(static_cast<char*>(to), size * count, reader.At);
        reader.At += read;
        return read / size;
    }
    static int Seek(void* self, ogg_int64_t offset, int from) {
        auto& reader = *static_cast<Reader*>(self);
        size_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? reader.At : reader.Bytes.size();
        // At stays between 0 and the size, as string::copy throws when it is to start past the
        // end.
        reader.At = size_t(std::clamp<int64_t>(int64_t(base) + offset, 0, int64_t(reader.Bytes.size())));
        return 0;
    }
    static long Tell(void* self) { return long(static_cast<Reader*>(self)->At); }
};

std::unique_ptr<OggFile> OggFile::Open(std::string bytes) {
    auto reader = std::make_unique<Reader>();
    reader->Bytes = std::move(bytes);
    ov_callbacks callbacks{Reader::Read, Reader::Seek, nullptr, Reader::Tell};
    // The library keeps the reader's address for its callbacks; moving the unique_ptr afterwards
    // leaves the reader itself in place.
    if (ov_open_callbacks(reader.get(), &reader->File, nullptr, 0, callbacks) != 0) return nullptr;
    return std::unique_ptr<OggFile>(new OggFile(std::move(reader)));
}

OggFile::OggFile(std::unique_ptr<Reader> reader) : _reader(std::move(reader)) {}
OggFile::~OggFile() { ov_clear(&_reader->File); }

int OggFile::Channels() const { return ov_info(&_reader->File, 0)->channels; }
int OggFile::Rate() const { return int(ov_info(&_reader->File, 0)->rate); }
double OggFile::Seconds() const { return ov_time_total(&_reader->File, -1); }

std::string OggFile::Decode() {
    constexpr bool IsBigEndian = std::endian::native == std::endian::big;
    std::string samples;
    char piece[16384];
    // ov_read gives 0 at the end and a negative number on an error; either ends the loop, and what
    // was decoded so far is returned.
    for (long size; (size = ov_read(&_reader->File, piece, sizeof piece, IsBigEndian, 2, true, nullptr)) > 0;) {
        samples.append(piece, size_t(size));
    }
    return samples;
}
