#include "app/FirebaseCrashInit.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <fstream>

#include "app/AdMobManager.h"
#include "app/Application.h"
#include "app/SocialManager.h"

namespace {

constexpr int crashes[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
struct sigaction handlersBefore[NSIG];
std::string crashFile;  // empty if crashes aren't reported

// Writes to the crash file which functions were running. Then the program crashes as usual.
void reportCrash(int signal, siginfo_t* info, void*) {
  sigaction(signal, &handlersBefore[signal], nullptr);
  int file = open(crashFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
  for (const char* text : {"SIG", sigabbrev_np(signal), "\n"})
    if (write(file, text, std::strlen(text)) < 0) break;
  void* calls[64];
  backtrace_symbols_fd(calls, backtrace(calls, std::size(calls)), file);
  close(file);
  // After this function, a faulty instruction runs again, and now the program crashes. A signal that was
  // sent, for example by abort(), has to be sent again.
  if (info->si_code <= 0) raise(signal);
}

void reportCrashes() {
  crashFile = Application::settings().data / "crash.log";
  void* call;
  backtrace(&call, 1);  // loads a library in advance, because a crashed program can't do that
  struct sigaction handler {};
  handler.sa_sigaction = reportCrash;
  handler.sa_flags = SA_SIGINFO | SA_ONSTACK;
  for (int signal : crashes) sigaction(signal, &handler, &handlersBefore[signal]);
}

}  // namespace

FirebaseCrashInit::~FirebaseCrashInit() {
  if (crashFile.empty()) return;
  for (int signal : crashes) sigaction(signal, &handlersBefore[signal], nullptr);
  crashFile.clear();
}

void FirebaseCrashInit::Init() {
  // The game continues with or without this service.
  if (Application::refuses("analytics"))
    logError("Could not resolve all Firebase dependencies: {}", "UnavailableDisabled");
  else
    reportCrashes();
  IsInitialized = true;
}

void FirebaseEvent::FireBaseEventLog(std::string_view name) {
  if (Application::refuses("analytics")) return;
  std::ofstream file(Application::settings().data / "events.log", std::ios::app);
  file << Application::clock().localTime().text() << ' ' << name << '\n';
}

void FaceBookInit::frame() {
  if (FirebaseCrashInit::Instance->IsInitialized && AdMobManager::Instance->IsInitialized &&
      SocialManager::Instance->IsInitialized)
    IsInitialized = true;
}
