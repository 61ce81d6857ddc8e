/*
 * Finds the sources of a content folder and makes a Step of each output: its path, its kind, the
 * files it is made from and a function that makes it once the builder runs it. BuildAll works in
 * two rounds. The first makes what needs sources alone; the second makes layouts, stories and the
 * manifest, which look into the output folder that the first has filled. A SourceError while
 * finding one kind is reported and the next kind is still searched, but any error by the end of
 * the first round cancels the second.
 */
#include "content_builder/Sources.h"

#include <set>
#include <sstream>

#include "content_builder/Atlas.h"
#include "content_builder/Bundle.h"
#include "content_builder/Events.h"
#include "content_builder/Family.h"
#include "content_builder/Layout.h"
#include "content_builder/Obstacles.h"
#include "content_builder/Picture.h"
#include "content_builder/Required.h"
#include "content_builder/Sound.h"
#include "content_builder/SourceText.h"
#include "content_builder/Stories.h"
#include "content_builder/Table.h"
#include "content_builder/Texts.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr const char* FontFolder = "/usr/share/fonts";
constexpr int PixelsPerUnit = 2;

// A missing folder gives an empty list, so a content folder needs only the kinds it uses. The
// order is whatever the file system hands out; sort the result where order matters.
std::vector<fs::path> FilesBelow(const fs::path& folder, const std::set<std::string>& extensions) {
  std::vector<fs::path> files;
  if (fs::exists(folder))
    for (const auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file() && extensions.contains(entry.path().extension().string()))
        files.push_back(entry.path());
  return files;
}

// The path below the kind's folder, without extension and with forward slashes:
// "pictures/ui/button.svg" below "pictures" gives "ui/button".
std::string ResourcePath(const fs::path& file, const fs::path& folder) {
  return fs::relative(fs::absolute(file), folder).replace_extension().generic_string();
}

// A picture belongs to the nearest folder that has settings, else to its own.
void AddAtlases(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  // The settings must all be known before the first picture is placed, as the nearest ones may lie
  // several folders above it.
  std::map<fs::path, Source> settings;
  for (Source& text : families->Below(folder, {".txt"}))
    if (text.path.filename() == "atlas.txt") settings[text.path.parent_path()] = text;
  std::map<fs::path, std::vector<Source>> atlases;
  for (Source& picture : families->Below(folder, {".svg", ".png"})) {
    // Climbs until a folder has settings or the path runs out. With only "a/atlas.txt" there,
    // "a/b/x.png" goes into the atlas "a"; with no settings at all it goes into "a/b", which the
    // next line falls back to.
    fs::path atlas = picture.path.parent_path();
    while (atlas.has_relative_path() && !settings.contains(atlas)) atlas = atlas.parent_path();
    atlases[settings.contains(atlas) ? atlas : picture.path.parent_path()].push_back(std::move(picture));
  }
  for (const auto& [atlas, pictures] : atlases) {
    // Settings that were found stay as they are. An atlas without any gets a source that has
    // nothing but the path where its settings would stand.
    const Source& own = settings.try_emplace(atlas, Source{atlas / "atlas.txt", {}, {}}).first->second;
    steps->push_back(AtlasStep(pictures, own, fs::relative(fs::absolute(atlas), folder).generic_string()));
  }
}

void AddPictures(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& source : families->Below(folder, {".svg", ".png"})) {
    std::string path = ResourcePath(source.path, folder);
    // The step runs long after this loop has ended, so it holds copies of the source and the path.
    // A reference here would dangle.
    auto make = [=]() -> std::vector<BuiltFile> {
      Picture picture = ReadPicture(source, PixelsPerUnit);
      // This has to come before packing, which takes the pixels as they are then.
      SpreadColours(&picture);
      return {{path + ".picture", ToPacked(picture, PixelsPerUnit)}};
    };
    steps->push_back({path, "picture", {}, make, source.text});
  }
}

