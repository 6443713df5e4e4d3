// Stored forms of what gives a report its shape: axes with their nodes, and the dictionaries of columns.
#include "storage/snapshots/internal/recordtables.h"

namespace snapshot {
namespace {

// ---- Labels hold a text or dates, as their kind says

bool HoldsText(const LabelTAG& label) { return label.kind == kTextLabel || label.kind == kFormatLabel; }

constexpr auto kLastLabelKind = RepViewLabelTag(10);
const auto kLabelKind = Choice(0, &LabelTAG::kind, kLastLabelKind);
const auto kLabelDates = Compound(1, &LabelTAG::dates, RVDateRangeTypeSerializer);
const auto kLabelText = String(2, &LabelTAG::text);
const Record<LabelTAG> kTextLabelRecord = {kLabelKind, kLabelText};
const Record<LabelTAG> kDatesLabelRecord = {kLabelKind, kLabelDates};
const Record<LabelTAG> LabelSerializer = {kLabelKind, kLabelDates, kLabelText};

void WriteLabel(Writer& out, const LabelTAG& label) {
    (HoldsText(label) ? kTextLabelRecord : kDatesLabelRecord).WriteRecord(out, label);
}

void ReadLabel(Reader& in, LabelTAG& label) {
    LabelSerializer.ReadRecord(in, label);
    if (HoldsText(label))
        label.dates = {};
    else
        label.text = nullptr;
}

auto Label(U32 id, LabelTAG NodeTAG::*label) {
    return Item{id, [=](Writer& out, const NodeTAG& node) { WriteLabel(out, node.*label); },
                [=](Reader& in, NodeTAG& node) { ReadLabel(in, node.*label); }};
}

void WriteExtraTitles(Writer& out, const NodeTAG& node) {
    WriteElements(out, node.extraTitles.Get(), [&](const LabelTAG& label) { WriteLabel(out, label); });
}
void ReadExtraTitles(Reader& in, NodeTAG& node) {
    ExtraTitles::Labels titles{};
    ReadElements(in, titles, "CompoundTType", ReadLabel);
    node.extraTitles.Set(titles);
}

// ---- Nodes

const Record<NodeValueTag> NodeValueSerializer = {
    Basic<U32>(0, &NodeValueTag::targetID),
    Basic<I32>(1, &NodeValueTag::closingYearEnd),
    Basic<I32>(2, &NodeValueTag::recNum),
    Basic<I16>(3, &NodeValueTag::category),
    Compound(4, &NodeValueTag::period, RVDateRangeTypeSerializer),
    SpareRecord(5, [](Writer& out) { WriteDate(out, {}); }),
};

const Record<NodeTAG> NodeBitsSerializer = {
    Bits(0, &NodeTAG::shape, 2),       Bits(1, &NodeTAG::level, 4), Bits(2, &NodeTAG::subLevel, 4),
    Flags(3, 8, &NodeTAG::bits, 10),   Bits(9, &NodeTAG::op, 8),    Bits(10, &NodeTAG::flip, 2),
    Flags(11, 16, &NodeTAG::bits, 26),
};

const Record<NodeTAG> NodeBits2Serializer = {
    Flag(0, &NodeTAG::bits2, 0),
    Flags(2, 15, &NodeTAG::bits2, 1),
};

const Record<NodeTAG> NodeSerializer = {
    Basic<U32>(0, &NodeTAG::index),
    Basic<U32>(1, &NodeTAG::nodeType),
    Choice(2, &NodeTAG::dataType, kFixedNode),
    Basics<U32>(3, {&NodeTAG::parent, &NodeTAG::next, &NodeTAG::firstChild, &NodeTAG::firstInfoLine,
                    &NodeTAG::operandA, &NodeTAG::operandB, &NodeTAG::subCount}),
    Label(10, &NodeTAG::title),
    Label(11, &NodeTAG::totalTitle),
    Item{12, WriteExtraTitles, ReadExtraTitles},
    Basic<U32>(13, &NodeTAG::txCount),
    Basic<U32>(14, &NodeTAG::summaryCount),
    Compound(15, &NodeTAG::value, NodeValueSerializer),
    SpareRecord(16, [](Writer& out) { NodeValueSerializer.WriteRecord(out, {}); }),
    Basic<U32>(17, &NodeTAG::firstRow),
    Compound(18, kSelf, NodeBitsSerializer),
    Compound(19, kSelf, NodeBits2Serializer),
    Basic<U32>(20, &NodeTAG::orderIndex),
    Spare<U8>(21),
    Basic<U32>(22, &NodeTAG::secondRecNum),
};

const Record<NodeTreeTag> NodeTreeBitsSerializer = {Flags(0, 3, &NodeTreeTag::bits, 0)};

// ---- Columns

const Record<TransColTAG> TransColBitsSerializer = {
    Flags(0, 10, &TransColTAG::flags, 0),
    Flag(11, &TransColTAG::flags, 11, 2),  // when it is offered for sorting
    Flags(12, 13, &TransColTAG::flags, 13),
};

const Record<TransColTAG> TransColSerializer = {
    Basic<U32>(0, &TransColTAG::id),
    Basic<U8>(1, &TransColTAG::kind),
    Basics<U16>(2, {&TransColTAG::width, &TransColTAG::auxValue, &TransColTAG::titleID,
                    &TransColTAG::displayPosition}),
    Spare<U16>(6),
    String(7, &TransColTAG::title),
    Compound(8, kSelf, TransColBitsSerializer),
};

const Record<MemTxDictEntryTag> MemTxDictEntrySerializer = {
    Basic<I32>(0, &MemTxDictEntryTag::id),
    Basic<I16>(1, &MemTxDictEntryTag::auxValue),
    Basic<U8>(2, &MemTxDictEntryTag::shown),
    Basic<I16>(3, &MemTxDictEntryTag::displayPosition),
};

}  // namespace

const Record<NodeTreeTag> NodeTreeSerializer = {
    Count<U32>(0, &NodeTreeTag::nodes),
    Count<U32>(1, &NodeTreeTag::nodes),  // its capacity: no empty places are stored
    Basic<U32>(2, &NodeTreeTag::axisID),
    Choice(3, &NodeTreeTag::direction, kSubColumns),
    Choice(4, &NodeTreeTag::cumulative, kBalances),
    Choice(5, &NodeTreeTag::otherCumulative, kBalances),
    Choice(6, &NodeTreeTag::dateNeeds, kFromFirstDay),
    Basic<U32>(7, &NodeTreeTag::calendarType),
    Date(8, &NodeTreeTag::asOfDate),
    Basic<U32>(9, &NodeTreeTag::specialNode),
    Basic<U32>(10, &NodeTreeTag::netIncomeNode),
    Choice(11, &NodeTreeTag::reportKind, RT_NONE),
    Choice(12, &NodeTreeTag::budgetType, kBudgetByClass),
    Basic<U32>(13, &NodeTreeTag::listType),
    Basic<I8>(14, &NodeTreeTag::listSubtype),
    Basic<I32>(15, &NodeTreeTag::kzColumnNode),
    Compound(16, kSelf, NodeTreeBitsSerializer),
    Pooled(&NodeTreeTag::strings, Array(17, &NodeTreeTag::nodes, NodeSerializer, Progress::StepEach)),
    Date(18, &NodeTreeTag::firstDate),
    Date(19, &NodeTreeTag::lastDate),
};

const Record<TransDictTAG> TransDictSerializer = {
    Count<I16>(0, &TransDictTAG::columns),
    Basic<U8>(1, &TransDictTAG::ordered),
    Array(2, &TransDictTAG::columns, TransColSerializer),
};

const Record<MemTxDictType> MemTxDictSerializer = {
    Count<I16>(0, &MemTxDictType::entries),
    Derived<U16>(1, [](const MemTxDictType& list) { return 4 + 10 * list.entries.size(); }),  // bytes
    Array(2, &MemTxDictType::entries, MemTxDictEntrySerializer),
};

}  // namespace snapshot
