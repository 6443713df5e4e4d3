// A new company file with its default elements, and short ways to add more.
#pragma once
#include <gtest/gtest.h>

#include "host/journal/companydb.h"
#include "host/lists/elements.h"
#include "host/lists/listedit.h"
#include "host/lists/listproviders.h"
#include "tests/support/files.h"

// Gives each test a new database in a scratch folder, filled with the default list elements, and
// makes further elements that are saved before they are returned. SetUp registers the list tables
// before it opens the database, and a failed step there keeps the test body from running. TearDown
// unloads the elements while the database is still open and closes it last.
class CompanyLists : public testing::Test {
protected:
    void SetUp() override {
        RegisterListTables();
        ASSERT_TRUE(DBMgr::DBManager::Open((folder_.path / "a.wzw").string(), true));
        ASSERT_TRUE(EdListCreateDefaults("USD", "US Dollar"));
    }
    void TearDown() override {
        SetListFeatures({});
        EdListUnloadAll();
        DBMgr::DBManager::Close();
    }
    // Only the loaded lists are dropped; the database stays open.
    static void Reopen() { EdListUnloadAll(); }

    static CAccnt Account(const char* name, AccntTypeType type, const CAccnt& parent = {}) {
        return Saved<CAccnt>(name, type, parent);
    }
    static CName Name(const char* name, NameTypeType type, const CName& parent = {}) {
        return Saved<CName>(name, type, parent);
    }
    static CItem Item(const char* name, ItemTypeType type, const CItem& parent = {}) {
        if (type == ItemTypeType::InventoryPart ||
            type == ItemTypeType::Assembly) {  // they need these accounts
            for (const auto usual :
                 {SpecialAccountTypeType::InventoryAsset, SpecialAccountTypeType::CostOfGoodsSold})
                EXPECT_TRUE(CAccnt::FindSpecial(usual, SpecialAction::FindOrMake).IsValid());
        }
        return Saved<CItem>(name, type, parent);
    }

private:
    template <class Element, class Kind>
    static Element Saved(const char* name, Kind kind, const Element& parent) {
        Element element(kNewElement);
        element.SetName(name);
        element.SetType(kind);
        element.SetParent(parent);
        // A failed write marks the test as failed but does not stop it: the caller still gets the
        // element.
        EXPECT_TRUE(element.WriteToDisk()) << name;
        return element;
    }

    const ScratchFolder folder_;
};
