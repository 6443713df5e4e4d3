// What the test utility's list entries and documents have in common.
#pragma once
#include "host/lists/elements.h"
#include "testsupport/txneditunittestutil.h"

namespace testentries {

using TestUtil = TxnEditUnitTestUtil;
inline constexpr int kNone = TestUtil::kNone;

// Whether every one of these setters took its value.
inline bool Accepted(std::initializer_list<Util::Status> answers) {
    return std::ranges::all_of(answers, &Util::Status::Succeeded);
}

// The element of a record number; none at all for a number that names nothing, so that it is never stored.
template <class Element>
Element Entry(int recNum) {
    const Element element(recNum);
    return element.IsValid() ? element : Element();
}

// Names a new element and saves it under its own lock and that of its list. Answers its number, or kNone.
int SaveNew(CAbstractEdListElement& element, const Util::TString& name);

// The same under an unused name.
int SaveWithRandomName(CAbstractEdListElement& element, const Util::TString& base);

}  // namespace testentries
