#include "engine/core/work.hpp"
#include "engine/core/log.hpp"
#include "engine/core/values.hpp"
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {
void attempt(auto &&fn) {
  try {
    fn();
  } catch (const std::exception &e) { error(std::string("A job ended early: ") + e.what()); } catch (...) {
    error("A job ended early.");
  }
}
} // namespace

struct Job::State {
  std::function<void()> fn;
  enum Stage { QUEUED, RUNNING, DONE };
  std::atomic<int> stage = QUEUED;

  // Whoever comes first does it: a worker, or the one who waits for it.
  void run() {
    int queued = QUEUED;
    if (!stage.compare_exchange_strong(queued, RUNNING)) return;
    attempt(fn);
    fn = nullptr; // what it held is gone before anybody hears that it is done
    stage = DONE;
    stage.notify_all();
  }
};

namespace {
struct Pool {
  std::mutex lock;
  std::condition_variable wake;
  std::deque<std::shared_ptr<Job::State>> queue;
  std::vector<std::thread> threads;
  bool ending = false;

  Pool() {
    for (int i = 1; i < workers(); i++) threads.emplace_back([this] { serve(); });
  }
  void serve() {
    std::unique_lock hold(lock);
    for (;;) {
      wake.wait(hold, [&] { return ending || !queue.empty(); });
      if (queue.empty()) return;
      auto job = std::move(queue.front());
      queue.pop_front();
      hold.unlock();
      job->run();
      job.reset();
      hold.lock();
    }
  }
  void add(std::shared_ptr<Job::State> job, bool first) {
    {
      std::lock_guard hold(lock);
      if (!ending) {
        queue.insert(first ? queue.begin() : queue.end(), job);
        wake.notify_one();
        return;
      }
    }
    job->run();
  }
  void finish() {
    {
      std::lock_guard hold(lock);
      ending = true;
      wake.notify_all();
    }
    for (std::thread &t : threads) t.join();
    threads.clear();
  }
};
// Never destroyed, since late destructors may still ask for work; its threads end with the program.
Pool &pool() {
  static Pool &p = *[] {
    std::atexit(finish_work);
    return new Pool;
  }();
  return p;
}
} // namespace

bool Job::done() const { return !state || state->stage == State::DONE; }
// Helps with this very job only: another one might wait for what this thread is in the middle of.
void Job::wait() const {
  if (!state) return;
  state->run();
  state->stage.wait(State::RUNNING);
}

Job work(std::function<void()> fn) {
  Job job{std::make_shared<Job::State>()};
  job.state->fn = std::move(fn);
  pool().add(job.state, false);
  return job;
}

void each(int n, const std::function<void(int)> &fn) {
  struct Loop {
    std::atomic<int> next = 0, left;
  };
  auto loop = std::make_shared<Loop>();
  loop->left = n;
  // A helper that comes late finds nothing left, and touches nothing of the caller's.
  auto help = [loop, n, &fn] {
    for (int i; (i = loop->next++) < n;) {
      attempt([&] { fn(i); });
      if (--loop->left == 0) loop->left.notify_all();
    }
  };
  for (int i = min(workers(), n); i > 1; i--) {
    Job job{std::make_shared<Job::State>()};
    job.state->fn = help;
    pool().add(job.state, true);
  }
  help();
  for (int left; (left = loop->left) > 0;) loop->left.wait(left);
}

int workers() { return max(2, int(std::thread::hardware_concurrency())); }
void finish_work() { pool().finish(); }
