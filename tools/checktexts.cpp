// Reads files of texts before they are compiled in and stops the build at the first mistakes.
#include <fstream>
#include <iostream>
#include <sstream>

#include "host/foundation/internal/stringfile.h"

int main(int argc, char** argv) {
    int mistakes = 0;
    for (int i = 1; i < argc; ++i) {
        std::ifstream file(argv[i]);
        std::ostringstream text;
        text << file.rdbuf();
        if (!file) std::cerr << argv[i] << ": cannot be read (" << ++mistakes << ")\n";
        for (const std::string& mistake : stringfile::Read(text.str()).mistakes) {
            std::cerr << argv[i] << ", " << mistake << '\n';
            ++mistakes;
        }
    }
    return mistakes == 0 ? 0 : 1;
}
