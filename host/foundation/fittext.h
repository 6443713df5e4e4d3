// Texts that are wider than their place.
#pragma once
#include <functional>

#include "host/foundation/texts.h"

// The text, or as much of it as fits, with dots for the rest. Of "Customer:Job" the job stays: customers have
// many of them, and their names begin alike.
Util::TString FitText(const Util::TString& text, double width,
                      const std::function<double(const Util::TString&)>& widthOf);
