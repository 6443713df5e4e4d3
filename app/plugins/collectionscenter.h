// The Collections Center: customers with overdue or almost due invoices, their notes, and a text to remind
// them with.
#pragma once

void AddCollectionsPlugin();
