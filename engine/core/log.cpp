#include "engine/core/log.hpp"
void flush_log() {}
