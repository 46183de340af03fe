#pragma once
#include <memory>
#include <string>

// A compressed sound. Its length is known at once; decoding takes its time, and may be done on any one thread.
class OggFile {
public:
    static std::unique_ptr<OggFile> Open(std::string bytes);  // none when they are no such file
    ~OggFile();

    int Channels() const;
    int Rate() const;
    double Seconds() const;
    std::string Decode();  // all samples, of 16 bits, the channels in turn

private:
    struct Reader;
    explicit OggFile(std::unique_ptr<Reader> reader);
    std::unique_ptr<Reader> _reader;
};
