// Reads the atlases and the parts that they share, and turns a sprite into plain SVG.
#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/AssetXml.h"
#include "engine/art/ArtNames.h"
#include "engine/art/Sprite.h"
#include "engine/motion/Rig.h"

class ArtSource {
 public:
  explicit ArtSource(const std::filesystem::path& folder);
  ArtSource(const ArtSource&) = delete;

  struct Drawing {
    std::string name;
    Vec2 size;     // canvas units
    float detail;  // how many pixels the picture has for each pixel of the window
    Sprite::Edges slices;
    ArtNames names;  // set by the <each> elements around the drawing
    pugi::xml_node node;
    const AssetXml* file;
  };
  struct Atlas {
    std::string name, group;
    std::vector<Drawing> drawings;
  };
  const std::vector<Atlas>& atlases() const { return atlases_; }

  // Returns the drawing as a complete SVG document in its own units. Any thread may call this.
  std::string svg(const Drawing& drawing) const;
  // Replaces parts and names in these elements by plain SVG.
  std::string plain(const std::string& elements) const;

 private:
  struct Part {
    pugi::xml_node node;
    const AssetXml* file;
  };
  struct Writer;

  void readShared(const AssetXml& file, pugi::xml_node parent);
  void readDrawings(const AssetXml& file, pugi::xml_node parent, const ArtNames& names, Atlas& atlas);
  const Part* part(std::string_view name) const;
  const Rig* rig(const std::string& name) const;

  std::deque<AssetXml> files_;
  ArtNames colors_;
  std::map<std::string, Part, std::less<>> parts_;
  std::vector<Atlas> atlases_;
  mutable std::mutex rigMutex_;
  mutable Rigs rigs_;  // their folder is beside the atlases' folder
};
