#include "runtime/gpu/CompressedImage.h"

#include "runtime/gpu/Gpu.h"

std::optional<CompressedImage> CompressedImage::read(Span bytes) {
    constexpr int LargestLog2 = 14;
    if (bytes.size() < 10 || view(bytes.first(3)) != "ATF") return std::nullopt;
    const int code = bytes[6] & 7, levels = bytes[9];
    if ((code != 3 && code != 5) || bytes[7] > LargestLog2 || bytes[8] > LargestLog2) return std::nullopt;
    CompressedImage image{
        code == 3 ? GpuFormat::Compressed : GpuFormat::CompressedAlpha, 1 << bytes[7], 1 << bytes[8], {}};
    if (levels < 1 || levels > GpuContext::allLevels(image.width, image.height)) return std::nullopt;

    Span rest = bytes.subspan(10);
    for (int level = 0; level < levels; ++level) {
        const size_t across = (std::max(image.width >> level, 1) + 3) / 4;
        const size_t down = (std::max(image.height >> level, 1) + 3) / 4;
        const size_t size = across * down * (code == 3 ? 8 : 16);
        if (rest.size() < 4 + size) return std::nullopt;
        if ((rest[0] | rest[1] << 8 | rest[2] << 16 | uint32_t{rest[3]} << 24) != size) return std::nullopt;
        image.levels.push_back(rest.subspan(4, size));
        rest = rest.subspan(4 + size);
    }
    return image;
}
