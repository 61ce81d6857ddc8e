/*
 * Makes WAV files from recipes and from texts to be spoken. Both go through Finish, which evens
 * out the loudness, and ToWav, which packs the samples. Before that, samples alternate between
 * left and right, so lengths and cuts have to keep pairs whole. A recipe's notes are mixed into
 * one buffer before its echo is added. SoundStep and AddVoices wrap this work in steps, and no
 * sound is made until a step's function is called.
 */
#include "content_builder/Sound.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "content_builder/Instrument.h"
#include "content_builder/Score.h"
#include "content_builder/SourceText.h"
#include "content_builder/Speech.h"
#include "content_builder/Table.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr double A4 = 440, A4HalfTones = 69;
// The loudest fifth of a second of every effect and voice is equally loud.
constexpr size_t LoudnessWindow = 2 * SamplesPerSecond / 5;
constexpr double Loudness = 0.16, Silence = 0.0005;
// Music plays on and on, so its whole length counts, and highs count more, as they do for the ear.
constexpr double MusicLoudness = 0.1, EarFrequency = 1200, EarGain = 0.585;
// Spans this much weaker than the whole are rests. If they counted, the notes between them would be too loud.
constexpr size_t RestWindow = 2 * LoudnessWindow;
constexpr double RestShare = 0.1;

// A room: its walls send the sound back at different times, again and again.
class Room {
 public:
  Room(double seconds, int shift) {
    constexpr int Walls[] = {1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617};
    constexpr int Corners[] = {556, 441, 341, 225};
    for (int wall : Walls) {
      auto length = static_cast<size_t>(wall + shift);
      // The share kept on each pass leaves about a thousandth after `seconds`: a wall of 0.05
      // seconds in a room of 1 second keeps 0.708, and 20 passes make that 0.001.
      _walls.push_back({std::vector<double>(length), std::pow(0.001, wall / (seconds * SamplesPerSecond))});
    }
    for (int corner : Corners)
      _corners.push_back({std::vector<double>(static_cast<size_t>(corner + shift)), 0.5});
  }
  double Next(double sample) {
    double sum = 0;
    for (Delay& wall : _walls) {
      double& back = wall.samples[wall.at];
      sum += back;
      // What comes back is smoothed before it goes round again, so highs die away sooner than
      // lows.
      wall.dull += 0.7 * (back - wall.dull);
      back = sample + wall.share * wall.dull;
      wall.Step();
    }
    // The corners work in a row, each fed with what the last one let through, and blur the single
    // echoes.
    for (Delay& corner : _corners) {
      double& back = corner.samples[corner.at];
      double passed = back - sum;
      back = sum + corner.share * back;
      corner.Step();
      sum = passed;
    }
    return sum / 8;
  }

 private:
  struct Delay {
    std::vector<double> samples;
    double share;
    size_t at = 0;
    double dull = 0;
    void Step() { at = (at + 1) % samples.size(); }
  };
  std::vector<Delay> _walls, _corners;
};

// What comes after the end is added to the beginning, where the next round meets it.
void FoldEnd(size_t length, Samples* samples) {
  if (samples->size() < length) samples->resize(length);
  // `length` has to be even, so that left falls on left: with a length of 6, sample 7 goes to 1.
  for (size_t i = length; i < samples->size(); ++i) (*samples)[i % length] += (*samples)[i];
  samples->resize(length);
}

void AddEcho(double share, double seconds, bool loop, Samples* samples) {
  if (share <= 0) return;
  // A single sound gets extra time for its echo to fade, in both channels; a loop has to keep its
  // length.
  if (!loop) samples->resize(samples->size() + 2 * static_cast<size_t>(seconds * SamplesPerSecond));
  Room left(seconds, 0), right(seconds, 23);
  // Both rounds of a loop need the dry sound, and the first already overwrites *samples.
  const Samples dry = *samples;
  for (int round = loop ? 0 : 1; round < 2; ++round)  // a loop's first round only fills the room
    for (size_t i = 0; i < dry.size(); i += 2) {
      double both = (dry[i] + dry[i + 1]) / 2;
      (*samples)[i] = static_cast<float>(dry[i] + share * left.Next(both));
      (*samples)[i + 1] = static_cast<float>(dry[i + 1] + share * right.Next(both));
    }
}

double LoudestPart(const Samples& samples) {
  double sum = 0, most = 0;
  for (size_t i = 0; i < samples.size(); ++i) {
    sum += samples[i] * samples[i];
    if (i >= LoudnessWindow) sum -= samples[i - LoudnessWindow] * samples[i - LoudnessWindow];
    most = std::max(most, sum);
  }
  // A sound shorter than the window is still divided by all of it, so it counts as quieter and
  // Finish lifts it more.
  return std::sqrt(most / LoudnessWindow);
}

double HeardLoudness(const Samples& samples) {
  Filter highs[2];
  for (Filter& filter : highs) filter.Set(EarFrequency, 0.7);
  const size_t count = samples.size() / RestWindow + 1;
  std::vector<double> spans(count);
  for (size_t i = 0; i < samples.size(); ++i) {
    Filter& filter = highs[i % 2];
    filter.Feed(samples[i]);
    spans[i * count / samples.size()] += std::pow(samples[i] + EarGain * filter.High(), 2);
  }
  auto mean = [&] {
    return std::accumulate(spans.begin(), spans.end(), 0.0) / static_cast<double>(spans.size());
  };
  // The limit is worked out once, before anything is removed. At least one span reaches it, so the
  // next mean never divides by zero spans.
  std::erase_if(spans, [rest = RestShare * mean()](double span) { return span < rest; });
  // A span holds size / count samples, so this turns the mean sum of a span into the mean of a
  // sample.
  return std::sqrt(mean() * static_cast<double>(count) / static_cast<double>(samples.size()));
}

