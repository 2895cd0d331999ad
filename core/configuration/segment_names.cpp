/*
 * Turns a segment's enum value into its text name.
 */
#include "core/configuration/segment_names.h"

#include <stdexcept>

namespace game
{

const char* SegmentNames::GetByEnumType(SegmentNamesType enumType)
{
    switch (enumType)
    {
    case SegmentNamesType::None: return None;
    case SegmentNamesType::IAP: return IAP;
    case SegmentNamesType::High: return High;
    case SegmentNamesType::Low: return Low;
    case SegmentNamesType::Regular: return Regular;
    }
    // With no default above, a compiler can warn when a new segment lacks its case.
    throw std::out_of_range("enumType");
}

} // namespace game
