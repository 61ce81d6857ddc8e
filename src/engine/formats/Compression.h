#pragma once

#include <optional>
#include <string>
#include <string_view>

// Packed bytes. Unpacking gives none for damaged input, and for more than `limit` bytes: a few bytes may
// claim to hold gigabytes.
namespace engine::Compression {

constexpr size_t UsualLimit = size_t{64} << 20;

std::string Gzip(std::string_view bytes, int level = 9);
std::optional<std::string> Gunzip(std::string_view packed, size_t limit = UsualLimit);

// A ZIP archive with one file. Reading takes the last file of an archive.
std::string Zip(std::string_view bytes, const std::string& name, int level);
std::optional<std::string> Unzip(std::string_view archive, size_t limit = UsualLimit);

// The small and fast LZF form, which knows neither its length nor a check value. None, too, if the packed
// bytes don't fit into `limit`.
std::optional<std::string> PackLzf(std::string_view bytes, size_t limit);
std::optional<std::string> UnpackLzf(std::string_view packed, size_t limit);

// LZ4, the quickest: built pictures are packed by it. False unless the bytes are exactly `size`.
bool UnpackLz4(std::string_view packed, void* bytes, size_t size);

}  // namespace engine::Compression
