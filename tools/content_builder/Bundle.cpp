/*
 * Gathers the files of several steps into single container files and lists those in a manifest.
 * AddBundles takes the steps that a list names out of the plan and puts one bundle step in their
 * place, which makes the parts in memory and packs them with PackContainer. ManifestStep reads the
 * finished bundles from the output folder, so it belongs in a later Run than the steps that write
 * them.
 */
#include "content_builder/Bundle.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>

#include "content_builder/SourceText.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr size_t CheckedEnd = 1024;  // the bytes at a bundle's end that its check value covers

std::string Md5(const std::string& bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
  std::string text;
  for (unsigned i = 0; i < size; ++i) {
    text += "0123456789abcdef"[digest[i] >> 4];
    text += "0123456789abcdef"[digest[i] & 15];
  }
  return text;
}

std::string BundleFile(std::string name) {
  // Names that differ only in the case of A to Z give the same file.
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return "bundles/" + Md5(name);
}

// The lowest byte comes first: 0x1234 in 2 bytes is 34 12.
void Append(uint32_t value, int size, std::string* bytes) {
  for (int i = 0; i < size; ++i) *bytes += static_cast<char>(value >> (8 * i));
}

uint32_t Checksum(const std::string& bytes) {
  return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

Step BundleStep(const std::string& name, const std::vector<Step>& parts) {
  std::vector<fs::path> sources;
  std::string details;
  for (const Step& part : parts) {
    // Sources and details of all parts are joined, so a change in one part makes the whole bundle
    // anew.
    sources.insert(sources.end(), part.sources.begin(), part.sources.end());
    details += part.details;
  }
  return {name, "bundle", sources,
          [=]() -> std::vector<BuiltFile> {
            std::vector<BuiltFile> files;
            for (const Step& part : parts)
              for (BuiltFile& file : part.make()) files.push_back(std::move(file));
            return {{BundleFile(name), PackContainer(files)}};
          },
          details};
}

}  // namespace

std::string PackContainer(const std::vector<BuiltFile>& files) {
  // The head is the mark, version, count and checksum, 20 bytes, plus 14 and the path for each
  // file. A single file with a path of 5 letters thus starts at 20 + 19 = 39.
  size_t place = 8 + 4 + 4 + 4;
  for (const BuiltFile& file : files) place += 2 + file.path.size() + 12;
  std::string bytes = "orlasset";
  Append(1, 4, &bytes);
  Append(static_cast<uint32_t>(files.size()), 4, &bytes);
  for (const BuiltFile& file : files) {
    Append(static_cast<uint32_t>(file.path.size()), 2, &bytes);
    bytes += file.path;
    Append(static_cast<uint32_t>(place), 4, &bytes);
    Append(static_cast<uint32_t>(file.bytes.size()), 4, &bytes);
    Append(Checksum(file.bytes), 4, &bytes);
    place += file.bytes.size();
  }
  // Covers everything before it, places and checksums of the files included.
  Append(Checksum(bytes), 4, &bytes);
  for (const BuiltFile& file : files) bytes += file.bytes;
  return bytes;
}

void AddBundles(const fs::path& list, std::vector<Step>* steps) {
  if (!fs::exists(list)) return;
  std::vector<Step> bundles, rest = *steps;
  for (const Line& line : ReadLines(list)) {
    std::vector<Step> parts;
    // Starts at 0, since the first word is both the bundle's name and its first resource.
    for (size_t i = 0; i < line.Count(); ++i) {
      // Moves all steps of that path to the end, whatever their kind. They then leave `rest`, so a
      // resource can be in one bundle only.
      auto named = std::stable_partition(rest.begin(), rest.end(),
                                         [&](const Step& step) { return step.path != line.Word(i); });
      if (named == rest.end())
        line.Fail("there is no resource " + line.Word(i) + ", or a bundle has it already");
      parts.insert(parts.end(), named, rest.end());
      rest.erase(named, rest.end());
    }
    bundles.push_back(BundleStep(line.Word(0), parts));
  }
  rest.insert(rest.end(), bundles.begin(), bundles.end());
  *steps = std::move(rest);
}

Step ManifestStep(const fs::path& list, const fs::path& output) {
  std::vector<fs::path> bundles;
  for (const Line& line : ReadLines(list)) bundles.push_back(output / BundleFile(line.Word(0)));
  return {"bundles/assethashserver", "manifest", bundles, [=]() -> std::vector<BuiltFile> {
            std::string rows;
            for (const fs::path& bundle : bundles) {
              std::string bytes = ReadWhole(bundle);
              // The end is read backwards, last byte first; a bundle shorter than `CheckedEnd` is
              // covered whole.
              std::string end(bytes.rbegin(),
                              bytes.rbegin() + static_cast<long>(std::min(bytes.size(), CheckedEnd)));
              rows += bundle.filename().string() + "," + Md5(bytes) + "," + Md5(end) + "," +
                      std::to_string(bytes.size()) + "\n";
            }
            return {{"bundles/assethashserver.csv", rows}};
          }};
}

}  // namespace content
