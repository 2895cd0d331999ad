#pragma once

#include "platform/data/json.h"

// The library would check each value that it makes, moves or frees.
#define JSON_ASSERT(condition) static_cast<void>(0)
#include <nlohmann/json.hpp>

namespace platform
{

using Json = nlohmann::ordered_json;

/// Parses text of at most 100 levels; throws JsonError.
Json ParseJson(std::string_view text);

/// Fills values from parsed text through the field lists. Saved records use it as it is; the reader of data files
/// adds references and reports.
class JsonReader
{
public:
    virtual ~JsonReader() = default;

    /// Throws JsonError for a value of the wrong kind or out of range.
    void Read(const Type& type, void* value, const Json& json);
    void ReadFields(const Type& type, void* record, const Json& json);

protected:
    /// Handles, assets and bound events: only data files have them.
    virtual void ReadReference(const Type& type, void* value, const Json& json);
    virtual void ReadField(const Field& field, void* record, const Json& json);
    virtual void ReadRecord(const Type& type, void* record, const Json& json);
    virtual void ReportUnknown(const Type& type, const std::string& member);
    /// Data files may write a map as a plain object.
    virtual bool readsPlainMaps() const { return false; }

private:
    void ReadVector(const Type& type, float* floats, const Json& json);
    void ReadMap(const Type& type, void* map, const Json& json);
};

} // namespace platform
