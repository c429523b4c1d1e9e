/*
 * Hands out a clip's sound piece by piece as 16-bit samples, copied from memory or unpacked by the
 * Vorbis library on the way. Seek sets the moment, and each Read goes on where the last one
 * stopped. A result shorter than asked for means the end or a failure. The reader shares ownership
 * of the data, so it does not need the clip after construction.
 */
#include "runtime/audio/SoundReader.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>

#include "runtime/core/Log.h"

// The library reads the packed bytes as if they were a file.
struct SoundReader::Unpacker {
    explicit Unpacker(std::shared_ptr<const std::string> packed) : bytes(std::move(packed)) {
        // No close call is given, because the shared pointer frees the bytes.
        const ov_callbacks calls{&Read, &Seek, nullptr, &Tell};
        // The library reads and seeks during this call already, so bytes and at must be set
        // before.
        isOpen = ov_open_callbacks(this, &file, nullptr, 0, calls) == 0;
        if (!isOpen) Log::Error("A sound cannot be unpacked");
    }
    ~Unpacker() {
        if (isOpen) ov_clear(&file);
    }
    // The library keeps this object's address for its calls, so a copy would still read through
    // the old one.
    Unpacker(const Unpacker&) = delete;
    Unpacker& operator=(const Unpacker&) = delete;

    static size_t Read(void* to, size_t size, size_t count, void* self) {
        auto& [bytes, at, isOpen, file] = *static_cast<Unpacker*>(self);
        // Seek never lets the place pass the end, so this difference cannot wrap round.
        const size_t length = std::min(size * count, bytes->size() - at);
        std::memcpy(to, bytes->data() + at, length);
        at += length;
        // Counts whole items, as fread does.
        return length / std::max<size_t>(size, 1);
    }
    static int Seek(void* self, ogg_int64_t offset, int from) {
        auto& [bytes, at, isOpen, file] = *static_cast<Unpacker*>(self);
        const size_t begin = from == SEEK_SET ? 0 : from == SEEK_CUR ? at : bytes->size();
        const ogg_int64_t place = ogg_int64_t(begin) + offset;
        // The very end is allowed, which the library uses to find the length.
        if (place < 0 || place > ogg_int64_t(bytes->size())) return -1;
        at = size_t(place);
        return 0;
    }
    static long Tell(void* self) { return long(static_cast<Unpacker*>(self)->at); }

    std::shared_ptr<const std::string> bytes;
    size_t at = 0;
    bool isOpen = false;
    OggVorbis_File file{};
};

SoundReader::SoundReader(const AudioClip& clip, bool isMixed)
    : _channels(clip._channels),
      _rate(clip._rate),
      _isMixed(isMixed && clip._channels == 2),
      _samples(clip._samples),
      _unpacker(clip._packed ? std::make_unique<Unpacker>(clip._packed) : nullptr) {}
SoundReader::~SoundReader() = default;

void SoundReader::Seek(float seconds) {
    const auto moment = size_t(std::max(seconds, 0.f) * float(_rate));
    // Samples of the channels alternate: moment 100 in stereo is sample 200. Beyond the end it
    // stays at the end, which ReadPlain's subtraction relies on.
    if (_samples) _at = std::min(moment * size_t(_channels), _samples->size());
    else if (_unpacker->isOpen) ov_pcm_seek(&_unpacker->file, ogg_int64_t(moment));
}

// Fills as much as there is.
void SoundReader::ReadPlain(std::vector<int16_t>& samples) {
    size_t filled = 0;
    if (_samples) {
        filled = std::min(samples.size(), _samples->size() - _at);
        std::copy_n(_samples->begin() + ptrdiff_t(_at), filled, samples.begin());
        _at += filled;
    } else if (_unpacker->isOpen)
        while (filled < samples.size()) {
            int part = 0;
            // One call may give less than asked, hence the loop. The numbers ask for low byte
            // first, two bytes a sample, signed.
            const long bytes = ov_read(&_unpacker->file, reinterpret_cast<char*>(&samples[filled]),
                                       int((samples.size() - filled) * 2), 0, 2, 1, &part);
            // Zero is the end, below zero an error; what was filled so far is kept.
            if (bytes <= 0) break;
            filled += size_t(bytes) / 2;
        }
    samples.resize(filled);
}

std::vector<int16_t> SoundReader::Read(size_t moments) {
    std::vector<int16_t> samples(moments * size_t(_channels));
    ReadPlain(samples);
    if (!_isMixed) return samples;
    // Works in place, as writing never overtakes reading: 100 and 300 become 200. The sum is an
    // int, so two loud samples do not overflow.
    for (size_t i = 0; i + 1 < samples.size(); i += 2) samples[i / 2] = int16_t((samples[i] + samples[i + 1]) / 2);
    samples.resize(samples.size() / 2);
    return samples;
}
