// Choices that the user makes for the future.
#pragma once

// `kept`: SetSetting's answer. Tells him when his choice ends with the program.
void TellUnlessKept(bool kept);
