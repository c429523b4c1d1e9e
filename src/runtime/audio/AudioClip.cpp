/*
 * Registers the Ogg files under "sounds" as clips, and makes a clip either from plain samples or
 * from packed bytes, of which just a few header fields are read.
 */
#include "runtime/audio/AudioClip.h"

#include "runtime/core/Log.h"

namespace {

uint64_t Number(const std::string& bytes, size_t at, size_t size) {
    uint64_t value = 0;
    // Lowest byte first: 0x44, 0xAC gives 0xAC44, which is 44100. Bytes past the end count as
    // zero.
    for (size_t i = 0; i < size && at + i < bytes.size(); ++i) value |= uint64_t(uint8_t(bytes[at + i])) << 8 * i;
    return value;
}

const int entered =
    (Resources::AddKind<AudioClip>("sounds", ".ogg",
                                   [](const std::filesystem::path& file, const std::string&) {
                                       auto clip = AudioClip::FromFile(Resources::ReadBytes(file).value_or(""));
                                       if (!clip) Log::Error(file.string() + " is no sound that can be played");
                                       return clip;
                                   }),
     0);

}  // namespace

// Needs at least one channel, as it divides by them: 6 samples in stereo are 3 moments.
AudioClip::AudioClip(int channels, int rate, std::vector<int16_t> samples)
    : _channels(channels),
      _rate(rate),
      _moments(samples.size() / size_t(channels)),
      _samples(std::make_shared<std::vector<int16_t>>(std::move(samples))) {}

// The first page tells the kind of sound, the last one its length. Opening hundreds of files for that takes too long.
std::unique_ptr<AudioClip> AudioClip::FromFile(std::string bytes) {
    const size_t last = bytes.rfind("OggS");
    // A page header with one segment takes 28 bytes, then the Vorbis header begins. If the last
    // page is also the first, there is no sound behind it.
    if (!bytes.starts_with("OggS") || bytes.find("\x01vorbis") != 28 || last == 0) return nullptr;
    std::unique_ptr<AudioClip> clip(new AudioClip());
    clip->_channels = int(Number(bytes, 39, 1));
    clip->_rate = int(Number(bytes, 40, 4));
    clip->_moments = size_t(Number(bytes, last + 6, 8));
    if (clip->_channels < 1 || clip->_channels > 2 || clip->_rate < 1) return nullptr;
    // Moved only now, because the fields above are read from it.
    clip->_packed = std::make_shared<std::string>(std::move(bytes));
    return clip;
}
