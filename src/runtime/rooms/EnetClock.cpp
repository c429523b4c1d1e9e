// The clock of all lines, which ENet finds before its own: that one follows the machine's date, and whenever the date was
// set, all lines ended.
#include <enet/enet.h>

#include <ctime>

namespace {

enet_uint32 begin = 0;

// Goes on while the machine sleeps.
enet_uint32 Milliseconds() {
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return enet_uint32(time.tv_sec * 1000 + time.tv_nsec / 1000000);
}

}  // namespace

enet_uint32 enet_time_get() { return Milliseconds() - begin; }
void enet_time_set(enet_uint32 now) { begin = Milliseconds() - now; }
