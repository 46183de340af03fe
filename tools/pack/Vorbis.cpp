#include "Vorbis.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <stdexcept>

namespace {

class Encoder {
public:
    Encoder(int channels, int rate) : _channels(channels) {
        constexpr float Quality = 0.4f;
        vorbis_info_init(&_info);
        if (vorbis_encode_init_vbr(&_info, channels, rate, Quality) != 0) throw std::runtime_error("can't be encoded");
        vorbis_analysis_init(&_state, &_info);
        vorbis_block_init(&_state, &_block);
        ogg_stream_init(&_stream, 1);
        WriteHeaders();
    }
    Encoder(const Encoder&) = delete;
    ~Encoder() {
        ogg_stream_clear(&_stream);
        vorbis_block_clear(&_block);
        vorbis_dsp_clear(&_state);
        vorbis_info_clear(&_info);
    }

    // Samples of 16 bits, the channels in turn. None: the sound is over.
    void Add(std::string_view samples) {
        int count = int(samples.size()) / 2 / _channels;
        float** sides = vorbis_analysis_buffer(&_state, count);
        for (int i = 0; i < count * _channels; ++i) {
            int16_t sample;
            std::memcpy(&sample, &samples[size_t(i) * 2], 2);
            sides[i % _channels][i / _channels] = float(sample) / 32768;
        }
        vorbis_analysis_wrote(&_state, count);
        for (ogg_packet packet; vorbis_analysis_blockout(&_state, &_block) == 1;) {
            vorbis_analysis(&_block, &packet);
            ogg_stream_packetin(&_stream, &packet);
            WritePages(ogg_stream_pageout);
        }
    }

    std::string File;

private:
    void WriteHeaders() {
        vorbis_comment comment;
        vorbis_comment_init(&comment);
        ogg_packet headers[3];
        vorbis_analysis_headerout(&_state, &comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&_stream, &header);
        vorbis_comment_clear(&comment);
        WritePages(ogg_stream_flush);
    }

    void WritePages(int (*take)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; take(&_stream, &page) != 0;) {
            File.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
            File.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
        }
    }

    int _channels;
    vorbis_info _info;
    vorbis_dsp_state _state;
    vorbis_block _block;
    ogg_stream_state _stream;
};

}  // namespace

std::string CompressWave(std::string_view wave) {
    constexpr size_t ChannelsAt = 22, RateAt = 24, SamplesAt = 44, BytesAtATime = 16384;
    uint32_t rate;
    std::memcpy(&rate, &wave[RateAt], sizeof rate);
    Encoder encoder(wave[ChannelsAt], int(rate));
    for (size_t at = SamplesAt; at < wave.size(); at += BytesAtATime) encoder.Add(wave.substr(at, BytesAtATime));
    encoder.Add({});
    return std::move(encoder.File);
}
