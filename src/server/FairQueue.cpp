#include "server/FairQueue.h"

#include <algorithm>
#include <limits>

#include "base/Clock.h"
#include "server/Session.h"

namespace {
constexpr double longestTurn = 0.02;     // seconds of work before answers are sent
constexpr double secondsPerByte = 1e-6;  // the expected cost of a request, so that small ones go first
}  // namespace

void FairQueue::add(Session& session, Request request) {
  std::deque<Request>& line = lines_[&session];
  if (line.empty()) session.share = std::max(session.share, round_);  // idle time gives no advantage later
  line.push_back(std::move(request));
}

Session* FairQueue::next() const {
  Session* first = nullptr;
  double earliest = std::numeric_limits<double>::infinity();
  for (const auto& [session, line] : lines_) {
    const double end = session->share + secondsPerByte * static_cast<double>(line.front().payload.size());
    if (end >= earliest || session->isBehind()) continue;
    first = session;
    earliest = end;
  }
  return first;
}

bool FairQueue::serve(const std::function<void(Session&, const Request&)>& handle) {
  const SystemClock work;
  const double end = work.seconds() + longestTurn;
  while (Session* session = next()) {
    const double start = work.seconds();
    if (start > end) return true;
    std::deque<Request>& line = lines_.at(session);
    const Request request = std::move(line.front());
    line.pop_front();
    if (line.empty()) lines_.erase(session);

    round_ = std::max(round_, session->share);
    handle(*session, request);
    session->share += work.seconds() - start;
  }
  return false;
}
