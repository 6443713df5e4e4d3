#include "host/output/plugins.h"

#include "host/foundation/callbacks.h"
#include "host/output/internal/services.h"
#include "host/output/mail.h"

namespace {

OutputEngineProcedures engine;

template <class I>
class Factory : public Util::FactoryRegistrar::BaseFactory {
public:
    using Maker = std::shared_ptr<I> (*)();
    explicit Factory(Maker maker) : make(maker) {}
    std::shared_ptr<void> Create(const Util::ArgumentPacket&) override { return make(); }

private:
    Maker make;
};

template <class I>
void Offer(std::shared_ptr<I> (*maker)()) {
    Util::FactoryRegistrar::Register(I::kKey, std::make_unique<Factory<I>>(maker));
}

}  // namespace

PluginRegistry& PluginRegistry::Instance() {
    static PluginRegistry registry;
    return registry;
}

bool PluginRegistry::HasLibrary(const Util::TString& library) const { return entries.contains(library); }

const std::any* PluginRegistry::Entry(const Util::TString& library, const Util::TString& entry) const {
    const auto named = entries.find(library);
    if (named == entries.end()) return nullptr;
    const auto found = named->second.find(entry);
    return found == named->second.end() ? nullptr : &found->second;
}

const OutputEngineProcedures& OutputEngine() { return engine; }

void StartOutputServices(OutputEngineProcedures procedures) {
    engine = std::move(procedures);
    RegisterOutputTables();
    ClearOldMail();
    Offer(MakePrintService);
    Offer(MakeOfficeExport);
    Offer(MakeRegisterViews);
    Offer(MakeTracking);
}
