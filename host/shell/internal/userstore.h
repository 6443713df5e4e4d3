// The users of the company file as another program may have changed them while it is open.
#pragma once

// Who is logged on stays it, with the rights that he has now. Pointers to users stay good. True: his rights
// are others than before.
[[nodiscard]] bool RefreshUsers();
