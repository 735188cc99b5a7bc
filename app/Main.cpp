#include "app/Program.h"

#include <cstdlib>
#include <iostream>
#include <vector>

int main(int argc, char** argv)
try {
    const std::vector<std::string_view> words(argv + 1, argv + argc);
    return app::Run(app::Options::Parse(words));
} catch (const std::exception& error) {
    std::cerr << "diamond-rally: " << error.what() << '\n';
    return EXIT_FAILURE;
}
