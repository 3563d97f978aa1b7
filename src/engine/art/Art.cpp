/*
 * Hands out sprites at once and has their pictures rasterized by worker threads. A request goes
 * from ask() through `jobs` to work() and draw(), comes back through `finished`, and is put into
 * its entry by take() on the engine's thread. From then on, drawing the sprite calls place(),
 * which unpacks the picture onto a texture page if it isn't on one, and makeRoom() drops the pages
 * that were unused for longest. The mutex guards the two queues and `over`; entries, pages and
 * counters are changed on the engine's thread alone.
 */
#include "engine/art/Art.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <set>
#include <thread>

#include "base/Clock.h"
#include "engine/art/ArtRaster.h"
#include "engine/art/ArtSource.h"

namespace {
constexpr int calmFrames = 10;  // frames without resizing the window before pictures are drawn again
// The largest area of all pages together, in square canvas units: enough for a fight and some screens above
// it. A page is a texture with many pictures.
constexpr double roomOnPages = 12 << 20;

double now() { return SystemClock().seconds(); }
}  // namespace

float ArtLoad::progress() const {
  // If nothing is wanted, the progress is 1, so code that waits for a load without atlases or
  // without a renderer doesn't wait forever.
  int wanted = 0, done = 0;
  for (const auto& atlas : atlases_) wanted += atlas->wanted, done += atlas->done;
  return wanted == 0 ? 1 : static_cast<float>(done) / static_cast<float>(wanted);
}

// Jobs, pages and the sprites' place functions hold pointers to entries. Entries must therefore
// stay in std::map, whose elements don't move when others are added.
struct Art::Studio {
  struct Atlas;
  struct Entry;
  struct Page {
    int64 lastDrawn = 0;  // number of the frame
    // The entries whose `page` points here. Both directions must change together, because
    // makeRoom() resets `page` by going through this list.
    std::vector<Entry*> entries;
  };
  struct Entry {
    Sprite sprite;
    const ArtSource::Drawing* drawing = nullptr;  // null for pictures made by picture()
    std::string elements{};
    float detail = 1;  // pixels of the picture per pixel of the window
    Atlas* atlas = nullptr;
    std::string packed{};
    Page* page = nullptr;  // null while the picture isn't on a page
    PagePlace place{};
  };
  struct Atlas {
    const ArtSource::Atlas* source;
    std::map<std::string_view, Entry> entries;
    std::shared_ptr<ArtLoad::State> state = std::make_shared<ArtLoad::State>();
    std::unique_ptr<ArtCache> cache;
    int left = 0;  // drawings that aren't finished
  };
  struct Job {
    Entry* entry;  // null: save the atlas's finished pictures
    Atlas* atlas;
    float density;
    std::string packed{};  // the result; empty: there is nothing to show
    Rect ink{};            // for pictures made by picture(): the rectangle that they cover
  };

  Studio(std::filesystem::path folder, std::filesystem::path cacheFolder, SDL_Renderer* renderer,
         float density)
      : source(folder), renderer(renderer), density(density), wantedDensity(density) {
    // Atlases and entries keep pointers and string views into `source`, so its atlases mustn't
    // change after this.
    for (const ArtSource::Atlas& each : source.atlases()) {
      Atlas& atlas = atlases[each.name];
      atlas.source = &each;
      atlas.cache = std::make_unique<ArtCache>(cacheFolder.empty() ? cacheFolder
                                                                   : cacheFolder / (each.name + ".pictures"));
      for (const ArtSource::Drawing& drawing : each.drawings) {
        // Minus half the size as the corner puts the drawing's middle at the sprite's origin: a
        // size of 40 x 20 gives the corner (-20, -10).
        Entry entry{{nullptr, drawing.size, drawing.size * -0.5f, drawing.slices},
                    &drawing,
                    {},
                    drawing.detail,
                    &atlas};
        if (!atlas.entries.emplace(drawing.name, entry).second)
          drawing.file->complain(drawing.node, "there are two sprites \"{}\"", drawing.name);
      }
    }
    // Without a renderer there are no threads and no pages. ask() then returns early as well, so
    // `pending` stays 0 and finish() has nothing to wait for.
    if (!renderer) return;
    pages = std::make_unique<ArtPages>(renderer);
    // This gives 1 to 8 threads, one fewer than the processor runs at once. hardware_concurrency()
    // may return 0, which still gives one thread. They start last because they read what was built
    // above.
    unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
    for (unsigned i = 0; i < count; ++i) threads.emplace_back([this] { work(); });
  }

