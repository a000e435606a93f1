// What is printed on the pad in use. Its buttons go by their place, and most have an A at the bottom.
#pragma once

namespace input {
bool b_at_bottom(); // A and B, X and Y have changed places
}
