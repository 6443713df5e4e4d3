// Everything that turns transactions into reports; each header says what it is for.
#pragma once
#include "engine/transactions/cellarray.h"
#include "engine/transactions/detailaxes.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/listcriteria.h"
#include "engine/transactions/nodecounts.h"
#include "engine/transactions/translines.h"
#include "engine/transactions/typetests.h"
