// An axis of a small company, written out as its rows, and the amounts of the company on them.
#pragma once
#include <gtest/gtest.h>

#include "engine/axes/rptaxis.h"
#include "engine/definitions/catalogue.h"
#include "host/criteria/txcrit.h"
#include "host/shell/preferences.h"
#include "tests/support/company.h"

class Axes : public testing::Test {
protected:
    using Texts = std::vector<std::string>;
    using Figures = std::map<std::string, double>;

    static void SetUpTestSuite() { RegisterAxisFuncs(); }
    static void TearDownTestSuite() { RptAxisListFree(); }
    Axes() { report.reportType = RT_SUMMARY; }

    void SetRange(const char* from, const char* to) {
        report.dateCrit.range = 13;
        report.dateCrit.from = Day(from);
        report.dateCrit.to = Day(to);
    }
    std::unique_ptr<NodeTreeTag> Build(AxisType type, AxisDefTag request = {}) {
        request.axisID = type;
        request.reportKind = report.reportType;
        request.fromDate = report.dateCrit.from;
        request.toDate = report.dateCrit.to;
        request.hReport = &report;
        return AllocAxis(&report, &request);
    }

    // The rows as a reader meets them: two blanks a level, totals after what they sum up.
    static Texts Rows(const NodeTreeTag& tree) {
        Texts rows;
        AddRows(tree, 0, 0, rows);
        return rows;
    }

    // What each row receives itself, by title: every posted line up to the report's end, debits positive.
    Figures Amounts(NodeTreeTag& tree);

    template <class Element>
    static Element Below(const Element& parent, const char* name) {
        Element element(kNewElement);
        element.SetName(name);
        if constexpr (requires { element.SetType(parent.GetType()); }) element.SetType(parent.GetType());
        element.SetParent(parent);
        EXPECT_TRUE(element.WriteToDisk()) << name;
        return element;
    }

    Company company;
    ReportDefTag report;

private:
    static std::string Text(const LabelTAG& title) {
        if (title.kind != kDatesLabel) return title.text ? std::string(std::string_view(*title.text)) : "";
        return std::to_string(title.dates.from.GetYmd()) + "-" + std::to_string(title.dates.to.GetYmd());
    }
    static std::string Name(const NodeTAG& node) {
        return Text(node.title.kind == kNoLabel ? node.totalTitle : node.title);
    }
    static void AddRows(const NodeTreeTag& tree, NodeCount node, int depth, Texts& rows) {
        for (; node != NODELINKPTR_NULL; node = tree.nodes[node].next) {
            const NodeTAG& n = tree.nodes[node];
            const std::string indent(2 * depth, ' ');
            if (n.title.kind != kNoLabel) rows.push_back(indent + Text(n.title));
            for (NodeCount i = n.firstInfoLine; i != NODELINKPTR_NULL; i = tree.nodes[i].next)
                rows.push_back(indent + "  (" + Text(tree.nodes[i].title) + ")");
            if (n.firstChild == NODELINKPTR_NULL) continue;
            AddRows(tree, n.firstChild, depth + 1, rows);
            if (n.totalTitle.kind != kNoLabel) rows.push_back(indent + Text(n.totalTitle));
        }
    }
};

inline Axes::Figures Axes::Amounts(NodeTreeTag& tree) {
    struct Reader {
        NodeTreeTag& tree;
        Figures figures;
        void Take(const TargType& line) {
            bool reFind = false;
            Add(tree.type->FindTxIn(&tree, 0, &line, 0, nullptr, &reFind), line);
        }
        void Add(NodeCount node, const TargType& line) {
            if (node != NODELINKPTR_NULL)
                figures[Name(tree.nodes[node])] += line.GetAmount().GetPennies() / 100.0;
        }
    } reader{tree, {}};
    tree.asOfDate = report.dateCrit.to;
    const auto criteria = EditToCrit(report.critEdit);
    criteria->To = report.dateCrit.to;
    if (tree.type->SetTCrit) tree.type->SetTCrit(&tree, criteria.get());
    const auto read = [](TxListTag& list, TxListProcMsgTag message, TxListChange& change) -> std::int64_t {
        if (message == TxListProcMsgTag::Read) static_cast<Reader*>(list.GetRefCon())->Take(*change.newLine);
        return 0;
    };
    CloseTxList(CreateTxList({.criteria = criteria.get(),
                              .listProc = read,
                              .refCon = &reader,
                              .keepRows = false,
                              .noLaterRead = true,
                              .sortBag = nullptr}));
    return reader.figures;
}
