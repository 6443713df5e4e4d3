// Work that nobody waits for, beside a user or without one.
#pragma once

// While one lives, no box of a message and no form appears: each is answered as without a user, and what it
// said goes to the log and to the MessageCollector. Otherwise the work would stand still until somebody
// comes.
class Unattended {
public:
    Unattended();
    ~Unattended();
    Unattended(const Unattended&) = delete;
    Unattended& operator=(const Unattended&) = delete;

    static bool IsAtWork();  // always, in a program without windows
};
