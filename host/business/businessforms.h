#pragma once
#include "host/business/mileage.h"
bool EditTrip(const CTripRecord& trip);  // record number 0: a new trip. true: saved or deleted
bool EditBudgets(bool forecasts);        // true: something was saved
bool Edit1099Categories();               // the same
// customer of a price list: 51 = chosen and written into critName, 52 = cancelled.
std::int32_t RptFinishCreate(TCritEditTag& filter);
// The engine passes the report's working filter in place of the definition
void RegisterBusinessCommands();  // app/, with the host's commands: the table below
