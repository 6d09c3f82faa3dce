/*
 * Decodes PNG and JPEG files to BGRA pixels, draws on them through Cairo and writes them as PNG.
 * Images can share one Pixels object, so every change to the picture goes through edit(), which
 * first separates shared pixels and marks a new revision. Cairo needs colours multiplied by alpha:
 * decoding can do this, and png() reverses it. A PNG may also stay compressed until pixels() is
 * first called.
 */
#include "runtime/display/Image.h"

#include <cairo.h>
#include <jpeglib.h>
#include <libdeflate.h>
#include <png.h>
#include <sys/mman.h>

#include <algorithm>
#include <csetjmp>

#include "runtime/base/Error.h"
#include "runtime/display/CairoPainter.h"
#include "runtime/display/LazyImageDecoding.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Worker.h"

namespace {

// Uses large memory pages, since the page faults of many small ones can take longer than the decoding.
void allocate(Bytes& data, size_t size) {
    // The advice on page size must come before the memory is first written, so the memory is
    // reserved, advised and only then resized.
    data.reserve(size);
#ifdef MADV_HUGEPAGE
    constexpr size_t LargePage = 2 << 20;
    void* first = data.data();
    size_t rest = size;
    // std::align moves `first` up to a 2 MiB boundary and shortens `rest`, or fails if no large
    // page fits. For 5 MiB that start 1 MiB before a boundary, the last 4 MiB are advised.
    if (std::align(LargePage, LargePage, first, rest)) madvise(first, rest - rest % LargePage, MADV_HUGEPAGE);
#endif
    data.resize(size);
}

// Allocates the pixels. Returns false if the picture is larger than any that the client shows, since a
// damaged file of a few bytes may claim any size.
bool allocatePixels(Image::Pixels& pixels, size_t width, size_t height) {
    constexpr size_t LongestSide = 16384, Most = 4096 * 4096;
    // The sides are checked first, so that the product can't overflow. A picture of 16384 x 1024
    // just fits.
    if (width > LongestSide || height > LongestSide || width * height > Most) return false;
    pixels.width = static_cast<int>(width);
    pixels.height = static_cast<int>(height);
    allocate(pixels.data, 4 * width * height);
    return true;
}

void multiplyAlpha(Bytes& bgra) {
    for (size_t i = 0; i + 3 < bgra.size(); i += 4) {
        const uint32_t alpha = bgra[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest value: 200 at alpha 128 gives 25727 / 255 = 100.
        for (size_t k = 0; k < 3; ++k) bgra[i + k] = static_cast<uint8_t>((bgra[i + k] * alpha + 127) / 255);
    }
}

// The density (pixels per unit) is stored in a non-standard chunk directly after the PNG header, since the
// standard chunk for the resolution refers to printed pictures. DensityChunk is the start of that chunk: the
// length of its data (1) and its name. The density and a checksum follow.
constexpr size_t HeaderEnd = 33;
// The length is given explicitly, since the text would otherwise end at its first zero byte.
constexpr std::string_view DensityChunk("\0\0\0\1deNs", 8);

void addDensity(Bytes& png, int density) {
    Bytes chunk(DensityChunk.begin(), DensityChunk.end());
    chunk.push_back(static_cast<uint8_t>(density));
    // A PNG checksum covers the chunk's name and data but not its length, so the first 4 bytes are
    // skipped. It is stored with the highest byte first.
    const uint32_t sum = libdeflate_crc32(0, chunk.data() + 4, 5);
    for (const int shift : {24, 16, 8, 0}) chunk.push_back(static_cast<uint8_t>(sum >> shift));
    png.insert(png.begin() + HeaderEnd, chunk.begin(), chunk.end());
}

int densityOf(Span png) {
    const size_t end = HeaderEnd + DensityChunk.size();
    const bool said = png.size() > end && view(png.subspan(HeaderEnd, DensityChunk.size())) == DensityChunk;
    // Without the chunk, or with a stored 0, the density is 1, so callers can divide by it.
    return said && png[end] ? png[end] : 1;
}

bool decodePng(Span bytes, Image::Pixels& pixels) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return false;
    // This must follow the start of reading, which sets the format to that of the file.
    png.format = PNG_FORMAT_BGRA;
    pixels.density = densityOf(bytes);
    if (allocatePixels(pixels, png.width, png.height)) {
        return png_image_finish_read(&png, nullptr, pixels.data.data(), 0, nullptr) != 0;
    }
    // png_image_finish_read() frees the reader itself; only this path, which doesn't reach it, has
    // to.
    png_image_free(&png);
    return false;
}

bool isPng(Span bytes) { return bytes.size() > 8 && png_sig_cmp(bytes.data(), 0, 8) == 0; }

// Pixels that are not decoded yet; only their size is known.
struct LazyPixels : Image::Pixels {
    LazyPixels(Bytes png, bool premultiply) : png(std::move(png)), premultiply(premultiply) {
        png_image header{};
        header.version = PNG_IMAGE_VERSION;
        // On failure the size stays 0, by which decodeLater() recognises a file that it can't use.
        if (!png_image_begin_read_from_memory(&header, this->png.data(), this->png.size())) return;
        width = static_cast<int>(header.width);
        height = static_cast<int>(header.height);
        density = densityOf(this->png);
        png_image_free(&header);
    }
    void decode() {
        // The compressed bytes are given up here, so decoding can run only once.
        if (!decodePng(std::exchange(png, {}), *this)) throw Error("[Image] cannot decode a damaged PNG");
        if (premultiply) multiplyAlpha(data);
    }

