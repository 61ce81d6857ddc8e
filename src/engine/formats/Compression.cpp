/*
 * Packs and unpacks whole byte strings in memory as gzip, ZIP, LZF and LZ4, through zlib, libzip,
 * liblzf and LZ4. The functions share no state and can be called in any order. `Gzip` and `Zip`
 * throw when packing fails, while the others report failure in their result. Where a library
 * counts in int or unsigned, sizes are compared with that range before they are cast.
 */
#include "engine/formats/Compression.h"

#include <liblzf/lzf.h>
#include <lz4.h>
#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <climits>
#include <memory>
#include <stdexcept>

namespace engine::Compression {

namespace {

// For zlib, 15 is the largest window, and 16 more asks for a gzip header and trailer instead of
// its own.
constexpr int GzipWindow = 15 + 16;

// zlib declares its input pointer without const but doesn't write through it.
Bytef* Bytes(const char* text) {
  return reinterpret_cast<Bytef*>(const_cast<char*>(text));
}

// Of packed bytes to what they hold.
constexpr size_t HighestRatio = 1032;

// The last four bytes tell how much a gzip file holds.
size_t ClaimedSize(std::string_view packed) {
  // The last byte is the highest. An end of 00 01 00 00 gives 256. The field holds the size modulo
  // 2^32 and covers only the last of several joined parts, so it serves as a first guess.
  size_t size = 0;
  for (size_t i = 1; i <= 4 && i <= packed.size(); ++i)
    size = size << 8 | static_cast<unsigned char>(packed[packed.size() - i]);
  return size;
}

// Discarding closes an archive without writing it, which suits both reading and a failed `Zip`.
struct ArchiveDrop {
  void operator()(zip_t* archive) const { zip_discard(archive); }
};
using Archive = std::unique_ptr<zip_t, ArchiveDrop>;

}  // namespace

std::string Gzip(std::string_view bytes, int level) {
  z_stream stream{};
  if (bytes.size() > INT_MAX || deflateInit2(&stream, level, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY))
    throw std::invalid_argument("can't be packed");
  // The bound leaves room for the worst case, so the single `deflate` call below can finish the
  // stream.
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = Bytes(bytes.data());
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = Bytes(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::optional<std::string> Gunzip(std::string_view packed, size_t limit) {
  z_stream stream{};
  if (packed.size() > INT_MAX || inflateInit2(&stream, GzipWindow)) return {};
  stream.next_in = Bytes(packed.data());
  stream.avail_in = static_cast<uInt>(packed.size());
  // The claim can be false, so the first buffer is also held to what that many packed bytes can
  // yield and to the limit. 100 bytes that claim 4 GB get 103201 bytes. The extra one keeps the
  // buffer from being empty and lets output beyond the limit show.
  std::string bytes(std::min({ClaimedSize(packed), packed.size() * HighestRatio, limit}) + 1, '\0');
  size_t size = 0;
  int result = Z_OK;
  while (result == Z_OK && size <= limit) {
    // Doubles, but stops one byte past the limit: that byte is enough to tell that there is too
    // much.
    if (size == bytes.size()) bytes.resize(std::min(size * 2, limit + 1));
    // Set anew in each round, as resizing may have moved the buffer.
    stream.next_out = Bytes(bytes.data()) + size;
    stream.avail_out = static_cast<uInt>(std::min<size_t>(bytes.size() - size, INT_MAX));
    result = inflate(&stream, Z_NO_FLUSH);
    size = static_cast<size_t>(stream.next_out - Bytes(bytes.data()));
    // A file may be several packed ones behind each other.
    if (result == Z_STREAM_END && stream.avail_in > 0) result = inflateReset(&stream);
  }
  inflateEnd(&stream);
  // Input that is cut off makes `inflate` stop without a stream end, and so do damaged bytes.
  if (result != Z_STREAM_END || size > limit) return {};
  bytes.resize(size);
  return bytes;
}

std::string Zip(std::string_view bytes, const std::string& name, int level) {
  zip_error_t error{};
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
  if (!target) throw std::bad_alloc();
  zip_source_keep(target);  // until its content was read
  std::unique_ptr<zip_source_t, decltype(&zip_source_free)> held(target, &zip_source_free);
  Archive archive(zip_open_from_source(target, ZIP_TRUNCATE, &error));
  // The bytes are neither copied nor freed by libzip, and they are read only in `zip_close`, so
  // they have to stay until then.
  zip_source_t* content = archive ? zip_source_buffer(archive.get(), bytes.data(), bytes.size(), 0) : nullptr;
  zip_int64_t entry = content ? zip_file_add(archive.get(), name.c_str(), content, 0) : -1;
  // `zip_close` does the packing. On success it also frees the archive, which is why the pointer
  // is released afterwards. On failure the archive remains and `ArchiveDrop` discards it.
  if (entry < 0 ||
      zip_set_file_compression(archive.get(), static_cast<zip_uint64_t>(entry), ZIP_CM_DEFLATE,
                               static_cast<zip_uint32_t>(level)) != 0 ||
      zip_close(archive.get()) != 0)
    throw std::runtime_error("can't be packed");
  (void)archive.release();

  zip_stat_t status;
  std::string packed;
  // `target` outlives the archive through the reference kept above and now holds the finished
  // file.
  if (zip_source_stat(target, &status) != 0 || zip_source_open(target) != 0)
    throw std::runtime_error("can't be packed");
  packed.resize(status.size);
  zip_int64_t size = zip_source_read(target, packed.data(), packed.size());
  zip_source_close(target);
  if (size != static_cast<zip_int64_t>(packed.size())) throw std::runtime_error("can't be packed");
  return packed;
}

std::optional<std::string> Unzip(std::string_view bytes, size_t limit) {
  zip_error_t error{};
  zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
  if (!source) return {};
  // Also checks that the archive's directory and entries agree, and refuses it if not.
  Archive archive(zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error));
  if (!archive) {
    // An opened archive owns its source; only after a failed opening is it still ours to free.
    zip_source_free(source);
    return {};
  }
  // Goes backwards and returns at the first entry that is no folder: of "a", "b" and "c/" it gives
  // "b". An archive without files gives none.
  for (zip_int64_t i = zip_get_num_entries(archive.get(), 0) - 1; i >= 0; --i) {
    auto entry = static_cast<zip_uint64_t>(i);
    std::string_view name = zip_get_name(archive.get(), entry, ZIP_FL_ENC_RAW);
    if (name.ends_with('/')) continue;  // a folder
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive.get(), entry, 0),
                                                            &zip_fclose);
    std::string content;
    char piece[16384];
    // 1 just lets the loop begin; -1 marks a file that can't be opened.
    zip_int64_t count = file ? 1 : -1;
    while (count > 0 && content.size() <= limit) {
      count = zip_fread(file.get(), piece, sizeof piece);
      if (count > 0) content.append(piece, static_cast<size_t>(count));
    }
    // Only 0 means that the end was reached. A failed read leaves -1, and content beyond the limit
    // leaves the positive count of the last piece.
    if (count != 0) return {};
    return content;
  }
  return {};
}

