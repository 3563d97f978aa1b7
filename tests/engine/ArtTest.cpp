#include <SDL.h>
#include <gtest/gtest.h>

#include <fstream>

#include "base/Log.h"
#include "engine/art/Art.h"
#include "engine/art/ArtCache.h"
#include "engine/art/ArtNames.h"
#include "engine/art/ArtSource.h"
#include "engine/window/Window.h"
#include "support/TestFolder.h"

namespace {

class ArtTest : public testing::Test {
 protected:
  ArtTest() : log([this](LogLevel, std::string_view line) { lines.emplace_back(line); }) {
    std::filesystem::create_directories(folder / "parts");
    write("parts/shared.xml", R"(<parts>
      <colors sea="#0080ff"/>
      <part name="tile" size="20 10" slices="4" color="$sea" mark="">
        <rect width="20" height="10" fill="$color"/>
        <icon of="$mark" x="5" y="0" size="10"/>
      </part>
      <part name="spot" size="100"><rect width="100" height="100" fill="#00ff00"/></part>
    </parts>)");
  }

  void write(const std::string& file, std::string_view text) { std::ofstream(folder / file) << text; }
  bool logged(std::string_view part) const {
    return std::any_of(lines.begin(), lines.end(),
                       [&](const std::string& line) { return line.find(part) != line.npos; });
  }

  TestFolder folder{"vorn-art"};
  std::vector<std::string> lines;
  LogCapture log;
};

}  // namespace

TEST(ArtNames, standForValuesAndShades) {
  ArtNames colors;
  colors.set("gold", "#ffc93c");
  ArtNames names(&colors);
  names.set("cloth", "gold");
  names.set("rim", "$cloth");
  names.set("turn", "45");
  EXPECT_EQ(names.paint("$cloth $rim rotate($turn) ${turn}px"), "#ffc93c #ffc93c rotate(45) 45px");
  EXPECT_EQ(names.fill("Frame_${cloth}_1"), "Frame_gold_1");
  EXPECT_GT(ArtNames::color(names.paint("$cloth+")).b, 0.4f);
  EXPECT_LT(ArtNames::color(names.paint("$cloth--")).r, ArtNames::color(names.paint("$cloth-")).r);
  std::string unknown;
  EXPECT_EQ(names.paint("$nobody", &unknown), "#ff00ff");
  EXPECT_EQ(unknown, "nobody");
}

TEST_F(ArtTest, showsFiguresAtRest) {
  for (const char* place : {"rigs", "art/parts"}) std::filesystem::create_directories(folder / place);
  write("rigs/doll.xml", R"(<rig>
    <colors coat="#111111"/>
    <bone name="body" at="0 -20"><bone name="head" at="5 -30" turn="90"/></bone>
    <slots><slot name="body" part="box"/><slot name="head"/></slots>
    <part name="box"><rect width="8" height="8" fill="$coat"/></part>
    <part name="hat"><circle r="4" fill="$coat > #ffffff"/></part>
    <skins><skin name="red" head="hat" coat="#ff0000"/></skins>
  </rig>)");
  ArtSource source(folder / "art");
  auto shown = [&](const char* figure, std::string_view part) {
    return source.plain(figure).find(part) != std::string::npos;
  };
  EXPECT_TRUE(shown("<figure rig='doll'/>", "#111111"));
  EXPECT_FALSE(shown("<figure rig='doll'/>", "circle"));
  const char* dressed = "<figure rig='doll' skins='red' slots='head' x='3' y='4' size='50'/>";
  EXPECT_TRUE(shown(dressed, "translate(3 4) scale(0.5)"));
  EXPECT_TRUE(shown(dressed, "translate(0 -20) rotate(0) translate(5 -30) rotate(90)"));
  EXPECT_TRUE(shown(dressed, "stop-color=\"#ff0000\""));
  EXPECT_FALSE(shown(dressed, "rect"));
  EXPECT_FALSE(logged("doll"));
  source.plain("<figure rig='nobody'/>");
  EXPECT_TRUE(logged("there is no rig \"nobody\""));
}

