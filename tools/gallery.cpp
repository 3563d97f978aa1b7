// Shows the gallery of the shared widgets on its own.
//
//   build/gallery [--shot FILE.png] [--page N] [--language N] [--size 1080x1920]
#include "widgets/Gallery.h"

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "engine/Shell.h"

template <class T, class... Args>
void add(Shell& shell, Args&&... args) {
  shell.engine.lasting().addLayer("Manager").template add<T>(std::forward<Args>(args)...);
}

int main(int count, char** arguments) {
  ShellOptions options{.title = "Gallery", .assets = "assets"};
  int page = 0, language = 0;
  // Arguments are read in pairs of name and value. An unknown name is skipped together with its
  // value, and a last name without a value is ignored.
  for (int i = 1; i + 1 < count; i += 2) {
    std::string name = arguments[i], value = arguments[i + 1];
    if (name == "--shot") options.shot = value;
    if (name == "--page") page = std::atoi(value.c_str());
    if (name == "--language") language = std::atoi(value.c_str());
    // A size that matches only in part changes only that part: "1080" alone sets x and leaves y as
    // it was.
    if (name == "--size") std::sscanf(value.c_str(), "%fx%f", &options.pixels.x, &options.pixels.y);
  }
  // Only a shot changes how the shell runs; without one, these options keep their defaults.
  if (!options.shot.empty()) {
    options.screen = Window::Screen::Offscreen;
    options.fast = true;
    options.seconds = 2.8;
  }

  Shell shell(options);
  auto folder = std::filesystem::temp_directory_path() / "widget-gallery";
  // The quit callback holds shell by reference, which works because shell lives until main
  // returns.
  add<Application>(shell, Settings{.data = folder}, shell.clock(), [&] { shell.quit(); });
  add<DataGame>(shell);
  add<ObjectPool>(shell);
  add<PopupManager>(shell);
  add<Popup>(shell);
  shell.frame();
  DataGame::Instance->Load();
  auto& gallery = *shell.templates.make("Gallery", shell.engine.scene())->get<Gallery>();
  gallery.tabs->choose(page);
  gallery.languages->choose(language);
  gallery.languages->chosen(language);
  shell.run();
}
