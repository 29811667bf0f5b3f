/*
 * Finds letters in two fonts, one for most text and a Korean one for what the first lacks, and
 * gives their widths, kerning and pictures as parts of the em. FreeType supplies the outlines and
 * HarfBuzz the kerning. A picture is rendered at the finer resolution, turned into a distance
 * field and placed in the atlas for letters. Each result is kept by letter or pair, so the work is
 * done once.
 */
#include "engine/graphics/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/Log.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/DistanceField.h"

namespace engine {

namespace {

constexpr char32_t kMissing = 0xfffd;

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

/// Opens a font file; of a collection, the font of that family.
FT_Face Open(const std::string& path, std::string_view family) {
    FT_Face face = nullptr;
    // How many fonts the file holds is known only after opening one, so the loop ends at the last
    // index or the first failure, with nullptr.
    for (FT_Long index = 0; FT_New_Face(Library(), path.c_str(), index, &face) == 0; ++index) {
        if (face->num_faces == 1 || family == face->family_name) {
            // The field is coarser than its source by kFiner, so it comes out at kPixelsPerEm.
            FT_Set_Pixel_Sizes(face, 0, Font::kPixelsPerEm * DistanceField::kFiner);
            return face;
        }
        const bool isLast = index + 1 == face->num_faces;
        FT_Done_Face(face);
        if (isLast) break;
    }
    return nullptr;
}

std::string FindNoto(const std::string& file, const char* package) {
    for (const char* folder : {"truetype/noto/", "opentype/noto/", "noto/", "noto-cjk/", "google-noto/"})
        if (const std::string path = "/usr/share/fonts/" + (folder + file); std::filesystem::exists(path))
            return path;
    LogError("The font " + file + " is missing. Please install the package " + package + ".");
    return {};
}

hb_font_t* OpenPairs(const std::string& path) {
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(blob, 0);
    hb_font_t* font = hb_font_create(face);
    // The font holds its own reference to the face, and the face to the blob, so giving up ours
    // frees neither.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return font;
}

}  // namespace

Font& Font::Get(FontWeight weight) {
    // Both open at the first call and are not freed. The enum's values index the array, so the
    // order has to match.
    static Font* const fonts[] = {new Font(FontWeight::Regular), new Font(FontWeight::Bold)};
    return *fonts[static_cast<int>(weight)];
}

Font::Font(FontWeight weight) {
    const std::string name = weight == FontWeight::Bold ? "Bold" : "Regular";
    const std::string mainFile = FindNoto("NotoSans-" + name + ".ttf", "fonts-noto-core");
    main = Open(mainFile, "Noto Sans");
    pairs = OpenPairs(mainFile);
    korean = Open(FindNoto("NotoSansCJK-" + name + ".ttc", "fonts-noto-cjk"), "Noto Sans CJK KR");
}

const Font::Letter& Font::Find(char32_t letter) {
    if (const auto known = letters.find(letter); known != letters.end()) return known->second;
    for (FT_Face face : {main, korean}) {
        const FT_UInt index = face ? FT_Get_Char_Index(face, letter) : 0;
        // FreeType returns index 0 for a letter the font doesn't have.
        if (index == 0 || FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE) != 0) continue;
        // Unscaled widths are in font units: 600 of 1000 per em give 0.6.
        const float advance = static_cast<float>(face->glyph->metrics.horiAdvance) / face->units_per_EM;
        return letters[letter] = {face, index, advance};
    }
    // Ends the recursion when neither font has the replacement character: a gap of half an em
    // without a picture.
    if (letter == kMissing) return letters[letter] = {nullptr, 0, 0.5f};
    const Letter missing = Find(kMissing);
    // Kept under the letter asked for, so it isn't searched again.
    return letters[letter] = missing;
}

float Font::Advance(char32_t letter) { return Find(letter).advance; }

float Font::Kerning(char32_t left, char32_t right) {
    // The left letter fills the upper half, so AV and VA are different pairs.
    const uint64_t pair = uint64_t{left} << 32 | right;
    if (const auto known = kerning.find(pair); known != kerning.end()) return known->second;
    const Letter first = Find(left);
    const Letter second = Find(right);
    // `pairs` is made from the main font's file and knows nothing of the Korean one, so mixed
    // pairs get 0.
    const bool isKnown = main && first.face == main && second.face == main;
    return kerning[pair] = isKnown ? MeasureKerning(left, right) : 0;
}

float Font::MeasureKerning(char32_t left, char32_t right) const {
    hb_buffer_t* buffer = hb_buffer_create();
    const uint32_t text[] = {left, right};
    hb_buffer_add_utf32(buffer, text, 2, 0, 2);
    hb_buffer_guess_segment_properties(buffer);
    // A ligature would merge the two letters into one glyph and leave no distance to measure.
    const hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END};
    hb_shape(pairs, buffer, &noLigatures, 1);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    // Kerning shows as a change of the first glyph's advance. With 1000 units per em, 560 instead
    // of 600 gives -0.04. If shaping does not end in two glyphs, the pair counts as unkerned.
    const int closer =
        count == 2 ? positions[0].x_advance - hb_font_get_glyph_h_advance(pairs, glyphs[0].codepoint) : 0;
    // The glyphs and positions belong to the buffer, so it has to outlive the calculation above.
    hb_buffer_destroy(buffer);
    return static_cast<float>(closer) / main->units_per_EM;
}

const Font::Glyph& Font::Picture(char32_t letter) {
    if (const auto known = glyphs.find(letter); known != glyphs.end()) return known->second;
    // Empty pictures are kept too, so a space is not tried again.
    return glyphs[letter] = Draw(letter);
}

Font::Glyph Font::Draw(char32_t letter) {
    const Letter& found = Find(letter);
    // Hinting would fit the outline to one pixel size, but the field serves all sizes. An embedded
    // bitmap would have no outline to render.
    if (!found.face || FT_Load_Glyph(found.face, found.index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0)
        return {};
    const FT_GlyphSlot slot = found.face->glyph;
    // A space loads well but has no points.
    if (slot->outline.n_points == 0 || FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return {};
    const FT_Bitmap& drawn = slot->bitmap;
    const DistanceField field =
        DistanceField::Of(drawn.buffer, static_cast<int>(drawn.width), static_cast<int>(drawn.rows),
                          drawn.pitch, slot->bitmap_left, slot->bitmap_top, kReachInPixels);
    const int width = field.width;
    const int height = field.height;
    // The function takes its own copy of the distances, as the field ends with this call.
    const Atlas::Place place =
        Atlas::Letters().Add(width, height, [distances = field.distances] { return distances; });

    Glyph glyph;
    glyph.page = place.page;
    const auto onPage = [](int pixel) { return static_cast<float>(pixel) / AtlasPage::kSide; };
    glyph.u0 = onPage(place.x);
    glyph.v0 = onPage(place.y);
    glyph.u1 = onPage(place.x + width);
    glyph.v1 = onPage(place.y + height);
    const auto inText = [](int pixel) { return static_cast<float>(pixel) / kPixelsPerEm; };
    glyph.left = inText(field.left);
    glyph.top = inText(field.top);
    glyph.right = inText(field.left + width);
    // The top counts upwards from the baseline, so the height is subtracted.
    glyph.bottom = inText(field.top - height);
    return glyph;
}

}  // namespace engine