TEST_F(ArtTest, knowsSizesWithoutAWindow) {
  write("UI.xml", R"(<atlas>
    <tile name="Plain"/>
    <tile name="Large" size="40" slices="1 2 3 4"/>
    <each color="Red Blue"><tile name="Tile_$color" color="#102030"/></each>
    <sprite name="Own" size="30 5"><spot x="2" size="4"/></sprite>
  </atlas>)");
  Art art(folder, {}, nullptr, 1);
  EXPECT_EQ(art.names("UI"), (std::vector<std::string>{"Plain", "Large", "Tile_Red", "Tile_Blue", "Own"}));
  const Sprite* plain = art.find("UI", "Plain");
  ASSERT_TRUE(plain);
  EXPECT_EQ(plain->size, (Vec2{20, 10}));
  EXPECT_EQ(plain->slices.left, 4);
  EXPECT_EQ(art.find("UI", "Large")->size, (Vec2{40, 40}));
  EXPECT_EQ(art.find("UI", "Large")->slices.bottom, 4);
  EXPECT_TRUE(art.load("UI").done());
  EXPECT_TRUE(lines.empty()) << lines[0];

  EXPECT_FALSE(art.find("UI", "Missing"));
  EXPECT_FALSE(art.find("UI", "Missing"));
  EXPECT_FALSE(art.find("Nowhere", "Plain"));
  EXPECT_EQ(lines.size(), 2u);
}

TEST_F(ArtTest, namesFileAndLineOfWhatIsWrong) {
  write("A.xml",
        "<atlas>\n  <tile name=\"Good\"/>\n  <tiel name=\"Typo\"/>\n  <tile/>\n  <tile "
        "name=\"Good\"/>\n</atlas>");
  write("B.xml", "<atlas>\n  <tile name=\"x\">\n</atlas>");
  write("C.xml",
        "<atlas>\n<sprite name=\"s\" size=\"9\">\n<rect fill=\"$shade\"/><blob/><icon "
        "of=\"nothing\"/></sprite></atlas>");
  Window window(Window::Screen::Offscreen, "test", {100, 100});
  Art art(folder, {}, window.renderer(), 1);
  EXPECT_TRUE(art.find("A", "Good"));
  EXPECT_TRUE(art.find("C", "s"));
  art.finish();
  for (const char* place :
       {"A.xml:3:", "A.xml:4:", "A.xml:5:", "B.xml:3:", "C.xml:3: there is no value $shade",
        "C.xml:3: there is no part and no element \"blob\"",
        "C.xml:2: \"s\" can't be drawn: \"nothing\" is neither a part nor an emoji"})
    EXPECT_TRUE(logged(place)) << place;
}

TEST_F(ArtTest, drawsKeepsAndRedraws) {
  write("UI.xml",
        R"(<atlas group="start"><tile name="Tile" detail="2"/><tile name="Marked" mark="🎲"/></atlas>)");
  Window window(Window::Screen::Offscreen, "test", {100, 100});
  auto middle = [&](const Sprite& sprite) {
    window.begin();
    window.painter()->sprite(sprite, {}, {-540, -540, 1080, 1080});
    std::filesystem::path file = folder / "shot.png";
    EXPECT_TRUE(window.shot(file));
    return std::filesystem::file_size(file);
  };
  std::uintmax_t first = 0;
  for (const char* start : {"draws", "reads", "finds a damaged file"}) {
    Art art(folder, folder, window.renderer(), 1);
    ArtLoad load = art.load("start");
    EXPECT_FALSE(load.done());
    art.finish();
    EXPECT_TRUE(load.done());
    const Sprite* sprite = art.find("UI", "Marked");
    ASSERT_TRUE(sprite->place);
    std::uintmax_t size = middle(*sprite);
    if (first == 0) first = size;
    EXPECT_EQ(size, first) << start;

    float width = sprite->place().uv.w;
    art.setDensity(3);
    for (int frame = 0; frame < 20; ++frame) art.update();
    art.finish();
    EXPECT_FLOAT_EQ(sprite->place().uv.w, 3 * width);

    const Sprite* own = art.picture("<circle r='10' cx='5' fill='$sea' stroke='#000' stroke-width='4'/>", 2);
    EXPECT_EQ(own, art.picture("<circle r='10' cx='5' fill='$sea' stroke='#000' stroke-width='4'/>", 2));
    art.finish();
    EXPECT_NEAR(own->corner.x, -14, 2);
    EXPECT_NEAR(own->corner.y, -24, 2);
    EXPECT_NEAR(own->size.x, 48, 3);
    if (std::string_view(start) == "reads") std::filesystem::resize_file(folder / "UI.pictures", 100);
  }
  EXPECT_TRUE(lines.empty()) << lines[0];
}

