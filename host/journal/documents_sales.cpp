// Invoices, also those made from an estimate or sales order; statement charges; and the dates and terms of
// bills.
#include "host/journal/documents.h"

using journal::Entry;
using journal::kBlank;
using journal::Line;
using journal::LineRow;
using journal::Trans;

std::int32_t CInvoice::SetPending(bool pending) {
    header[Trans::Posting] = !pending;
    return 0;
}

bool CInvoice::GetPending() const { return header[Trans::Posting] == 0; }

std::int32_t CInvoice::SetDueDate(DateType32 due) {
    header[Trans::DueDate] = due.GetYmd();
    return 0;
}

namespace {

// What is open of each line of an order, with the lines of the invoice that carries it out. Both stand in the
// same order, because the invoice was made from the order.
void DeliverOrder(std::uint32_t order, LinkTypeType type, Entry& invoice) {
    Entry from;
    if (!journal::ReadEntry(order, from)) return;
    std::size_t by = 1;
    for (std::size_t i = 1; i < from.lines.size() && by < invoice.lines.size(); ++i) {
        const LineRow& line = from.lines[i];
        if (line[Line::OpenQuantity] == 0 || line[Line::Item] != invoice.lines[by][Line::Item]) continue;
        invoice.settlements.push_back({.type = type,
                                       .openLine = std::uint32_t(line[Line::Id]),
                                       .byLine = by,
                                       .amount = invoice.lines[by][Line::Amount],
                                       .quantity = invoice.lines[by][Line::Quantity]});
        ++by;
    }
}

}  // namespace

Util::Status CInvoice::Compose(Entry& entry) {
    if (order != 0 && GetNumber() == 0)
        DeliverOrder(order, estimate ? LinkTypeType::Estimated : LinkTypeType::Invoiced, entry);
    return Util::Status::GetSucceeded();
}

Util::Status CCombinedStmtCharges::Store() {
    transactions.resize(LineCount());
    const auto first = header;
    Util::Status status = Util::Status::GetSucceeded();
    for (std::size_t i = 0; i < LineCount() && status; ++i) {
        header = first;
        header[Trans::Id] = transactions[i];
        OwnLine()->Forget();
        status = SaveLines(i, i + 1);
        transactions[i] = GetNumber();
    }
    return status;
}

Util::Status CCombinedStmtCharges::Compose(Entry& entry) {
    for (std::size_t i = 1; i < entry.lines.size(); ++i) {
        LineRow& line = entry.lines[i];
        line[Line::Amount] = -std::abs(line[Line::Amount]);
        if (line[Line::Quantity] != kBlank) line[Line::Quantity] = -std::abs(line[Line::Quantity]);
    }
    return Util::Status::GetSucceeded();
}

CToInvoiceHelper::~CToInvoiceHelper() { delete invoice; }

std::int32_t CToInvoiceHelper::TransferEntireEstimate(TXNConfirm* confirm) { return Transfer(confirm, true); }

std::int32_t CToInvoiceHelper::TransferEntireSalesOrder(TXNConfirm* confirm, bool /*unused*/) {
    return Transfer(confirm, false);
}

std::int32_t CToInvoiceHelper::Transfer(TXNConfirm* confirm, bool isEstimate) {
    delete std::exchange(invoice, nullptr);
    Entry order;
    if (from.GetNumber() == 0 || !journal::ReadEntry(from.GetNumber(), order) ||
        CInvoice::Create(confirm, invoice) < 0)
        return -1;
    invoice->SetTransDate(from.GetTransDate());
    invoice->SetName(from.GetName());
    invoice->order = from.GetNumber();
    invoice->estimate = isEstimate ? from.GetNumber() : 0;
    for (std::size_t i = 1; i < order.lines.size(); ++i) {
        const LineRow& open = order.lines[i];
        if (open[Line::OpenQuantity] == 0) continue;
        CDocLine* line = nullptr;
        invoice->AddItemLine(line);
        line->TakeOpenPart(open);
    }
    return 0;
}

std::int32_t CBill::SetDueDate(DateType32 due) {
    header[Trans::DueDate] = due.GetYmd();
    return 0;
}

std::int32_t CBill::SetTerms(const CTerm& terms) {
    header[Trans::Terms] = terms.GetRecNum();
    return 0;
}
