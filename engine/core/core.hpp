// What nearly every file needs, compiled once.
#pragma once
#include "engine/core/log.hpp"
#include "engine/core/rows.hpp"
#include "engine/core/text.hpp"
#include "engine/core/timing.hpp"
#include "engine/core/value.hpp"
#include "engine/core/values.hpp"
#include "engine/scene/node.hpp"
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <unordered_map>
