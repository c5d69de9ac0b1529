/*
 * Packs and unpacks gzip data in memory with zlib. Gzip reserves the largest possible result and
 * needs one call, while Gunzip can't know the size beforehand and grows its buffer step by step up
 * to the caller's limit.
 */
#include "engine/files/Gzip.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace Engine {

namespace {

// 15 is zlib's largest window, 32 KiB. Adding 16 selects the gzip header and trailer instead of
// zlib's own.
constexpr int WindowBits = 15, GzipFormat = 16;

z_stream StreamOf(std::string_view input) {
    z_stream stream{};
    // The stream only points at the input, which has to outlive it. The cast is needed for the
    // field's type; zlib doesn't write there.
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
    stream.avail_in = static_cast<uInt>(input.size());
    return stream;
}

}  // namespace

std::string Gzip(std::string_view data) {
    z_stream stream = StreamOf(data);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, WindowBits + GzipFormat, 8, Z_DEFAULT_STRATEGY) !=
        Z_OK)
        throw std::bad_alloc();
    // deflateBound depends on the settings, so it comes after deflateInit2. It covers the worst
    // case, which lets a single call with Z_FINISH complete the file.
    std::string file(deflateBound(&stream, stream.avail_in), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(file.data());
    stream.avail_out = static_cast<uInt>(file.size());
    deflate(&stream, Z_FINISH);
    file.resize(stream.total_out);
    deflateEnd(&stream);
    return file;
}

std::string Gunzip(std::string_view file, std::size_t limit) {
    z_stream stream = StreamOf(file);
    if (inflateInit2(&stream, WindowBits + GzipFormat) != Z_OK) throw std::bad_alloc();
    std::string data;
    int result = Z_OK;
    while (result == Z_OK && data.size() <= limit) {
        const std::size_t size = data.size();
        // Doubles the buffer, but stops one byte above the limit, so that a result of exactly the
        // limit differs from one that is too long. For a file of 100 bytes and a limit of 2000,
        // the sizes are 1424 and then 2001.
        data.resize(std::min(std::max(size * 2, file.size() * 4 + 1024), limit + 1));
        stream.next_out = reinterpret_cast<Bytef*>(data.data() + size);
        stream.avail_out = static_cast<uInt>(data.size() - size);
        // A file that is cut off ends the loop too: without further input inflate makes no
        // progress and returns Z_BUF_ERROR, not Z_STREAM_END.
        result = inflate(&stream, Z_NO_FLUSH);
        data.resize(data.size() - stream.avail_out);
    }
    // Comes before the checks, so that zlib's memory is freed when they throw.
    inflateEnd(&stream);
    if (data.size() > limit) throw std::runtime_error("The unpacked data is too long");
    if (result != Z_STREAM_END) throw std::runtime_error("The gzip file is damaged");
    return data;
}

}  // namespace Engine
