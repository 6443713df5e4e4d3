// Where the host meets the engine: each asks the other only for what is bound here.
#pragma once

void BindEngine();   // before the first command
void StartEngine();  // commands, windows and notifications of the engine
void StopEngine();
