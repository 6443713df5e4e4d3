// Custom-field definitions are read on first use; this drops them, because the file closed or changed.
#pragma once

namespace lists {
void ForgetCustomFields();
}  // namespace lists
