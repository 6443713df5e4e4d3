// Another running copy of this program, which does nothing and ends with its test.
#pragma once
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

class Colleague {
public:
    Colleague() : process(fork()) {
        if (process != 0) return;
        pause();
        _exit(0);
    }
    ~Colleague() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }
    Colleague(const Colleague&) = delete;
    Colleague& operator=(const Colleague&) = delete;

    const pid_t process;
};