// The server draws these when the game asks for them, so they only get their gaps filled.
void AddBanners(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& source : families->Below(folder, {".svg"})) {
    // Only the file name is kept, with its extension: "banners/spring/a.svg" becomes
    // "bundles/pictures/a.svg".
    std::string path = "bundles/pictures/" + source.path.filename().string();
    auto make = [=]() -> std::vector<BuiltFile> { return {{path, source.text}}; };
    steps->push_back({path, "banner", {}, make, source.text});
  }
}

// Compares bare file names, so a font may lie in any folder below FontFolder. Fail doesn't return,
// which is why nothing follows it.
fs::path SystemFont(const Line& line) {
  for (const fs::path& font : FilesBelow(FontFolder, {".otf", ".ttf"}))
    if (font.filename() == line.Word(1)) return font;
  line.Fail("there is no font file " + line.Word(1) + " below " + FontFolder);
}

// Each line gives a path and the file of an installed font.
void AddFonts(const fs::path& list, std::vector<Step>* steps) {
  // The list is optional, while ReadLines would throw for a file that isn't there.
  if (!fs::exists(list)) return;
  for (const Line& line : ReadLines(list)) {
    fs::path font = SystemFont(line);
    std::string path = line.Word(0);
    // The font is named as a source of the step, and its bytes are read only when the step is
    // made.
    steps->push_back({path, "font", {font}, [=]() -> std::vector<BuiltFile> {
                        return {{path + ".otf", ReadWhole(font)}};
                      }});
  }
}

void AddTables(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& source : families->Below(folder, {".csv"})) {
    std::string path = ResourcePath(source.path, folder);
    auto make = [=]() -> std::vector<BuiltFile> {
      // Checks the text with its note still on, so that line numbers in errors are those of the
      // source and each row must have as many cells as the note has names.
      CheckTable(source.origin, source.text);
      return {{path + ".txt", std::string(WithoutNote(source.text))}};
    };
    steps->push_back({path, "table", {}, make, source.text});
  }
}

void AddPlainTexts(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& source : families->Below(folder, {".txt"})) {
    std::string path = ResourcePath(source.path, folder);
    auto make = [=]() -> std::vector<BuiltFile> { return {{path + ".txt", source.text}}; };
    steps->push_back({path, "plain text", {}, make, source.text});
  }
}

void AddTexts(const fs::path& folder, std::vector<Step>* steps) {
  // Event titles come from the plays in the neighbouring "stories" folder. They are read at once,
  // so a mistake in a play can already show here, while the texts themselves are read when the
  // step is made.
  const std::vector<fs::path> plays = FilesBelow(folder.parent_path() / "stories", {".play"});
  if (fs::exists(folder)) steps->push_back(TextsStep(FilesBelow(folder, {".csv"}), EventTitles(plays)));
}

void AddTemplates(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& source : families->Below(folder, {".object", ".animator", ".skeleton", ".material"})) {
    // ResourcePath drops the extension, so it is put back for the built file. The step's kind is
    // the same extension without its dot.
    std::string path = ResourcePath(source.path, folder), extension = source.path.extension().string();
    auto make = [=]() -> std::vector<BuiltFile> { return {{path + extension, source.text}}; };
    steps->push_back({path, extension.substr(1), {}, make, source.text});
  }
}

