/*
 * Reads instruments from a text file and synthesises their notes. ReadInstruments fills Instrument
 * values by way of the tables Fields and Waves. PlayNote adds a note to a stereo buffer, player by
 * player: a wave, string or noise gets breath, filter, envelope and a place between left and
 * right. Pitch, filter and envelope are worked out anew every SlowStep samples, and chance comes
 * from the seed alone, so the same arguments add the same sound.
 */
#include "content_builder/Instrument.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "content_builder/SourceText.h"

namespace content {

namespace {

constexpr double Pi = std::numbers::pi;
// This is 19845 Hz, a little under half the sample rate, where the tangent in Filter::Set would
// grow without bound.
constexpr double HighestFrequency = 0.45 * SamplesPerSecond;
constexpr size_t SlowStep = 16;  // in samples
constexpr double VibratoPerSecond = 5.3, VibratoDelay = 0.25;

struct Field {
  const char* name;
  double Instrument::*value;
  double least, most;
};
// Times start at 0.001 because they are divided by. At most nine players keep seed * 16 + player
// in PlayNote apart from the numbers of the next seed.
constexpr Field Fields[] = {
    {"attack", &Instrument::attack, 0.001, 5}, {"decay", &Instrument::decay, 0.001, 20},
    {"sustain", &Instrument::sustain, 0, 1},   {"release", &Instrument::release, 0.001, 10},
    {"ratio", &Instrument::ratio, 0, 32},      {"depth", &Instrument::depth, 0, 20},
    {"fade", &Instrument::fade, 0.001, 20},    {"players", &Instrument::players, 1, 9},
    {"spread", &Instrument::spread, 0, 100},   {"cutoff", &Instrument::cutoff, 0, 100},
    {"opening", &Instrument::opening, 0, 100}, {"vibrato", &Instrument::vibrato, 0, 200},
    {"slide", &Instrument::slide, -60, 60},    {"slidetime", &Instrument::slideTime, 0.001, 10},
    {"breath", &Instrument::breath, 0, 1},     {"octave", &Instrument::octave, -4, 4},
    {"volume", &Instrument::volume, 0, 4},
};
constexpr std::pair<const char*, Wave> Waves[] = {{"sine", Wave::Sine},     {"triangle", Wave::Triangle},
                                                  {"square", Wave::Square}, {"saw", Wave::Saw},
                                                  {"pluck", Wave::Pluck},   {"noise", Wave::Noise}};

double Cents(double cents) {
  return std::exp2(cents / 1200);
}

// Rounds the step of a saw wave, so that it holds no false tones.
double SmoothStep(double phase, double step) {
  // A saw jumps from 1 to -1 between turns; this bends both sides to meet at 0. At phase 0 it
  // gives -1, so Saw returns -1 + 1 = 0, and one step away it has faded to 0.
  if (phase < step) return 2 * phase / step - std::pow(phase / step, 2) - 1;
  if (phase > 1 - step) return std::pow((phase - 1) / step, 2) + 2 * (phase - 1) / step + 1;
  return 0;
}

double Saw(double phase, double step) {
  return 2 * phase - 1 - SmoothStep(phase, step);
}

double Shape(Wave wave, double phase, double step) {
  phase -= std::floor(phase);
  switch (wave) {
    case Wave::Triangle:
      return 1 - 4 * std::abs(phase - 0.5);
    case Wave::Saw:
      return Saw(phase, step);
    case Wave::Square:
      // Two saws half a turn apart add up to flat halves: -0.5 - 0.5 = -1 at phase 0.25, and 0.5 +
      // 0.5 = 1 at 0.75.
      return Saw(phase, step) - Saw(std::fmod(phase + 0.5, 1), step);
    default:
      return std::sin(2 * Pi * phase);
  }
}

// A string: a short noise that runs round and loses its highs.
class PluckedString {
 public:
  PluckedString(double frequency, double decay, Noise* noise) {
    // At 441 Hz a round lasts 100 samples: 99 in the buffer, 0.5 from the averaging and 0.5 from
    // _part.
    double length = SamplesPerSecond / frequency - 0.5;  // the averaging below adds half a sample
    _samples.resize(std::max<size_t>(2, static_cast<size_t>(length)));
    _part = length - std::floor(length);
    double last = 0, sum = 0;
    for (double& sample : _samples) sum += sample = last = 0.5 * (last + noise->Next());
    for (double& sample : _samples) sample -= sum / static_cast<double>(_samples.size());
    // The losses of `decay` seconds multiply to 0.001. At 440 Hz and 0.3 s that is 132 rounds,
    // each keeping about 0.949.
    _loss = std::pow(0.001, 1 / (decay * frequency));
  }
  double Next() {
    double& sample = _samples[_at];
    double result = sample, smooth = _loss * 0.5 * (sample + _before);
    _before = sample;
    // What the length lacks to a whole number of samples.
    double delayed = (1 - _part) * smooth + _part * _smoothBefore;
    _smoothBefore = smooth;
    sample = delayed;
    _at = (_at + 1) % _samples.size();
    return 2 * result;
  }

