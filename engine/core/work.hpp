// Work on all cores. Jobs touch only their own images and constant tables.
#pragma once
#include <functional>
#include <memory>

struct Job {
  struct State;
  std::shared_ptr<State> state;
  bool done() const; // an empty Job is done
  void wait() const; // does it itself if nobody has begun
};
Job work(std::function<void()> fn);
// fn(0) to fn(n - 1) on all cores, the caller included, so a job may call it too. Returns when all are done.
void each(int n, const std::function<void(int)> &fn);
int workers();      // how many threads paint, the main one included
void finish_work(); // waits for everything and ends the threads; work() after it runs at once
