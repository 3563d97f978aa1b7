// The game's program in a process of its own. The destructor kills it without a warning.
#pragma once

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <fstream>
#include <optional>
#include <string>
#include <vector>

#include "base/Files.h"

class Program {
 public:
  explicit Program(std::vector<std::string> words, const char* timeZone = "UTC") {
    words.insert(words.begin(), builtFolder("tables").parent_path() / "vorn");
    std::vector<char*> pointers;
    for (std::string& word : words) pointers.push_back(word.data());
    pointers.push_back(nullptr);
    std::string zone = std::string("TZ=") + timeZone;
    std::vector<char*> environment{zone.data()};
    for (char** entry = environ; *entry; ++entry) environment.push_back(*entry);
    environment.push_back(nullptr);
    int ends[2];
    if (pipe(ends) || (process_ = fork()) < 0) std::abort();
    if (process_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(open("/dev/null", O_RDONLY), STDIN_FILENO);
      dup2(ends[1], STDOUT_FILENO);
      dup2(ends[1], STDERR_FILENO);
      closefrom(STDERR_FILENO + 1);
      execve(pointers[0], pointers.data(), environment.data());
      _exit(1);
    }
    close(ends[1]);
    fcntl(output_ = ends[0], F_SETFL, O_NONBLOCK);
  }
  Program(const Program&) = delete;
  ~Program() {
    if (!exitCode_) {
      kill(process_, SIGKILL);
      waitpid(process_, nullptr, 0);
    }
    close(output_);
  }

  // Returns the next line that was printed or logged, or nothing if there is none yet.
  std::optional<std::string> line() {
    for (char sign; read(output_, &sign, 1) == 1; line_ += sign)
      if (sign == '\n') return std::exchange(line_, "");
    return std::nullopt;
  }

  // Returns true if the program has ended, or has stopped at the script's step "freeze" since the last call.
  bool hasStopped() {
    int status = 0;
    if (exitCode_ || waitpid(process_, &status, WNOHANG | WUNTRACED) <= 0) return exitCode_.has_value();
    if (!WIFSTOPPED(status)) exitCode_ = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    return true;
  }
  void goOn() const { kill(process_, SIGCONT); }
  bool hasOpened(const std::filesystem::path& file) const {
    std::error_code unknown;
    for (const auto& opened :
         std::filesystem::directory_iterator("/proc/" + std::to_string(process_) + "/fd", unknown))
      if (std::filesystem::equivalent(opened, file, unknown)) return true;
    return false;
  }
  std::optional<int> exitCode() const { return exitCode_; }

  // If `full` is true, every write to a file fails from now on, as on a full disk.
  void setDiskFull(bool full) const {
    const rlimit bytes{full ? 0 : RLIM_INFINITY, RLIM_INFINITY};
    prlimit(process_, RLIMIT_FSIZE, &bytes, nullptr);
  }

  // Returns the most memory that the program has used at one time.
  double mostMegabytes() const {
    std::ifstream status("/proc/" + std::to_string(process_) + "/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
      if (word == "VmHWM:") status >> kilobytes;
    return kilobytes / 1024;
  }

  // Returns the CPU time of all its threads.
  double workSeconds() const {
    clockid_t clock;
    timespec time{};
    if (!clock_getcpuclockid(process_, &clock)) clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  }

 private:
  pid_t process_ = 0;
  int output_ = -1;
  std::string line_;
  std::optional<int> exitCode_;
};
