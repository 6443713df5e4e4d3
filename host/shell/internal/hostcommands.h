// The commands that the shell itself offers.
#pragma once

void AddHostCommands();
