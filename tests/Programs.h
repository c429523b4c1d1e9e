// Other programs of the build, for tests that run them.
#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <string>

// They lie beside this one.
inline std::string PathOf(const std::string& program) {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / program;
}

// As a word of a command: the project may lie in a folder with a space in its name.
inline std::string CommandOf(const std::string& program) { return '"' + PathOf(program) + '"'; }

// All that the command prints, until it ends.
inline std::string OutputOf(const std::string& command) {
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::string text;
    for (int letter; (letter = fgetc(output.get())) != EOF;) text += char(letter);
    return text;
}
