// Pages of help.
#pragma once

// Whether there are any, in resources/help. Until then no button, link or menu item offers one.
bool HasHelpPages();