 private:
  std::vector<double> _samples;
  size_t _at = 0;
  double _part, _loss, _before = 0, _smoothBefore = 0;
};

double Envelope(const Instrument& instrument, double time, double length) {
  // After `decay` seconds, exp(-4) or about 2% of the way down to `sustain` is left. The release
  // starts from the level held at the note's end, so a note that ends within its attack doesn't
  // jump; halfway through the release a quarter of that level remains.
  auto held = [&](double at) {
    if (at < instrument.attack) return at / instrument.attack;
    double fall = std::exp(-4 * (at - instrument.attack) / instrument.decay);
    return instrument.sustain + (1 - instrument.sustain) * fall;
  };
  if (time < length) return held(time);
  double left = 1 - (time - length) / instrument.release;
  return left > 0 ? held(length) * left * left : 0;
}

// How far slide and vibrato move the pitch.
double Bend(const Instrument& instrument, double time) {
  // A slide of -12 begins an octave too low and is still about 22 cents off after slideTime.
  double cents = 100 * instrument.slide * std::exp(-4 * time / instrument.slideTime);
  if (time > VibratoDelay)
    cents += instrument.vibrato * std::min(1.0, 2 * (time - VibratoDelay)) *
             std::sin(2 * Pi * VibratoPerSecond * time);
  return Cents(cents);
}

double Length(const Instrument& instrument, double length) {
  // Without sustain just exp(-8) is left two decays after the attack, so the rest is cut: attack
  // 0.005 and decay 0.3 end after 0.605 s at the latest.
  bool fades = instrument.sustain == 0;
  double sounds = length + instrument.release;
  return fades ? std::min(sounds, instrument.attack + 2 * instrument.decay) : sounds;
}

}  // namespace

void Filter::Set(double frequency, double sharpness) {
  _slope = std::tan(Pi * std::min(frequency, HighestFrequency) / SamplesPerSecond);
  _damping = 1 / sharpness;
  _scale = 1 / (1 + _slope * (_slope + _damping));
}

void Filter::Feed(double sample) {
  // _scale solves for the high part, which depends on the band and low parts of the same sample.
  // The memories change last, since the lines before need the old ones.
  _high = (sample - (_slope + _damping) * _memory1 - _memory2) * _scale;
  _band = _slope * _high + _memory1;
  _low = _slope * _band + _memory2;
  _memory1 = _band + _slope * _high;
  _memory2 = _low + _slope * _band;
}

std::map<std::string, Instrument> ReadInstruments(const std::filesystem::path& file) {
  std::map<std::string, Instrument> instruments;
  for (const Line& line : ReadLines(file)) {
    Instrument instrument;
    auto wave = std::find_if(std::begin(Waves), std::end(Waves),
                             [&](const auto& each) { return line.Word(1) == each.first; });
    if (wave == std::end(Waves)) line.Fail("there is no wave " + line.Word(1));
    instrument.wave = wave->second;
    for (size_t i = 2; i < line.Count(); i += 2) {
      auto field = std::find_if(std::begin(Fields), std::end(Fields),
                                [&](const Field& each) { return line.Word(i) == each.name; });
      if (field == std::end(Fields)) line.Fail("an instrument has no " + line.Word(i));
      instrument.*field->value = line.Number(i + 1, field->least, field->most);
    }
    // A name that comes again replaces the earlier instrument. Fields left out keep their
    // defaults.
    instruments[line.Word(0)] = instrument;
  }
  return instruments;
}

void PlayNote(const Instrument& instrument, double frequency, double start, double length, double volume,
              double place, uint32_t seed, Samples* samples) {
  frequency *= std::exp2(instrument.octave);
  auto first = static_cast<size_t>(start * SamplesPerSecond);
  auto count = static_cast<size_t>(Length(instrument, length) * SamplesPerSecond);
  // The buffer grows but is never cut, and its new samples are zero, so that overlapping notes add
  // up.
  if (samples->size() < 2 * (first + count)) samples->resize(2 * (first + count));
  volume *= instrument.volume / std::sqrt(instrument.players);

  for (int player = 0; player < instrument.players; ++player) {
    Noise noise(seed * 16 + player);
    // Three players get -1, 0 and 1, which sets both tuning and place. A lone one gets 0, which
    // also avoids a division by zero.
    double side = instrument.players > 1 ? 2.0 * player / (instrument.players - 1) - 1 : 0;
    double tuned = frequency * Cents(side * instrument.spread);
    double angle = (std::clamp(place + 0.5 * side, -1.0, 1.0) + 1) * Pi / 4;
    double left = volume * std::cos(angle), right = volume * std::sin(angle);
    double phase = instrument.players > 1 ? (noise.Next() + 1) / 2 : 0, bend = 0;
    // The string is built for other waves too and draws from the same noise, so moving this line
    // would change their breath. Its pitch is fixed here: slide and vibrato don't reach it.
    PluckedString string(std::min(tuned, HighestFrequency / 2), instrument.decay, &noise);
    Filter filter;
    double step = 0, depth = 0, loudness = 0, rise = 0;
    for (size_t i = 0; i < count; ++i) {
      if (i % SlowStep == 0) {  // what changes slowly
        double time = static_cast<double>(i) / SamplesPerSecond;
        double pitch = tuned * Bend(instrument, time);
        step = std::min(pitch, HighestFrequency) / SamplesPerSecond;
        // Phases count in turns, so the depth, in radians, is divided by 2 * Pi.
        depth = instrument.depth * std::exp(-3 * time / instrument.fade) / (2 * Pi);
        if (instrument.wave == Wave::Noise)
          filter.Set(pitch, 1.5);
        else if (instrument.cutoff > 0)
          filter.Set(
              pitch * (instrument.cutoff + instrument.opening * std::exp(-4 * time / instrument.decay)), 0.7);
        // The level is exact here and then moves in a straight line to the next point, as a jump
        // every 16 samples could be heard.
        loudness = Envelope(instrument, time, length);
        double next = static_cast<double>(i + SlowStep) / SamplesPerSecond;
        rise = (Envelope(instrument, next, length) - loudness) / SlowStep;
      }
      phase += step, bend += step * instrument.ratio, loudness += rise;

      double sample;
      if (instrument.wave == Wave::Pluck) {
        sample = string.Next();
      } else if (instrument.wave == Wave::Noise) {
        filter.Feed(noise.Next());
        sample = filter.Band();
      } else {
        double bent = depth > 0 ? phase + depth * std::sin(2 * Pi * bend) : phase;
        sample = Shape(instrument.wave, bent, step);
      }
      if (instrument.breath > 0) sample += instrument.breath * noise.Next();
      // A noise wave uses the filter as its band-pass already, so `cutoff` has no effect on it.
      if (instrument.cutoff > 0 && instrument.wave != Wave::Noise) {
        filter.Feed(sample);
        sample = filter.Low();
      }
      sample *= loudness;
      (*samples)[2 * (first + i)] += static_cast<float>(left * sample);
      (*samples)[2 * (first + i) + 1] += static_cast<float>(right * sample);
    }
  }
}

}  // namespace content
