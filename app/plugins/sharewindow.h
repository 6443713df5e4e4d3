// Sharing a report template: the window that asks for title, description and folder, and the step that saves
// the template there. Nothing leaves this computer.
#pragma once

void AddSharePlugin();
