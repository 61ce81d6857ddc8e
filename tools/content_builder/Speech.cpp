/*
 * Turns text into babble. Syllables cuts the text into consonants, vowels and pauses with their
 * lengths and pitches, and Speak renders them one after the other: a buzzing source and noise go
 * through three filters for the mouth and one for hisses. The loudness, pitch and mouth shape live
 * outside the loop over the syllables and only drift towards each new target, so neighbouring
 * syllables melt into each other. Nothing is random from run to run, as the noise starts from the
 * text's length.
 */
#include "content_builder/Speech.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content {

namespace {

// The syllables of the kana in their order in Unicode, hiragana and katakana alike, from the small "a" on.
constexpr std::string_view Kana[] = {
    "a",  "a",  "i",  "i",  "u",  "u",  "e",  "e",  "o",  "o",  "ka", "ga", "ki", "gi", "ku", "gu", "ke",
    "ge", "ko", "go", "sa", "za", "si", "zi", "su", "zu", "se", "ze", "so", "zo", "ta", "da", "ti", "di",
    "q",  "tu", "du", "te", "de", "to", "do", "na", "ni", "nu", "ne", "no", "ha", "ba", "pa", "hi", "bi",
    "pi", "hu", "bu", "pu", "he", "be", "pe", "ho", "bo", "po", "ma", "mi", "mu", "me", "mo", "ya", "ya",
    "yu", "yu", "yo", "yo", "ra", "ri", "ru", "re", "ro", "wa", "wa", "wi", "we", "o",  "n"};
// Both blocks have the same order, so one table serves them: U+304B and U+30AB are both 10 after
// their first character and give "ka".
constexpr char32_t FirstHiragana = 0x3041, FirstKatakana = 0x30A1;
constexpr std::string_view Vowels = "aiueo", Consonants = "kstnhmyrwgzdbp";

using Formants = std::array<double, 3>;
// In the order of Vowels, whose index picks the row.
constexpr Formants VowelFormants[] = {
    {800, 1300, 2600}, {300, 2300, 3000}, {350, 1250, 2300}, {500, 1900, 2600}, {480, 850, 2500}};
// The mouth's target for "n" and for pauses.
constexpr Formants Hum{260, 1100, 2400};

// What begins a syllable: a hiss around a frequency, and how loud the voice is meanwhile.
struct Beginning {
  std::string_view consonants;
  double share;  // of the syllable
  double hiss, hissAt;
  double voice;
};
// "y" and "w" have no row. Speak starts them from the mouth of "i" and "u" instead and lets it
// glide to the vowel.
constexpr Beginning Beginnings[] = {
    {"s", 0.45, 0.35, 6500, 0.0},  {"z", 0.35, 0.2, 6000, 0.4},  {"h", 0.4, 0.2, 1800, 0.15},
    {"k", 0.3, 0.3, 2600, 0.0},    {"t", 0.25, 0.35, 4500, 0.0}, {"p", 0.2, 0.25, 900, 0.0},
    {"gdb", 0.2, 0.05, 1500, 0.3}, {"r", 0.15, 0.0, 1000, 0.35}, {"nm", 0.35, 0.0, 1000, 0.6},
};

struct Syllable {
  char consonant = 0, vowel = 0;  // without a vowel: a pause, or "n"
  double length = 1, pitch = 1;   // shares of the voice's own
};

// Takes one UTF-8 character off the front. The first byte tells the size, and each further one
// adds six bits: E3 81 82 gives 3, then 0xC1, then 0x3042. Bytes missing at the end count as 0,
// and at least one byte is taken, so the caller's loop ends even on broken text.
char32_t TakeCharacter(std::string_view* text) {
  auto byte = [&](size_t i) { return static_cast<unsigned char>(i < text->size() ? (*text)[i] : 0); };
  size_t size = byte(0) < 0xC0 ? 1 : byte(0) < 0xE0 ? 2 : byte(0) < 0xF0 ? 3 : 4;
  char32_t character = size == 1 ? byte(0) : byte(0) & (0xFF >> (size + 1));
  for (size_t i = 1; i < size; ++i) character = character << 6 | (byte(i) & 0x3F);
  text->remove_prefix(std::min(size, text->size()));
  return character;
}

Syllable SyllableOf(char32_t character) {
  std::string_view name;
  for (char32_t first : {FirstHiragana, FirstKatakana})
    if (character >= first && character < first + std::size(Kana)) name = Kana[character - first];
  // "q" stands for the small "tu", a short silence. Speak voices "n" alone among the syllables
  // without a vowel.
  if (name == "n" || name == "q") return {name[0], 0, name == "n" ? 0.8 : 0.6, 1};
  if (!name.empty()) return {name.size() > 1 ? name[0] : '\0', name.back(), 1, 1};
  // A multiplication that wraps around scatters neighbouring characters. Consonant and vowel are
  // taken from different bits, so that one doesn't follow from the other.
  auto choice = static_cast<uint32_t>(character * 2654435761U) >> 8;
  return {Consonants[choice % Consonants.size()], Vowels[choice / 16 % Vowels.size()], 1, 1};
}

std::vector<Syllable> Syllables(std::string_view text) {
  constexpr std::u32string_view Long = U"ー〜～", Short = U"、，, 　\n", Stops = U"。！？!?…♪";
  std::vector<Syllable> syllables;
  size_t sentence = 0;  // where it began
  while (!text.empty()) {
    char32_t character = TakeCharacter(&text);
    if (Long.find(character) != Long.npos) {
      if (!syllables.empty()) syllables.back().length += 0.8;
    } else if (Short.find(character) != Short.npos) {
      syllables.push_back({0, 0, 1, 1});
    } else if (Stops.find(character) != Stops.npos) {
      // Only the first of several stops counts, since the pause it adds is also where the next
      // sentence begins. In "!?" the pitch rises by 1.12 for "!", and "?" changes nothing.
      if (syllables.size() > sentence) {
        syllables.back().length += 0.5;
        bool asks = character == U'？' || character == U'?';
        syllables.back().pitch *= asks ? 1.5 : character == U'。' ? 0.85 : 1.12;
        syllables.push_back({0, 0, 1.5, 1});
      }
      sentence = syllables.size();
    } else if (character != U'「' && character != U'」') {
      Syllable syllable = SyllableOf(character);
      // A melody that falls slowly, with every third syllable a little higher.
      size_t place = syllables.size() - sentence;
      // The first syllable has 1.06, the second 1.14 * 1.048 = 1.19. From the place 17 on the fall
      // has reached its floor of 0.86.
      syllable.pitch =
          (place % 3 == 1 ? 1.14 : 1) * std::max(0.86, 1.06 - 0.012 * static_cast<double>(place));
      syllables.push_back(syllable);
    }
  }
  syllables.push_back({0, 0, 1, 1});  // to fade away in
  return syllables;
}

}  // namespace

