#pragma once
#include "platform/Platform.h"

namespace Platform {
// Small lasting values: integers, floats and texts under one set of keys. What is missing or of another kind reads as
// the given default. A write is readable at once and survives the end of the process soon after.
struct IPreferences {
    virtual ~IPreferences() = default;
    virtual int GetInt(string_view key, int otherwise) = 0;
    virtual float GetFloat(string_view key, float otherwise) = 0;
    virtual string GetText(string_view key, string_view otherwise) = 0;
    virtual void SetInt(string_view key, int value) = 0;
    virtual void SetFloat(string_view key, float value) = 0;
    virtual void SetText(string_view key, string_view value) = 0;
    virtual bool Has(string_view key) = 0;
    virtual void Remove(string_view key) = 0;
    virtual void RemoveAll() = 0;
    virtual void Flush() = 0; // on disk when it returns; a full disk is an error line
};
} // namespace Platform
