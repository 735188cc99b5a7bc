#include "app/Program.h"
#include "engine/base/LargePages.h"

#include <cstdlib>
#include <iostream>
#include <vector>

int main(int argc, char** argv)
try {
    engine::UseLargePages();
    const std::vector<std::string_view> words(argv + 1, argv + argc);
    return app::Run(app::Options::Parse(words));
} catch (const std::exception& error) {
    std::cerr << "diamond-rally: " << error.what() << '\n';
    return EXIT_FAILURE;
}
