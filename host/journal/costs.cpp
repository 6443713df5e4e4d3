#include "host/journal/internal/costs.h"

namespace journal {

void Stock::Apply(std::vector<Movement>& movements) {
    for (Movement& movement : movements) {
        const Movement booked = movement;
        movement.difference = 0;
        Move(movement);
        if (booked.isClosed) Keep(booked, movement);
    }
    // What was sold and never came has the cost that was known by then.
    for (const Uncovered& open : uncovered) {
        if (!open.booked) open.sale->amount -= CostOf(*open.sale, open.quantity, open.meanwhile);
    }
}

void Stock::Move(Movement& movement) {
    if (!movement.entered && movement.quantity >= 0)  // 0: a voided sale, which costs nothing
        Return(movement);
    else if (movement.quantity >= 0)
        Buy(movement);
    else
        movement.amount = -Take(-movement.quantity, movement);
}

// A closed day keeps its costs. What they would be more or less now stays with the goods, or waits for those
// that come.
void Stock::Keep(const Movement& booked, Movement& movement) {
    const std::int64_t rest = booked.amount - movement.amount + movement.difference - booked.difference;
    movement.amount = booked.amount;
    movement.difference = booked.difference;
    if (!uncovered.empty() && uncovered.back().sale == &movement)
        uncovered.back().booked = -rest;
    else
        AddValue(rest);
}

std::optional<UnitCost> Stock::CostOf(const Layer& layer) const {
    constexpr std::int64_t kOneDollar = 100;
    return layer.value < kOneDollar ? price : UnitCost{layer.value, layer.quantity};
}

std::int64_t Stock::CostOf(Movement& movement, std::int64_t quantity, const std::optional<UnitCost>& known) {
    movement.costsAsSaid = movement.costsAsSaid || !known;
    return known.value_or(movement.said).Of(quantity);
}

void Stock::Buy(Movement& movement) {
    if (movement.quantity > 0) price = {movement.amount, movement.quantity};
    if (movement.quantity > 0 && !uncovered.empty()) lastCost = price;
    Receive(movement);
}

// Goods that come back are worth what is paid for them now.
void Stock::Return(Movement& movement) {
    const bool known = !layers.empty() && layers.back().quantity > 0;
    movement.amount = CostOf(movement, movement.quantity, known ? CostOf(layers.back()) : lastCost);
    Receive(movement);
}

// Of what changes a price without goods. Those that were sold before their bill came bear their share of its
// freight and discounts, and what is left bears no more of a credit than it is worth.
std::int64_t Stock::PartOfGoodsThatAreGone(const Movement& change) const {
    std::int64_t left = 0, worth = 0;
    for (const Layer& layer : layers) {
        left += layer.quantity;
        worth += std::max<std::int64_t>(layer.value, 0);
    }
    const std::int64_t share =
        change.goodsBeside > left ? Scale(change.amount, change.goodsBeside - left, change.goodsBeside) : 0;
    return change.isCredit ? std::min({share, worth + change.amount, std::int64_t{0}}) : share;
}

void Stock::Receive(Movement& receipt) {
    std::int64_t quantity = receipt.quantity, amount = receipt.amount;
    if (quantity == 0) amount -= receipt.difference = PartOfGoodsThatAreGone(receipt);
    if (quantity == 0) return AddValue(amount);
    while (quantity > 0 && !uncovered.empty()) {
        Uncovered& first = uncovered.front();
        const std::int64_t part = std::min(first.quantity, quantity);
        const std::int64_t cost = part == quantity ? amount : Scale(amount, part, quantity);
        if (first.booked || receipt.isPart) {
            const std::int64_t booked = !first.booked            ? CostOf(*first.sale, part, first.meanwhile)
                                        : part == first.quantity ? *first.booked
                                                                 : Scale(*first.booked, part, first.quantity);
            (first.booked ? *first.booked : first.sale->amount) -= booked;
            if (receipt.entered)
                receipt.difference += cost - booked;
            else
                receipt.amount += booked - cost;
        } else {
            first.sale->amount -= cost;
        }
        amount -= cost;
        quantity -= part;
        first.quantity -= part;
        if (first.quantity == 0) uncovered.pop_front();
    }
    if (quantity == 0 && amount == 0) return;
    if (layers.empty() || (method == CostMethod::OldestFirst && quantity > 0 && layers.back().quantity > 0))
        layers.push_back({0, 0});
    layers.back().quantity += quantity;
    layers.back().value += amount;
}

// Without goods it waits for the next ones.
void Stock::AddValue(std::int64_t amount) {
    if (amount == 0) return;
    if (layers.empty()) layers.push_back({0, 0});
    Revalue(layers, amount);
}

// Answers the cost of what was there; the rest waits for a receipt.
std::int64_t Stock::Take(std::int64_t quantity, Movement& sale) {
    std::int64_t cost = 0;
    while (quantity > 0 && !layers.empty() && layers.front().quantity > 0) {
        Layer& layer = layers.front();
        const std::int64_t part = std::min(layer.quantity, quantity);
        const std::int64_t value =
            part == layer.quantity ? layer.value : Scale(layer.value, part, layer.quantity);
        lastCost = CostOf(layer);
        cost += value;
        quantity -= part;
        layer.quantity -= part;
        layer.value -= value;
        if (layer.quantity == 0) layers.pop_front();
    }
    if (quantity > 0) uncovered.push_back({&sale, quantity, lastCost});
    return cost;
}

}  // namespace journal