  ~Studio() {
    {
      std::lock_guard lock(mutex);
      // Drawings that nobody will see are dropped, but jobs that save an atlas stay, and work()
      // does them before its thread ends.
      std::erase_if(jobs, [](const Job& job) { return job.entry != nullptr; });
      over = true;
    }
    wake.notify_all();
    for (std::thread& thread : threads) thread.join();
  }

  // Functions for the other threads, which make the pictures

  void work() {
    std::unique_lock lock(mutex);
    while (true) {
      wake.wait(lock, [this] { return over || !jobs.empty(); });
      // The queue decides here, not `over`: the wait also ends when `over` is set, but jobs that
      // are left must still be done.
      if (jobs.empty()) return;
      Job job = std::move(jobs.front());
      jobs.pop_front();
      // The lock is released while the job runs, or the threads would draw one after the other and
      // the engine's thread would wait for them.
      lock.unlock();
      if (!job.entry) {
        job.atlas->cache->save();
        lock.lock();
        continue;
      }
      draw(job);
      lock.lock();
      finished.push_back(std::move(job));
      ready.notify_one();
    }
  }

  // Runs without the lock. It may read only those fields of the entry that are set before ask(),
  // and leaves its result in the job. If drawing fails, `packed` stays empty.
  void draw(Job& job) const {
    const Entry& entry = *job.entry;
    float detail = job.density * entry.detail;
    std::string error;
    if (!entry.drawing) {
      Picture picture = rasterizeInk(source.plain(entry.elements), detail, error);
      if (!error.empty()) logWarning("a drawing can't be made: {}: {:.120}", error, entry.elements);
      job.ink = picture.place;
      if (!picture.pixels.argb.empty()) job.packed = pack(picture);
      return;
    }
    const ArtSource::Drawing& drawing = *entry.drawing;
    std::string document = source.svg(drawing);
    // A picture that is larger than any page is drawn smaller.
    detail = std::min(
        detail, static_cast<float>(ArtPages::largestSize - 8) / std::max(drawing.size.x, drawing.size.y));
    int width = std::max(1, static_cast<int>(std::lround(drawing.size.x * detail)));
    int height = std::max(1, static_cast<int>(std::lround(drawing.size.y * detail)));
    // The key covers the size in pixels and the whole SVG text, so a changed drawing or another
    // density can't find an old picture.
    uint64 key = ArtCache::keyOf(fmt::format("{} {} {}", width, height, document));
    job.packed = job.atlas->cache->find(key).value_or("");
    if (!job.packed.empty()) return;
    Picture picture = rasterize(document, width, height, error);
    if (error.empty())
      job.atlas->cache->keep(key, job.packed = pack(picture));
    else
      drawing.file->complain(drawing.node, "\"{}\" can't be drawn: {}", drawing.name, error);
  }

  // Functions for the engine's thread

  void ask(Entry& entry) {
    if (!renderer) return;
    // take() lowers both counters again for each job, also for failed and outdated ones. The job
    // gets a copy of the current density, by which take() recognizes outdated results.
    ++pending;
    if (entry.atlas) ++entry.atlas->left;
    queue({&entry, entry.atlas, density});
  }

  void queue(const Job& job) {
    {
      std::lock_guard lock(mutex);
      jobs.push_back(job);
    }
    wake.notify_one();
  }

  void load(Atlas& atlas) {
    // `wanted` also marks an atlas that was already requested, so calling this for each find()
    // costs little and asks for its pictures once.
    if (atlas.state->wanted > 0 || !renderer) return;
    atlas.state->wanted = static_cast<int>(atlas.entries.size());
    for (auto& [name, entry] : atlas.entries) ask(entry);
  }

