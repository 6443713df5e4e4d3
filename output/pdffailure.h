// What follows a PDF that could not be written, whether it was to be saved or mailed.
#pragma once

// Tells the user, and the usage log why no repair was offered.
void TellNoPdf();
