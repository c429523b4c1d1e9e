// The band that plays the game's music while it is built: band <notes >music
//
// Reads what scripts/score.awk makes of a score, one note a line: instrument, semitones above A4, when it begins, how
// long it is held, how loud (seconds and decibels). Writes 32-bit floats, left and right, 48,000 of each a second.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iostream>
#include <numbers>
#include <random>
#include <string>
#include <utility>
#include <vector>

namespace {

constexpr double Rate = 48000, Turn = 2 * std::numbers::pi;
constexpr double Quiet = 0.1;  // so that all together stay below 1
using Sound = std::vector<float>;

struct Note {
    double frequency, held;
};

// From -1 to 1, the same in every build.
double Chance() {
    static std::minstd_rand generator;
    return 2.0 * generator() / std::minstd_rand::max() - 1;
}

// How much is left after so much of the time in which a tone dies away by 60 dB.
double Fading(double share) { return std::exp(-6.9 * share); }

// Up at the beginning and down around the end of a note that is held.
double Held(const Note& note, double t, double attack, double release) {
    const auto ramp = [](double x) { return x <= 0 ? 0 : x >= 1 ? 1 : x * x * (3 - 2 * x); };
    return ramp(t / attack) * ramp((note.held - t) / release + 0.6);
}

// Takes the edge off: the lower the share, the duller.
class Dull {
public:
    explicit Dull(double share) : _share(share) {}
    double operator()(double in) { return _value += _share * (in - _value); }

private:
    double _share, _value = 0;
};

// A string under the bow, or a reed: a saw whose edge is rounded so far that nothing mirrors at the rate's limit.
class Saw {
public:
    double operator()(double frequency) {
        const double step = frequency / Rate;
        _phase += step;
        _phase -= std::floor(_phase);
        const auto edge = [](double x) { return x < 0 ? (x + 1) * (x + 1) : -(x - 1) * (x - 1); };
        const double before = (_phase - 1) / step, behind = _phase / step;
        return 2 * _phase - 1 - (behind < 1 ? edge(behind) : before > -1 ? edge(before) : 0);
    }

private:
    double _phase = (Chance() + 1) / 2;
};

// ---- the instruments ----

// The finger slides into the note, and trembles when it is long; the bow scratches where it bites.
void Fiddle(const Note& note, Sound& sound) {
    Saw string;
    Dull rosin(0.35);
    const double tremble = 5.4 + 0.4 * Chance(), slide = 25 + 15 * Chance();
    for (size_t i = 0; i < sound.size(); ++i) {
        const double t = double(i) / Rate, wave = std::sin(Turn * tremble * t);
        const double trembling = std::clamp((t - 0.15) / 0.3, 0.0, 1.0);
        const double cents = 15 * trembling * wave - slide * std::exp(-t / 0.025);
        const double swell = 0.85 + 0.15 * std::sin(std::min(t / std::max(note.held, 0.4), 1.0) * Turn / 2);
        const double bow = 0.03 + 0.25 * std::exp(-t / 0.02);
        sound[i] = float((string(note.frequency * std::exp2(cents / 1200)) + bow * rosin(Chance())) *
                         Held(note, t, 0.045, 0.08) * swell * (1 + 0.06 * trembling * wave));
    }
}

// Two reeds a little apart, which beat, and a soft one below. The bellows push at the beginning.
void Box(const Note& note, Sound& sound) {
    Saw reed, other, low;
    Dull wood(0.5);
    const double apart = std::exp2((4.5 + 0.5 * Chance()) / 1200);
    for (size_t i = 0; i < sound.size(); ++i) {
        const double t = double(i) / Rate;
        const double reeds =
            reed(note.frequency / apart) + other(note.frequency * apart) + 0.5 * low(note.frequency / 2);
        sound[i] = float(wood(reeds) * Held(note, t, 0.03, 0.05) * (0.8 + 0.2 * std::exp(-t / 0.12)));
    }
}

// The bend that the finger leaves in the string runs to and fro and loses its edges on the way.
void String(const Note& note, Sound& sound, double rings, double edge, double place, double release) {
    const double period = Rate / note.frequency, delay = period - (1 - edge) / edge;
    const double left = Fading(1 / (note.frequency * rings));
    Dull finger(0.5), loss(edge);
    std::vector<double> line(size_t(period) + 2);
    for (size_t i = 0, size = line.size(); i < sound.size(); ++i) {
        const double back = double(i + size) - delay;
        const auto whole = size_t(back);
        const double part = back - double(whole);
        double& value = line[i % size];
        value = left * loss(line[whole % size] * (1 - part) + line[(whole + 1) % size] * part);
        if (double(i) < period) value += finger((double(i) < period * place ? 1 : 0) - place + 0.2 * Chance());
        sound[i] = float(value * Held(note, double(i) / Rate, 1e-3, release));
    }
}
void Pluck(const Note& note, Sound& sound) { String(note, sound, 2.2, 0.85, 0.17, 2); }
void Bass(const Note& note, Sound& sound) { String(note, sound, 4, 0.3, 0.21, 0.09); }

struct Partial {
    double ratio, loudness, rings;
};
// What is struck: its tones begin higher by that share.
void Struck(const Note& note, Sound& sound, const std::vector<Partial>& partials, double higher) {
    for (const Partial& partial : partials) {
        double phase = 0;
        const auto end = std::min(sound.size(), size_t(partial.rings * Rate));
        for (size_t i = 0; i < end; ++i) {
            const double t = double(i) / Rate;
            phase += Turn * note.frequency * partial.ratio * (1 + higher * std::exp(-t / 0.02)) / Rate;
            sound[i] += float(partial.loudness * std::sin(phase) * Fading(t / partial.rings));
        }
    }
}
void Drum(const Note& note, Sound& sound) {
    Struck(note, sound, {{1, 1, 0.45}, {1.59, 0.5, 0.3}, {2.14, 0.35, 0.22}, {2.65, 0.25, 0.16}, {3.6, 0.15, 0.1}},
           0.3);
    Dull skin(std::min(note.frequency / 900, 1.0));  // nearer the rim it slaps
    for (size_t i = 0; i < Rate * 0.06; ++i) sound[i] += float(3 * skin(Chance()) * Fading(double(i) / Rate / 0.05));
}
void Bell(const Note& note, Sound& sound) {
    Struck(note, sound,
           {{0.5, 0.35, 4.5},
            {1, 0.8, 4},
            {1.003, 0.4, 4},
            {1.19, 0.5, 3},
            {1.5, 0.2, 2},
            {2, 0.7, 2.4},
            {2.51, 0.25, 1.2},
            {3.01, 0.3, 1},
            {4.1, 0.25, 0.6},
            {5.4, 0.15, 0.3}},
           0);
}

// ---- the band ----

// A part of the body that sounds along.
struct Resonance {
    double frequency, width, loudness;