  void take(Job& job) {
    --pending;
    Entry& entry = *job.entry;
    // A result for an earlier density only lowers the counters, and the entry keeps its old
    // picture. If density 2 was set while a job for density 1 was running, that job's picture is
    // dropped here.
    if (job.density == density && !job.packed.empty()) {
      entry.packed = std::move(job.packed);
      // The old picture leaves its page's list, and with `page` null the next place() puts the new
      // one on a page.
      if (entry.page) std::erase(std::exchange(entry.page, nullptr)->entries, &entry);
      entry.sprite.place = [this, &entry] { return place(entry); };
      if (!entry.drawing) {
        entry.sprite.size = Vec2{job.ink.w, job.ink.h} * entry.detail;
        // The ink's y grows downwards and the sprite's upwards, so the lower edge is -(y + h). Ink
        // at (-10, -20) with size 30 x 50 and detail 2 gives the size 60 x 100 and the corner
        // (-20, -60).
        entry.sprite.corner = Vec2{job.ink.x, -job.ink.y - job.ink.h} * entry.detail;
      }
    }
    Atlas* atlas = entry.atlas;
    if (!atlas) return;
    // redraw() asks for the same pictures again without raising `wanted`, so `done` is capped to
    // keep the progress at 1 or below.
    atlas->state->done = std::min(atlas->state->done + 1, atlas->state->wanted);
    if (--atlas->left == 0) queue({nullptr, atlas, density});
  }

  // Takes over one finished picture from the other threads. If there is none, waits for one if `waits` is
  // true, and otherwise returns false.
  bool takeOne(bool waits) {
    std::unique_lock lock(mutex);
    // Waits forever if no job is on its way, so call it with true only while `pending` is above 0,
    // as finish() does.
    if (waits) ready.wait(lock, [this] { return !finished.empty(); });
    if (finished.empty()) return false;
    Job job = std::move(finished.front());
    finished.pop_front();
    // take() may call queue(), which locks the same mutex, and a std::mutex can't be locked twice
    // by one thread.
    lock.unlock();
    take(job);
    return true;
  }

  PagePlace place(Entry& entry) {
    if (!entry.page) {
      entry.place = pages->add(unpack(entry.packed).value_or(Picture()).pixels);
      // A picture that can't be unpacked gets an empty place. Its entry is then listed under that
      // place's page like others, and isn't tried again in each frame.
      entry.page = &inUse[entry.place.page];
      entry.page->entries.push_back(&entry);
    }
    entry.page->lastDrawn = frame;
    return entry.place;
  }

  // Removes the pages that haven't been used for longest until the rest fits. Pages of the last frame always
  // stay.
  void makeRoom() {
    while (!inUse.empty() && static_cast<double>(pages->pixels()) > roomOnPages * density * density) {
      auto oldest = std::ranges::min_element(inUse, {}, [](auto& page) { return page.second.lastDrawn; });
      // If even the oldest page was used in the last frame, all were. Removing one would only make
      // its pictures be unpacked again at once, so the limit may be exceeded.
      if (oldest->second.lastDrawn == frame) return;
      // The entries keep their compressed pictures, from which place() can fill a page again.
      for (Entry* entry : oldest->second.entries) entry->page = nullptr;
      if (oldest->first) pages->remove(oldest->first);
      inUse.erase(oldest);
    }
  }

  void redraw() {
    // This must come first, because ask() copies the density into the jobs. Only atlases that were
    // already requested are drawn again.
    density = wantedDensity;
    for (auto& [name, atlas] : atlases)
      if (atlas.state->wanted > 0)
        for (auto& [sprite, entry] : atlas.entries) ask(entry);
    for (auto& [elements, entry] : pictures) ask(entry);
  }

