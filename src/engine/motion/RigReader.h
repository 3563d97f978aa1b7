// Reads a rig and the rigs that it builds on.
#pragma once

#include <deque>
#include <memory>

#include "engine/AssetXml.h"
#include "engine/motion/Rig.h"

class RigReader {
 public:
  explicit RigReader(std::filesystem::path folder) : folder_(std::move(folder)) {}
  // Returns null if there is no such file.
  std::unique_ptr<Rig> read(const std::string& name, Art* art);

 private:
  struct Source {
    const AssetXml* file;
    pugi::xml_node node;
    bool borrowed = false;  // from a rig in clips="...": missing bones and slots are no fault
  };
  struct NamedClip {
    std::string name;
    std::vector<Source> layers;  // each one changes the ones before
  };

  bool gather(const std::string& name, bool onlyClips, int depth);
  void gatherClip(Source source);
  void readBone(const AssetXml& file, pugi::xml_node node, const std::string& parent);
  void orderBones();
  void readSlots(Source source);
  void readSkins(Source source);
  void readClip(const NamedClip& source);
  void readMotion(Source source, pugi::xml_attribute attribute, Rig::Clip& clip);
  std::string swapCurve(std::string_view text, Rig::Slot& slot) const;
  void checkPart(Source source, std::string_view part) const;

  std::filesystem::path folder_;
  std::deque<AssetXml> files_;
  std::unique_ptr<Rig> rig_;
  std::vector<std::pair<Rig::Bone, std::string>> bones_;  // with the parent's name
  std::vector<Source> slots_, skins_;
  std::vector<NamedClip> clips_;
  std::string shapes_;
  float line_ = 3.4f;
};
