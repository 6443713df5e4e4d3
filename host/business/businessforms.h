// Small forms: a trip, and the question that price lists ask before they open.
#pragma once
#include "host/criteria/txcritedit.h"
class CTripRecord;

// Lets the user change the trip; one that is not saved yet is entered. True: saved or deleted.
bool EditTrip(const CTripRecord& trip);
void RegisterBusinessCommands();  // "enter_mileage"

// For which customer? 51 = chosen and written into the filter's critName, 52 = cancelled. Without a screen it
// is the customer of the filter, else the first active one; 52 when there is none.
std::int32_t RptFinishCreate(TCritEditTag& filter);
