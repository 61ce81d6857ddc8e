/*
 * Compares the setting of whole texts, from string to mesh, with the bare shaping of the same
 * strings by HarfBuzz. Both benches take their input from Texts before the timing starts, and one
 * iteration goes through all 1,000 of them. The figure limits the ratio of the two times.
 */
#include <benchmark/benchmark.h>
#include <hb-ot.h>
#include <hb.h>

#include "Figure.h"
#include "engine/scene/Engine.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

using namespace engine;

namespace {

// 1,000 texts of 40 characters; as in a game, all differ.
std::vector<std::string> Texts() {
  // Text i starts at character i * 31 and goes on in steps of i % 7 + 1, wrapping at the 84
  // characters. Text 8 starts at 248 % 84 = 80 in steps of 2, so it takes 80, 82, 0, 2 and so on.
  // UTF-32 lets an index stand for a whole character.
  const std::u32string characters =
      U"あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもやゆよらりるれろわをん"
      U"バブルの冒険へ出かけよう水火草光闇玉を三つ以上つなげて消すと仲間が攻撃します";
  std::vector<std::string> texts;
  for (size_t i = 0; i < 1000; ++i) {
    std::u32string text;
    for (size_t k = 0; k < 40; ++k) text += characters[(i * 31 + k * (i % 7 + 1)) % characters.size()];
    texts.push_back(Unicode::Encode(text));
  }
  return texts;
}

void ShapeTextsWithHarfBuzz(benchmark::State& state) {
  hb_blob_t* blob = hb_blob_create_from_file(Font::Default()->name.c_str());
  hb_face_t* face = hb_face_create(blob, 0);
  hb_font_t* font = hb_font_create(face);
  hb_buffer_t* buffer = hb_buffer_create();
  std::vector<std::string> texts = Texts();
  for (auto _ : state)
    for (const std::string& text : texts) {
      // One buffer serves all texts; clearing it also drops direction, script and language, so
      // these are guessed anew before each shaping.
      hb_buffer_clear_contents(buffer);
      hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
      hb_buffer_guess_segment_properties(buffer);
      hb_shape(font, buffer, nullptr, 0);
    }
  // Each object goes before the one it was made from.
  hb_buffer_destroy(buffer);
  hb_font_destroy(font);
  hb_face_destroy(face);
  hb_blob_destroy(blob);
  Engine::Stop();
}
BENCHMARK(ShapeTextsWithHarfBuzz)->Unit(benchmark::kMillisecond);

void LayOutTexts(benchmark::State& state) {
  std::vector<std::string> texts = Texts();
  TextStyle style{.size = 20, .lineSpacing = 4, .wrapWidth = 400};
  Mesh mesh;
  for (auto _ : state)
    for (const std::string& text : texts) {
      // Without this the mesh would grow with every text, and later ones would pay for the
      // earlier.
      mesh.Clear();
      TextLayout(text, style).AddTo(&mesh, style);
    }
  Engine::Stop();
}
BENCHMARK(LayOutTexts)->Unit(benchmark::kMillisecond);

// The half on top of HarfBuzz's own time is all that breaking lines and building the mesh may
// cost.
const Figure figures[] = {
    Figure({.what = "setting 1,000 Japanese texts against HarfBuzz alone",
            .bench = "LayOutTexts",
            .against = "ShapeTextsWithHarfBuzz",
            .atMost = 1.5}),
};

}  // namespace