std::optional<std::string> PackLzf(std::string_view bytes, size_t limit) {
  if (bytes.empty() || bytes.size() > UINT_MAX || limit > UINT_MAX) return {};
  std::string packed(limit, '\0');
  // `lzf_compress` gives 0 if the result doesn't fit, and the empty string then becomes none.
  packed.resize(lzf_compress(bytes.data(), static_cast<unsigned>(bytes.size()), packed.data(),
                             static_cast<unsigned>(limit)));
  return packed.empty() ? std::nullopt : std::optional(std::move(packed));
}

std::optional<std::string> UnpackLzf(std::string_view packed, size_t limit) {
  if (packed.empty() || packed.size() > UINT_MAX || limit > UINT_MAX) return {};
  // The form doesn't tell its length, so the whole limit is allocated first. Pass a close one.
  std::string bytes(limit, '\0');
  bytes.resize(lzf_decompress(packed.data(), static_cast<unsigned>(packed.size()), bytes.data(),
                              static_cast<unsigned>(limit)));
  return bytes.empty() ? std::nullopt : std::optional(std::move(bytes));
}

bool UnpackLz4(std::string_view packed, void* bytes, size_t size) {
  if (packed.size() > INT_MAX || size > INT_MAX) return false;
  // The result is negative for damaged input. Even when this returns false, part of `bytes` may
  // have been written.
  const int unpacked = LZ4_decompress_safe(packed.data(), static_cast<char*>(bytes),
                                           static_cast<int>(packed.size()), static_cast<int>(size));
  return unpacked >= 0 && static_cast<size_t>(unpacked) == size;
}

}  // namespace engine::Compression