    Bytes png;
    const bool premultiply;
};

// libjpeg's error_exit must not return, so it jumps back into decodeJpeg(). The jump buffer
// follows the error manager in one object, where the handler finds it through `err`.
struct JpegFailure : jpeg_error_mgr {
    std::jmp_buf back;
};

// Limits the scans of a progressive JPEG: a scan of a few bytes already costs a pass over the whole picture,
// so a small damaged file could take minutes.
void limitScans(j_common_ptr common) {
    constexpr int MaxScans = 100;
    if (reinterpret_cast<j_decompress_ptr>(common)->input_scan_number > MaxScans)
        common->err->error_exit(common);
}

bool decodeJpeg(Span bytes, Image::Pixels& pixels) {
    jpeg_decompress_struct jpeg{};
    JpegFailure failure;
    jpeg.err = jpeg_std_error(&failure);
    failure.error_exit = [](j_common_ptr common) {
        std::longjmp(static_cast<JpegFailure*>(common->err)->back, 1);
    };
    failure.emit_message = [](j_common_ptr, int) {};
    // This comes before the first libjpeg call that can fail. The struct is zeroed above, so
    // destroying it works even if its creation failed.
    if (setjmp(failure.back)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_progress_mgr progress{};
    progress.progress_monitor = limitScans;
    // Creating the decompressor clears the struct, so the progress monitor can only be set
    // afterwards.
    jpeg.progress = &progress;
    jpeg_mem_src(&jpeg, bytes.data(), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    // Reading the header chooses a default colour space, so this must come after it.
    jpeg.out_color_space = JCS_EXT_BGRA;
    const bool fits = allocatePixels(pixels, jpeg.image_width, jpeg.image_height);
    if (fits) {
        // This call also allocates memory for the whole picture, so it is skipped if the picture is too
        // large.
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height) {
            JSAMPROW row = pixels.data.data() + size_t{4} * jpeg.output_width * jpeg.output_scanline;
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
    }
    jpeg_destroy_decompress(&jpeg);
    return fits;
}

// Draws on an image's pixels through Cairo.
struct Canvas {
    // Cairo writes straight into the image's pixels, so the image must outlive the canvas and keep
    // its buffer. Callers rule out empty images first.
    explicit Canvas(Image& image)
        : surface(cairo_image_surface_create_for_data(image.edit(), CAIRO_FORMAT_ARGB32, image.width(),
                                                      image.height(), image.width() * 4)),
          cairo(cairo_create(surface)) {}
    ~Canvas() {
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
    }
    void transform(const glm::dmat3& m) {
        const cairo_matrix_t matrix{m[0][0], m[0][1], m[1][0], m[1][1], m[2][0], m[2][1]};
        cairo_transform(cairo, &matrix);
    }
    cairo_surface_t* surface;
    cairo_t* cairo;
};

}  // namespace

Image::Image(int width, int height) {
    if (width <= 0 || height <= 0) return;
    _pixels = make<Pixels>();
    _pixels->width = width;
    _pixels->height = height;
    allocate(_pixels->data, size_t{4} * width * height);
}

std::optional<Image> Image::decode(Span bytes, bool premultiply) {
    Image image;
    image._pixels = make<Pixels>();
    const bool png = isPng(bytes);
    if (!(png ? decodePng : decodeJpeg)(bytes, *image._pixels)) return std::nullopt;
    // Pixels from a JPEG are opaque, so there is nothing to multiply.
    if (png && premultiply) multiplyAlpha(image._pixels->data);
    return image;
}

void Image::decodeLater(Bytes bytes, bool premultiply, std::function<void(std::optional<Image>)> done) {
    // The background job fills this shared result, and `done` then takes it; it is nullopt if
    // decoding failed.
    const auto image = make<std::optional<Image>>();
    runInBackground(
        [image, bytes = std::move(bytes), premultiply] {
            if (LazyImageDecoding::applies() && isPng(bytes)) {
                image->emplace()._pixels = make<LazyPixels>(bytes, premultiply);
                // Only the header has been read so far. Damage further on appears later, as an
                // Error from pixels().
                if ((*image)->empty()) image->reset();
            } else {
                // If this throws because memory runs out, `done` gets nullopt.
                *image = decode(bytes, premultiply);
            }
        },
        [image, done = std::move(done)] { done(std::move(*image)); }, Worker::Pictures);
}

Bytes Image::png() const {
    if (empty()) return {};
    Bytes plain(pixels(), pixels() + size_t{4} * width() * height());
    for (size_t i = 0; i < plain.size(); i += 4) {
        const uint32_t alpha = plain[i + 3];
        // Alpha 0 would divide by zero, and 255 changes nothing. In between, rounding can lose a
        // little: 200 at alpha 128 was stored as 100 and comes back as 199.
        if (alpha == 0 || alpha == 255) continue;
        for (size_t k = 0; k < 3; ++k) {
            plain[i + k] =
                static_cast<uint8_t>(std::min<uint32_t>(255, (plain[i + k] * 255u + alpha / 2) / alpha));
        }
    }
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width());
    png.height = static_cast<png_uint_32>(height());
    png.format = PNG_FORMAT_BGRA;
    // This is an upper limit for the buffer; writing replaces it with the real size, to which
    // `out` is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes out(size);
    if (!png_image_write_to_memory(&png, out.data(), &size, 0, plain.data(), 0, nullptr)) {
        throw Error(std::string("[Image] cannot write a PNG: ") + png.message);
    }
    out.resize(size);
    if (density() != 1) addDensity(out, density());
    return out;
}

int Image::width() const { return _pixels ? _pixels->width : 0; }
int Image::height() const { return _pixels ? _pixels->height : 0; }
// The density belongs to the pixels, so it changes for all images that share them.
void Image::setDensity(int density) {
    if (_pixels) _pixels->density = density;
}

const uint8_t* Image::pixels() const {
    if (!_pixels) return nullptr;
    // A width without data marks pixels that are still compressed, and only LazyPixels may be in
    // that state, or the cast would be wrong.
    if (_pixels->width && _pixels->data.empty()) static_cast<LazyPixels&>(*_pixels).decode();
    return _pixels->data.data();
}

uint8_t* Image::edit() {
    // Calling pixels() first also decodes lazy pixels. The copy below is a plain Pixels, which
    // would lose the compressed bytes.
    if (!pixels()) return nullptr;
    if (_pixels.use_count() > 1) {
        auto own = make<Pixels>(*_pixels);
        own->kept = nullptr;
        _pixels = std::move(own);
    }
    // ChangeFinder hashes the revision, so without this an edited picture would look unchanged to
    // it.
    _pixels->revision.change();
    return _pixels->data.data();
}

uint32_t Image::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width() || y >= height()) return 0;
    const uint8_t* p = pixels() + 4 * (size_t(y) * width() + x);
    // The result is 0xAARRGGBB, with the colours as stored.
    return uint32_t{p[3]} << 24 | p[2] << 16 | p[1] << 8 | p[0];
}