  ArtSource source;
  SDL_Renderer* renderer;
  float density, wantedDensity;
  // Counts the calls of update() since the wanted density last changed.
  int calm = 0;
  std::unique_ptr<ArtPages> pages;
  std::map<SDL_Texture*, Page> inUse;
  int64 frame = 0;
  std::map<std::string, Atlas, std::less<>> atlases;
  std::map<std::string, Entry, std::less<>> pictures;
  std::set<std::string, std::less<>> missing;
  int pending = 0;

  std::mutex mutex;
  std::condition_variable wake, ready;
  std::deque<Job> jobs;
  std::deque<Job> finished;
  bool over = false;
  std::vector<std::thread> threads;
};

Art::Art(std::filesystem::path folder, std::filesystem::path cache, SDL_Renderer* renderer, float density)
    : studio_(std::make_unique<Studio>(std::move(folder), std::move(cache), renderer, density)) {}

Art::~Art() = default;

const Sprite* Art::find(std::string_view atlas, std::string_view name, std::string_view wantedAt) {
  auto found = studio_->atlases.find(atlas);
  if (found != studio_->atlases.end()) {
    auto entry = found->second.entries.find(name);
    if (entry != found->second.entries.end()) {
      // The first sprite that is found requests its whole atlas, so the others are usually ready
      // when they are needed.
      studio_->load(found->second);
      return &entry->second.sprite;
    }
  }
  if (studio_->missing.insert(fmt::format("{}/{}", atlas, name)).second)
    logWarning("{}: there is no picture \"{}\" in the atlas \"{}\"", wantedAt, name, atlas);
  return nullptr;
}

const Sprite* Art::picture(const std::string& svg, float scale) {
  // The scale is part of the key, so the same SVG with scales 1 and 2 makes two entries, each with
  // enough pixels for its size.
  auto [entry, isNew] = studio_->pictures.try_emplace(fmt::format("{}|{}", scale, svg));
  if (isNew) {
    // Both fields must be set before ask(), because a worker may read them as soon as the job is
    // queued.
    entry->second.detail = scale;
    entry->second.elements = svg;
    studio_->ask(entry->second);
  }
  return &entry->second.sprite;
}

ArtLoad Art::load(std::string_view group) {
  ArtLoad load;
  for (auto& [name, atlas] : studio_->atlases) {
    if (name != group && atlas.source->group != group) continue;
    studio_->load(atlas);
    // The state is shared, so the returned ArtLoad may outlive this object.
    load.atlases_.push_back(atlas.state);
  }
  if (load.atlases_.empty()) logWarning("there is no atlas \"{}\" and no group of that name", group);
  return load;
}

void Art::update(double seconds) {
  Studio& studio = *studio_;
  // setDensity() sets `calm` back to 0, so while a window is being resized nothing is drawn again.
  // The 11th update after the last change starts it.
  if (studio.density != studio.wantedDensity && ++studio.calm > calmFrames) studio.redraw();
  double end = now() + seconds;
  // The time is checked after a picture is taken, so even with 0 seconds one finished picture is
  // taken in each call.
  while (studio.pending > 0 && studio.takeOne(false) && now() < end) {
  }
}

void Art::nextFrame() {
  // This must come before the number goes up: makeRoom() compares pages with the frame just drawn,
  // and would otherwise find none of them in use.
  studio_->makeRoom();
  ++studio_->frame;
}

std::size_t Art::bytesOnPages() const { return studio_->pages ? 4 * studio_->pages->pixels() : 0; }

void Art::finish() {
  while (studio_->pending > 0) studio_->takeOne(true);
}

void Art::setDensity(float density) {
  if (density == studio_->wantedDensity || !studio_->renderer) return;
  studio_->wantedDensity = density;
  studio_->calm = 0;
}

std::vector<std::string> Art::atlases() const {
  std::vector<std::string> names;
  for (const auto& [name, atlas] : studio_->atlases) names.push_back(name);
  return names;
}

std::vector<std::string> Art::names(std::string_view atlas) const {
  std::vector<std::string> names;
  if (auto found = studio_->atlases.find(atlas); found != studio_->atlases.end())
    for (const ArtSource::Drawing& drawing : found->second.source->drawings) names.push_back(drawing.name);
  return names;
}
