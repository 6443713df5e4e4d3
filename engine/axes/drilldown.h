// What a request to drill down is about: the nodes of a cell, and the line within a row of several.
#pragma once
#include "engine/axes/rptaxis.h"

struct KiroZoomInfo {
    NodeCount row = NODELINKPTR_NULL;
    NodeCount column = NODELINKPTR_NULL;
    NodeCount subColumn = NODELINKPTR_NULL;
    NodeCount line = NODELINKPTR_NULL;
};
