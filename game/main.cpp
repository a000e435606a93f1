/*
 * Hands the command line to run_program, whose result becomes the exit code.
 */
#include "engine/app.hpp"
int main(int argc, char **argv) { return run_program(argc, argv); }