    void AddTo(Sound& sound, const Sound& string) const {
        const double turn = Turn * frequency / Rate, narrow = std::exp(-Turn / 2 * width / Rate);
        const double a = 2 * narrow * std::cos(turn), b = narrow * narrow, in = loudness * (1 - b) / 2;
        double last = 0, secondLast = 0;
        for (size_t i = 2; i < string.size(); ++i) {
            const double value = in * (string[i] - string[i - 2]) + a * last - b * secondLast;
            secondLast = std::exchange(last, value);
            sound[i] += float(value);
        }
    }
};

struct Instrument {
    const char* name;
    void (*play)(const Note&, Sound&);
    double rings;     // seconds beyond the time that a note is held
    double loudness;  // so that equal gains in a score leave the tune in front
    double side;      // -1: left
    double direct;    // how much is heard without the body
    std::vector<Resonance> body;
    Sound sound = {};
};
std::vector<Instrument> band = {
    {"fiddle",
     Fiddle,
     0.1,
     0.85,
     -0.3,
     0.1,
     {{275, 40, 0.8},
      {460, 40, 1},
      {545, 50, 1},
      {700, 80, 0.6},
      {900, 100, 0.7},
      {1150, 120, 0.6},
      {1500, 200, 0.7},
      {2000, 300, 1.1},
      {2600, 500, 1.7},
      {3400, 700, 1.4}}},
    {"box", Box, 0.1, 0.63, 0.35, 0.2, {{450, 300, 0.8}, {900, 400, 0.7}, {1700, 700, 0.6}, {2900, 900, 0.3}}},
    {"pluck", Pluck, 1.3, 2.8, 0.5, 0.5, {{240, 60, 0.8}, {420, 80, 0.7}, {800, 200, 0.6}}},
    {"bass", Bass, 0.1, 1.2, 0, 0.6, {{95, 30, 0.6}, {190, 60, 0.6}, {420, 150, 0.4}}},
    {"drum", Drum, 0.45, 1.4, -0.1, 1, {}},
    {"bell", Bell, 4, 1.3, -0.55, 1, {}},
};

void Play(Instrument& instrument, double key, double begin, double held, double decibels) {
    // Nobody plays like a clock.
    begin = std::max(0.0, begin + 0.005 * Chance());
    decibels += Chance();
    Sound note(size_t((held + instrument.rings) * Rate));
    instrument.play({440 * std::exp2(key / 12), held}, note);
    const auto first = size_t(begin * Rate);
    if (instrument.sound.size() < first + note.size()) instrument.sound.resize(first + note.size());
    const double gain = instrument.loudness * std::pow(10, decibels / 20);
    for (size_t i = 0; i < note.size(); ++i) instrument.sound[first + i] += float(gain * note[i]);
}

Sound Mix() {
    Sound mix;
    for (const Instrument& instrument : band) {
        Sound sound = instrument.sound;
        for (float& sample : sound) sample *= float(instrument.direct);
        for (const Resonance& resonance : instrument.body) resonance.AddTo(sound, instrument.sound);
        mix.resize(std::max(mix.size(), 2 * sound.size()));
        const double angle = (instrument.side + 1) * Turn / 8;
        const auto left = float(Quiet * std::cos(angle)), right = float(Quiet * std::sin(angle));
        for (size_t i = 0; i < sound.size(); ++i) mix[2 * i] += left * sound[i], mix[2 * i + 1] += right * sound[i];
    }
    return mix;
}

}  // namespace

int main() {
    std::string name;
    for (double key, begin, held, decibels; std::cin >> name >> key >> begin >> held >> decibels;)
        for (Instrument& instrument : band)
            if (name == instrument.name) Play(instrument, key, begin, held, decibels);
    const Sound mix = Mix();
    return std::fwrite(mix.data(), sizeof(float), mix.size(), stdout) == mix.size() ? 0 : 1;
}