// A line `#include "AlphaMap.part"` stands for the text of that file.
void AddShaders(const fs::path& folder, std::vector<Step>* steps) {
  // Only a line that begins exactly like this is replaced, so an indented one stays as it is. Nor
  // is the text of a part searched again: a part can't include another.
  constexpr std::string_view Include = "#include \"";
  for (const fs::path& file : FilesBelow(folder, {".glsl"})) {
    std::string path = "shaders/" + ResourcePath(file, folder), text;
    std::vector<fs::path> sources{file};
    std::istringstream lines(ReadWhole(file));
    int number = 0;
    // The line is appended in the loop's last clause, which runs after "continue" too. An include
    // has by then been swapped for the text of its part.
    for (std::string line; std::getline(lines, line); text += line + "\n") {
      ++number;
      if (!line.starts_with(Include)) continue;
      // Takes what stands between the quotes: for "AlphaMap.part" the last quote is at 23 and the
      // name begins at 10, which gives 13 letters. The part becomes a source of the shader as
      // well.
      sources.push_back(folder / line.substr(Include.size(), line.rfind('"') - Include.size()));
      // Checked here so that the error names the shader and the line that asks for the part.
      if (!fs::exists(sources.back()))
        throw SourceError(file, number, "there is no " + sources.back().string());
      line = ReadWhole(sources.back());
    }
    steps->push_back({path, "shader", sources, [=]() -> std::vector<BuiltFile> {
                        return {{path + ".glsl", text}};
                      }});
  }
}

void AddSounds(const fs::path& folder, std::vector<Step>* steps) {
  for (const fs::path& file : FilesBelow(folder, {".recipe"}))
    steps->push_back(SoundStep(file, folder / "instruments.txt", ResourcePath(file, folder)));
}

void AddSpeakers(const fs::path& folder, Families* families, std::vector<Step>* steps) {
  for (const Source& list : families->Below(folder, {".txt"}))
    if (list.path.filename() == "voices.txt")
      AddVoices(list, FilesBelow(folder.parent_path() / "texts", {".csv"}), steps);
}

void AddObstacles(const fs::path& folder, std::vector<Step>* steps) {
  for (const fs::path& file : FilesBelow(folder, {".field"})) steps->push_back(ObstaclesStep(file));
}

void AddLayouts(const fs::path& folder, const fs::path& output, std::vector<Step>* steps) {
  for (const fs::path& file : FilesBelow(folder, {".layout"}))
    steps->push_back(LayoutStep(file, ResourcePath(file, folder), output / BuiltTexts, output));
}

}  // namespace

void BuildAll(const fs::path& content, Builder* builder) {
  std::vector<Step> steps;
  // Steps that were found before an error stay in the list; only the rest of that kind is lost.
  auto add = [&](auto find, const char* place) {
    try {
      find(content / place, &steps);
    } catch (const SourceError& error) {
      builder->Report(error.what());
    }
  };
  // One Families serves all the finders below that take it, and then the check for required
  // sources.
  Families families(content);
  auto addFilled = [&](auto find, const char* place) {
    add([&](const fs::path& folder, auto* found) { find(folder, &families, found); }, place);
  };
  addFilled(AddAtlases, "atlases");
  addFilled(AddPictures, "pictures");
  addFilled(AddBanners, "banners");
  addFilled(AddTemplates, "templates");
  addFilled(AddTables, "tables");
  addFilled(AddPlainTexts, "plain");
  addFilled(AddSpeakers, "sounds");
  for (const std::string& error : families.Errors()) builder->Report(error);
  for (const std::string& error : MissingSources(content / "required.txt", families)) builder->Report(error);
  add(AddFonts, "fonts.txt");
  add(AddTexts, "texts");
  add(AddObstacles, "obstacles");
  add(AddShaders, "shaders");
  add(AddSounds, "sounds");
  add(AddBundles, "bundles.txt");
  builder->Run(std::move(steps));
  // Later steps read built files, so after an error they would only complain about what is missing
  // because of it.
  if (!builder->Errors().empty()) return;

  // What needs the files that were built so far.
  steps.clear();
  // Layouts are given the output folder and the joined texts in it, which exist only after the
  // first run.
  add([&](const fs::path& folder, auto* found) { AddLayouts(folder, builder->Output(), found); }, "layouts");
  AddStories(FilesBelow(content / "stories", {".play"}), content, builder, &steps);
  if (fs::exists(content / "bundles.txt"))
    steps.push_back(ManifestStep(content / "bundles.txt", builder->Output()));
  builder->Run(std::move(steps));
}

}  // namespace content
