/*
 * Runs a call that data has bound to a component or object, and registers the operations that data
 * may name on the two base classes.
 */
#include "platform/data/bound_event.h"

namespace platform
{

void BoundCall::operator()(void* const* payload) const
{
    void* const target = component ? static_cast<void*>(component.get()) : object.get();
    if (!target || !operation)
        return;
    std::array<void*, 4> fixed{};
    for (std::size_t i = 0; i < arguments.size() && i < fixed.size(); ++i)
        fixed[i] = arguments[i].get();
    // Fixed arguments replace the whole payload; the two are never mixed.
    operation->call(target, arguments.empty() ? payload : fixed.data());
}

// What data files may ask of any object and component.
REFLECT(Object)
{
    type.Operation("SetActive", &Object::SetActive);
    type.Operation("Destroy", &Object::Destroy);
}

REFLECT(Component) { type.Operation("SetEnabled", &Component::SetEnabled); }

} // namespace platform