void Image::clear(const Box& area) {
    if (empty()) return;
    const Canvas canvas(*this);
    cairo_set_operator(canvas.cairo, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(canvas.cairo, area.x, area.y, area.width, area.height);
    cairo_fill(canvas.cairo);
}

void Image::paint(const std::function<void(cairo_t*)>& paint) {
    // The temporary canvas lives until `paint` returns, so the callback must not keep the pointer.
    if (!empty()) paint(Canvas(*this).cairo);
}

void Image::draw(Node& node, const glm::dmat3& matrix, bool smooth) {
    if (empty()) return;
    Canvas canvas(*this);
    canvas.transform(matrix);
    if (!smooth) cairo_set_antialias(canvas.cairo, CAIRO_ANTIALIAS_NONE);
    CairoPainter(canvas.cairo).content(node);
}

void Image::draw(const Image& image, const glm::dmat3& matrix, bool smooth) {
    if (empty() || image.empty()) return;
    const Image source = image;  // a copy, so that an image drawn on itself reads its old pixels
    // `source` holds a second reference, which makes edit() separate the pixels when both images
    // share them.
    Canvas canvas(*this);
    canvas.transform(matrix);
    // The surface reads the pixels of `source` without copying them. `source` is declared before
    // `canvas` and so outlives the pattern that uses them.
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(const_cast<uint8_t*>(source.pixels()), CAIRO_FORMAT_ARGB32,
                                            source.width(), source.height(), source.width() * 4);
    cairo_set_source_surface(canvas.cairo, surface, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(canvas.cairo),
                             smooth ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    cairo_paint(canvas.cairo);
    cairo_surface_destroy(surface);
}

Image Image::scaled(int width, int height, bool smooth) const {
    Image out(width, height);
    if (out.empty() || empty()) return out;
    glm::dmat3 matrix(1);
    // Doubling the width from 50 to 100 gives the factor 2. Empty images have returned by now, so
    // this doesn't divide by 0.
    matrix[0][0] = double(width) / this->width();
    matrix[1][1] = double(height) / this->height();
    out.draw(*this, matrix, smooth);
    return out;
}

void Image::release() {
    // The shared pixels are emptied, not just let go, so their memory is freed even while other
    // images hold them; those images become empty too.
    if (!_pixels) return;
    *_pixels = Pixels();
    _pixels.reset();
}