TEST_F(ArtTest, picturesLeaveTheirPagesForOthersAndComeBack) {
  std::string tiles;
  for (int i = 0; i < 40; ++i)
    tiles += fmt::format(
        "<sprite name='{}' size='999'><rect width='999' height='999' fill='#0000{:02x}'/></sprite>", i,
        i * 6);
  write("UI.xml", "<atlas>" + tiles + "</atlas>");
  Window window(Window::Screen::Offscreen, "test", {100, 100});
  Art art(folder, {}, window.renderer(), 1);
  art.load("UI");
  art.finish();
  auto blueOf = [&](int tile) {
    window.begin();
    window.painter()->sprite(*art.find("UI", std::to_string(tile)), {}, {-2000, -2000, 4000, 4000});
    window.painter()->end();
    uint32 pixel = 0;
    SDL_Rect middle{50, 50, 1, 1};
    SDL_RenderReadPixels(window.renderer(), &middle, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof pixel);
    return static_cast<int>(pixel & 255);
  };
  SDL_Texture* always = art.find("UI", "0")->place().page;
  for (int frame = 1; frame < 80; ++frame) {
    art.nextFrame();
    EXPECT_EQ(art.find("UI", "0")->place().page, always);
    EXPECT_EQ(blueOf(frame % 40), frame % 40 * 6);
    EXPECT_LT(art.bytesOnPages(), 60u << 20);
  }
}

TEST_F(ArtTest, keptPicturesComeBackOrNot) {
  Picture picture{{3, 2, {1, 2, 3, 4, 5, 0xffffffff}}, {1, 2, 3, 4}};
  std::filesystem::path file = folder / "kept";
  ArtCache writer(file);
  EXPECT_FALSE(writer.find(7));
  writer.keep(7, pack(picture));
  writer.save();

  auto found = unpack(ArtCache(file).find(7).value_or(""));
  ASSERT_TRUE(found);
  EXPECT_EQ(found->pixels.argb, picture.pixels.argb);
  EXPECT_EQ(found->place, picture.place);

  // However the file is damaged, the picture is either missing or has all its pixels.
  std::ifstream stream(file, std::ios::binary);
  std::string content((std::istreambuf_iterator<char>(stream)), {});
  for (std::size_t i = 0; i < content.size(); ++i) {
    std::string damaged = content;
    damaged[i] = static_cast<char>(damaged[i] ^ 0xff);
    write("kept", damaged);
    auto other = unpack(ArtCache(file).find(7).value_or(""));
    EXPECT_TRUE(!other || other->pixels.argb.size() ==
                              static_cast<std::size_t>(other->pixels.width * other->pixels.height));
    write("kept", content.substr(0, i));
    EXPECT_FALSE(ArtCache(file).find(7));
  }
}

// Every picture of the game can be drawn.
TEST_F(ArtTest, gameArt) {
  Window window(Window::Screen::Offscreen, "test", {540, 960});
  Art art("assets/art", {}, window.renderer(), window.unit());
  for (const std::string& atlas : art.atlases()) {
    art.load(atlas);
    art.finish();
    for (const std::string& name : art.names(atlas))
      EXPECT_TRUE(art.find(atlas, name)->place) << atlas << "/" << name;
  }
  for (const std::string& line : lines) ADD_FAILURE() << line;
}
