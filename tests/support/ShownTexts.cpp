/*
 * Collects mistakes in the texts of the running scene from labels, canvas texts and world texts.
 * Each goes through one shared check, which looks for keys and placeholders only in texts with
 * marks, while cut-off text is noted for any. One text can yield several lines.
 */
#include "support/ShownTexts.h"

#include <algorithm>
#include <cctype>

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Scene.h"
#include "engine/text/Localization.h"
#include "engine/text/TextRenderer.h"
#include "engine/widgets/Label.h"

using namespace engine;

namespace {

// Splits the text into runs of letters, digits, '_' and '-', and tests each run: "Go (MENU_TOP)!"
// gives "Go", "MENU_TOP" and, after the last sign, an empty run.
bool HoldsKey(const std::string& text) {
  auto isOfKey = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
  for (auto end = text.begin(); end != text.end();) {
    auto begin = std::find_if(end, text.end(), isOfKey);
    end = std::find_if_not(begin, text.end(), isOfKey);
    if (Localization::LooksLikeKey(std::string_view(begin, end))) return true;
  }
  return false;
}

// "@NAME" or "{0}", but no mail address.
bool HoldsPlaceholder(const std::string& text) {
  for (size_t i = 0; i + 1 < text.size(); ++i) {
    auto next = static_cast<unsigned char>(text[i + 1]);
    if (text[i] == '{' && std::isdigit(next)) return true;
    if (text[i] != '@' || !std::isalpha(next)) continue;
    // A dot right after the lower-case run marks a mail address. "@name" reaches the end of the
    // text and "@NAME" stops at once at 'N', so both count as placeholders.
    size_t end = text.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-", i + 1);
    if (end == std::string::npos || text[end] != '.') return true;
  }
  return false;
}

// A label that was cut at its own limit of lines is meant to be, and doesn't count.
bool IsCutOff(const Label& label) {
  return label.Layout().Cut() && label.Layout().LineCount() != label.MaxLines();
}

// Nothing is left out of it, but its last lines lie outside its rectangle.
bool IsCutOff(const CanvasText& text) {
  const TextLayout& layout = text.Layout();
  // Half a character of overhang is tolerated: with size 20 and a height of 50, the layout must
  // exceed 60.
  return layout.LineCount() > 1 && layout.Size().y > text.Size().y + layout.CharacterSize() / 2;
}

}  // namespace

std::vector<std::string> ShownTexts::Mistakes() {
  std::vector<std::string> mistakes;
  auto read = [&](const Component& shower, const std::string& text, bool isOurs, bool isCutOff) {
    auto note = [&](const char* mistake) {
      mistakes.push_back(std::string(mistake) + ": \"" + text + "\" at " + shower.Object()->Path());
    };
    if (isOurs && HoldsKey(text)) note("a raw key");
    if (isOurs && HoldsPlaceholder(text)) note("an unfilled placeholder");
    if (isCutOff) note("a text is cut off");
  };
  for (const Ref<Label>& label : Scene::FindComponents<Label>())
    if (label->FinalAlpha() > 0) read(*label, label->Text(), label->Marks(), IsCutOff(*label));
  for (const Ref<CanvasText>& text : Scene::FindComponents<CanvasText>())
    if (text->Alpha() > 0) read(*text, text->Text(), text->Style().marks, IsCutOff(*text));
  // These are read without a test of their alpha, and are never reported as cut off.
  for (const Ref<TextRenderer>& text : Scene::FindComponents<TextRenderer>())
    read(*text, text->GetText(), text->Style().marks, false);
  return mistakes;
}
