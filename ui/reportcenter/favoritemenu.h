// The menu "Favorite Reports": one item for each of the user's favourites, hidden while there is none.
#pragma once

void CreateFavoriteReportMenu();   // a company file has opened
void DestroyFavoriteReportMenu();  // it closes
void RebuildFavoriteReportMenu();  // from the stored list; nothing while there is no menu
