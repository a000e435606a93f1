#include "engine/core/core.hpp"
int main() { return 0; }
