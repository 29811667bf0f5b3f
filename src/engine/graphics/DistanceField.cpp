/*
 * Computes for each pixel of a small field the signed distance to the outline of a finer bitmap.
 * The bitmap is placed in a wider grid that lines up with the field. Two grids of squared
 * distances, to the letter and to the area around it, are seeded from the coverage and spread
 * along columns and rows by Line. Their roots are subtracted, averaged over the fine pixels of
 * each field pixel and scaled to a byte.
 */
#include "engine/graphics/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float kFar = 1e10f;

/// Distance transform along one line: each value becomes the minimum, over all places of the line, of the
/// value there plus the squared distance to it. That is the lower envelope of equal parabolas.
class Line {
public:
    // One more start than parabolas, since the last one's stretch needs an end too.
    explicit Line(int longest)
        : offered(size_t(longest)), lowest(size_t(longest)), from(size_t(longest) + 1) {}

    void Spread(float* values, int count, int step) {
        for (int i = 0; i < count; ++i) offered[size_t(i)] = values[i * step];
        int last = 0;
        lowest[0] = 0;
        // Lower than a crossing can get: values differ by about kFar at most, and Crossing halves
        // that at least. So the loop below stops before it drops the first parabola.
        from[0] = -kFar;
        from[1] = kFar;
        for (int place = 1; place < count; ++place) {
            // A parabola that would begin at or after this crossing is nowhere the lowest, so it
            // is dropped and the one before it is tried.
            float crossing = Crossing(place, lowest[size_t(last)]);
            while (crossing <= from[size_t(last)]) crossing = Crossing(place, lowest[size_t(--last)]);
            lowest[size_t(++last)] = place;
            from[size_t(last)] = crossing;
            from[size_t(last) + 1] = kFar;
        }
        for (int i = 0, parabola = 0; i < count; ++i) {
            while (from[size_t(parabola) + 1] < static_cast<float>(i)) ++parabola;
            const int place = lowest[size_t(parabola)];
            const auto away = static_cast<float>(i - place);
            values[i * step] = offered[size_t(place)] + away * away;
        }
    }

private:
    float Crossing(int right, int left) const {
        const auto r = static_cast<float>(right), l = static_cast<float>(left);
        // Where the two parabolas meet: with 0 offered at places 0 and 4 it is 16 / 8 = 2.
        return (offered[size_t(right)] + r * r - offered[size_t(left)] - l * l) / (2 * (r - l));
    }

    std::vector<float> offered;
    std::vector<int> lowest;
    std::vector<float> from;
};

void SpreadSquares(std::vector<float>& squares, int width, int height) {
    Line line(std::max(width, height));
    // Squared distances add up by axis, so columns and then rows suffice: 4 up and 3 across give
    // 16 + 9 = 25.
    for (int x = 0; x < width; ++x) line.Spread(&squares[size_t(x)], height, width);
    for (int y = 0; y < height; ++y) line.Spread(&squares[size_t(y) * size_t(width)], width, 1);
}

int RoundDown(int value) {
    // Plain division rounds towards zero, which would make -3 / 2 into -1; this gives -2. Negated
    // before and after, it rounds up.
    return value >= 0 ? value / DistanceField::kFiner
                      : -((-value + DistanceField::kFiner - 1) / DistanceField::kFiner);
}

}  // namespace

DistanceField DistanceField::Of(const uint8_t* coverage, int width, int height, int pitch, int left, int top,
                                int reach) {
    DistanceField field;
    // Left and bottom round down, right and top up, so no source pixel falls outside. Left 3,
    // width 6 and reach 4 give a field from 1 - 4 = -3 to 5 + 4 = 9.
    field.left = RoundDown(left) - reach;
    field.top = -RoundDown(-top) + reach;
    field.width = -RoundDown(-(left + width)) + reach - field.left;
    field.height = field.top - (RoundDown(top - height) - reach);

    // Squared distances of each source pixel to the letter, and to the area around it. How much of a pixel is
    // covered tells where in it the outline runs.
    const int fineWidth = field.width * kFiner, fineHeight = field.height * kFiner;
    std::vector<float> outside(size_t(fineWidth) * size_t(fineHeight), kFar), inside(outside.size(), 0);
    for (int y = 0; y < height; ++y) {
        const size_t row =
            size_t(y + field.top * kFiner - top) * size_t(fineWidth) + size_t(left - field.left * kFiner);
        for (int x = 0; x < width; ++x) {
            const uint8_t covered = coverage[y * pitch + x];
            if (covered == 0) continue;
            // How far the pixel's middle lies outside the outline: a quarter covered gives about
            // 0.25, and three quarters give -0.25, which counts as inside.
            const float middle = 0.5f - static_cast<float>(covered) / 255;
            outside[row + size_t(x)] = covered == 255 ? 0 : std::max(0.0f, middle) * std::max(0.0f, middle);
            inside[row + size_t(x)] =
                covered == 255 ? kFar : std::max(0.0f, -middle) * std::max(0.0f, -middle);
        }
    }
    SpreadSquares(outside, fineWidth, fineHeight);
    SpreadSquares(inside, fineWidth, fineHeight);

    // The sum holds kFiner squared samples, measured in fine pixels. Dividing by kFiner three
    // times gives the mean in field pixels, of which `reach` make 128.
    const float scale = 128.0f / static_cast<float>(reach * kFiner * kFiner * kFiner);
    field.distances.resize(size_t(field.width) * size_t(field.height));
    for (int y = 0; y < field.height; ++y)
        for (int x = 0; x < field.width; ++x) {
            float sum = 0;
            for (int fine = 0; fine < kFiner * kFiner; ++fine) {
                const size_t at = size_t(y * kFiner + fine / kFiner) * size_t(fineWidth) +
                                  size_t(x * kFiner + fine % kFiner);
                sum += std::sqrt(inside[at]) - std::sqrt(outside[at]);
            }
            field.distances[size_t(y) * size_t(field.width) + size_t(x)] =
                static_cast<uint8_t>(std::clamp(128 + sum * scale, 0.0f, 255.0f));
        }
    return field;
}

}  // namespace engine
