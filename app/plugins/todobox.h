// The box for one to-do note, which a double-click in the list of notes opens.
#pragma once

void AddToDoBox();