std::string ToWav(const Samples& samples, uint32_t channels, uint32_t rate) {
  std::string bytes;
  auto add = [&](uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
  };
  auto size = static_cast<uint32_t>(2 * samples.size());
  bytes = "RIFF";
  add(36 + size, 4);
  bytes += "WAVEfmt ";
  add(16, 4), add(1, 2), add(channels, 2);  // plain samples
  add(rate, 4), add(2 * channels * rate, 4), add(2 * channels, 2), add(16, 2);
  bytes += "data";
  add(size, 4);
  // Needs samples from −1 to 1, as Finish leaves them. A negative value wraps, and its lowest two
  // bytes are its 16-bit form.
  for (float sample : samples) add(static_cast<uint32_t>(std::lround(32767 * sample)), 2);
  return bytes;
}

Samples Finish(double volume, bool loop, Samples samples) {
  double loudness = loop ? HeardLoudness(samples) / MusicLoudness : LoudestPart(samples) / Loudness;
  // Silence gets the scale 0, as there is nothing to divide by.
  double scale = loudness > 0 ? volume / loudness : 0;
  // tanh bends peaks softly towards 1, so even a high volume stays within the range that ToWav
  // needs.
  for (float& sample : samples) sample = static_cast<float>(std::tanh(scale * sample));
  if (!loop) {
    while (samples.size() > 2 && std::abs(samples.back()) < Silence) samples.pop_back();
    // The trimming may stop between left and right; a lone left sample is then dropped.
    samples.resize(samples.size() / 2 * 2);
  }
  return samples;
}

// Voices are many, and need only one channel and every second sample.
std::string Say(const Voice& voice, const std::string& text) {
  const Samples full = Finish(1, false, Speak(voice, text));
  Samples few;
  // i and i + 2 are neighbours in the same channel, and their mean becomes one sample at half the
  // rate.
  for (size_t i = 0; i + 2 < full.size(); i += 4) few.push_back((full[i] + full[i + 2]) / 2);
  return ToWav(few, 1, SamplesPerSecond / 2);
}

std::string Play(const fs::path& recipe, const fs::path& list) {
  const Score score = ReadScore(recipe);
  const auto instruments = ReadInstruments(list);
  const double beat = 60 / score.beatsPerMinute;
  Samples samples;
  uint32_t number = 0;
  for (const Score::Part& part : score.parts) {
    auto instrument = instruments.find(part.instrument);
    if (instrument == instruments.end())
      throw SourceError(recipe, part.line, "there is no instrument " + part.instrument);
    for (const Score::Note& note : part.notes) {
      ++number;
      double touch = 1 + 0.08 * Noise(number).Next();  // nobody plays all notes equally loud
      // Twelve half tones double the frequency: pitch 81 gives 880 hertz.
      PlayNote(instrument->second, A4 * std::exp2((note.pitch - A4HalfTones) / 12), note.start * beat,
               note.length * beat, part.volume * note.volume * touch, part.place, number, &samples);
    }
  }
  // Folding comes before the echo, so that the room hears the whole loop, tails included. Finish
  // comes last because the echo changes the loudness.
  if (score.loop) FoldEnd(2 * static_cast<size_t>(score.beats * beat * SamplesPerSecond), &samples);
  AddEcho(score.echo, score.echoSeconds, score.loop, &samples);
  return ToWav(Finish(score.volume, score.loop, std::move(samples)), 2, SamplesPerSecond);
}

}  // namespace

Step SoundStep(const fs::path& recipe, const fs::path& instruments, const std::string& path) {
  // The function keeps copies, as it can run after the arguments are gone.
  return {path, "sound", {recipe, instruments}, [=]() -> std::vector<BuiltFile> {
            return {{path + ".sound", Play(recipe, instruments)}};
          }};
}

void AddVoices(const Source& list, const std::vector<fs::path>& texts, std::vector<Step>* steps) {
  for (const Line& line : ReadLines(list.origin, list.text)) {
    Voice voice{line.Number(2, 50, 1000), line.Number(3, 0.02, 1), line.Number(4, 0.3, 2)};
    // A table named by the line replaces all of `texts` and is looked for beside the list.
    for (const fs::path& table : line.Has(5) ? std::vector{list.path.parent_path() / line.Word(5)} : texts)
      for (const TableRow& row : ReadTable(ReadWhole(table))) {
        if (row.cells.size() < 2 || !row.cells[0].starts_with(line.Word(1))) continue;
        std::string path = line.Word(0) + "/" + row.cells[0], text = row.cells[1];
        auto make = [=]() -> std::vector<BuiltFile> { return {{path + ".sound", Say(voice, text)}}; };
        // The step names no files, so its details carry what the sound is made from: the three
        // settings and the text.
        std::string details = line.Word(2) + " " + line.Word(3) + " " + line.Word(4) + " " + text;
        steps->push_back({path, "voice", {}, make, details});
      }
  }
}

}  // namespace content
