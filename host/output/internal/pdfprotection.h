// Protects a PDF file with passwords, through the program qpdf.
#pragma once
#include "host/foundation/texts.h"

// Without passwords there is nothing to protect: true. False: the log tells why, and the caller removes what
// is left of the file, which was not to be read without them. Permissions are the permission word of the
// format.
bool ProtectPdf(const Util::TString& path, const Util::TString& userPassword,
                const Util::TString& ownerPassword, std::int32_t permissions);
