/*
 * Collects log lines in memory and appends them to one file per hour. Log() only adds to the
 * buffer, while LogError() and Save() also write it out, so lines logged after the last of these
 * calls exist only in memory. The public methods take the mutex, and the helpers expect that it is
 * held.
 */
#include "records/Debug.h"

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>

#include "base/Clock.h"

namespace {

constexpr const char* grey = "\033[37m";
constexpr const char* red = "\033[31m";

std::mutex mutex;
std::string unsaved;

void append(const std::filesystem::path& file, std::string_view text) {
  std::error_code error;
  // With the error code as an argument, a failure is not thrown into the code that only wanted to
  // log.
  std::filesystem::create_directories(file.parent_path(), error);
  std::ofstream(file, std::ios::app) << text;
}

// Returns the place as "records/PropertyStorage.cpp UpdateItem 214".
std::string text(const Debug::Place& place) {
  std::filesystem::path file = place.file;
  return fmt::format("{}/{} {} {}", file.parent_path().filename().string(), file.filename().string(),
                     place.function, place.line);
}

void add(std::string_view content, bool write, const char* colour, const Debug::Place& place) {
  DateTime now = SystemClock().localTime();
  // The number after the time is the millisecond within the second: the ticks divided by the ticks
  // of a millisecond, modulo 1000.
  std::string line =
      fmt::format("{} {} ", now.text(), now.ticks() / (DateTime::ticksPerSecond / 1000) % 1000);
  if (write) line += text(place) + ' ';
  line += content;
  unsaved += line + '\n';
  if (write && Debug::writeConsole) fmt::print("{}{}\033[0m\n", colour, line);
}

void save(DateTime now) {
  // The file is chosen by the time of saving. A line from 13:59 that is saved at 14:00 goes into
  // 14.txt.
  append(fmt::format("log/{}-{}-{}/{:02}.txt", now.year(), now.month(), now.day(), now.hour()), unsaved);
  unsaved.clear();
}

}  // namespace

void Debug::Log(std::string_view content, bool write, Place place) {
  if (!logEnable) return;
  std::lock_guard lock(mutex);
  add(fmt::format("LOG {}", content), write, grey, place);
}

void Debug::LogError(std::string_view content, Place place) {
  if (!logEnable) return;
  std::lock_guard lock(mutex);
  add(fmt::format("ERROR {}", content), true, red, place);
  DateTime now = SystemClock().localTime();
  // Saves at once, so the lines that led up to the error are in the file before it.
  save(now);
  append(fmt::format("error_log/{}{:02}{:02}_{:02}.txt", now.year(), now.month(), now.day(), now.hour()),
         fmt::format("{}\n", content));
}

void Debug::Save() {
  if (!logEnable) return;
  std::lock_guard lock(mutex);
  save(SystemClock().localTime());
}