Samples Speak(const Voice& voice, std::string_view text) {
  Samples samples;
  Noise noise(static_cast<uint32_t>(text.size()));
  std::array<Filter, 3> mouth;
  Filter hiss;
  Formants formants = Hum;
  double phase = 0, pitch = voice.pitch, loudness = 0, hissLoudness = 0;
  for (const Syllable& syllable : Syllables(text)) {
    // Without a vowel this is no valid index; it is used only where there is one.
    size_t vowel = Vowels.find(syllable.vowel);
    bool sounds = syllable.vowel || syllable.consonant == 'n';
    const Formants& target = syllable.vowel ? VowelFormants[vowel] : Hum;
    if (syllable.consonant == 'y') formants = VowelFormants[1];
    if (syllable.consonant == 'w') formants = VowelFormants[2];
    // For a bare vowel, "y" and "w": with a share of 0 the beginning is never on, so there is no
    // hiss and the voice is full at once.
    Beginning begins{"", 0, 0, 1000, 1};
    for (const Beginning& each : Beginnings)
      if (syllable.vowel && syllable.consonant &&
          each.consonants.find(syllable.consonant) != std::string_view::npos)
        begins = each;
    hiss.Set(begins.hissAt, 2);

    auto count = static_cast<size_t>(voice.syllable * syllable.length * SamplesPerSecond);
    for (size_t i = 0; i < count; ++i) {
      double at = static_cast<double>(i) / static_cast<double>(count);
      bool beginning = at < begins.share;
      // Everything moves on softly, as a mouth does.
      double aim = !sounds ? 0 : beginning ? begins.voice : 1 - 0.35 * at;
      // A factor of 0.004 closes about two thirds of the gap in 250 samples, one of 0.02 in 50.
      // Hisses thus start and stop faster than the voice.
      loudness += 0.004 * (aim - loudness);
      hissLoudness += 0.02 * ((beginning ? begins.hiss : 0) - hissLoudness);
      pitch += 0.001 * (voice.pitch * syllable.pitch - pitch);
      for (size_t f = 0; f < formants.size(); ++f) {
        formants[f] += 0.0025 * (target[f] - formants[f]);
        // Setting the filters at every 16th sample is enough, as the formants move slowly. A
        // smaller mouth sounds higher: 800 Hz at a size of 0.85 becomes 941 Hz.
        if (i % 16 == 0) mouth[f].Set(formants[f] / voice.size, 5 + 2 * static_cast<double>(f));
      }
      phase += pitch * (1 + 0.004 * noise.Next()) / SamplesPerSecond;
      phase -= std::floor(phase);
      double breath = noise.Next();
      // The cube falls from 1 to 0 in each period and has a mean of a quarter, which is taken off
      // to keep the wave around zero.
      double source = std::pow(1 - phase, 3) - 0.25 + 0.03 * breath;  // the vocal cords
      double sample = 0;
      constexpr double Shares[] = {1, 0.6, 0.3};
      for (size_t f = 0; f < mouth.size(); ++f) {
        mouth[f].Feed(source);
        sample += Shares[f] * mouth[f].Band();
      }
      hiss.Feed(breath);
      auto result = static_cast<float>(loudness * sample + hissLoudness * hiss.Band());
      // Two equal values for each moment, so a syllable adds 2 * count.
      samples.insert(samples.end(), {result, result});
    }
  }
  return samples;
}

}  // namespace content
