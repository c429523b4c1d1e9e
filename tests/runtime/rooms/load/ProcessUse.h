// What another program has used since it began.
#pragma once

#include <fstream>
#include <string>

#include "../Process.h"

struct ProcessUse {
    double seconds = 0;       // of processors
    int64_t kilobytes = 0;    // of memory, at present
    int64_t in = 0, out = 0;  // bytes of files and streams; datagrams do not count

    explicit ProcessUse(const Process& process) {
        const std::string folder = "/proc/" + std::to_string(process.Id());
        std::ifstream stat(folder + "/stat"), memory(folder + "/statm"), streams(folder + "/io");
        std::string word;
        double ticks = 0;
        for (int i = 1; i <= 15 && stat >> word; ++i)
            if (i >= 14) ticks += std::stod(word);
        seconds = ticks / double(sysconf(_SC_CLK_TCK));
        int64_t pages = 0;
        memory >> pages >> pages;
        kilobytes = pages * sysconf(_SC_PAGESIZE) / 1024;
        streams >> word >> in >> word >> out;
    }
};
