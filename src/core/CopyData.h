#pragma once

// Copies the fields that an old version of a record has in common with the new one.

#include "engine/Fields.h"

namespace velmora::util::GameUtil {

/// Copies each field that both records list under the same name and with the same type. The other fields of
/// `to` keep their values.
template <engine::HasFields From, engine::HasFields To>
void CopyData(const From& from, To& to) {
    engine::FieldCopier copier;
    for (const engine::FieldList::Field& field : engine::FieldsOf<To>().All()) {
        const engine::FieldList::Field* source = engine::FieldsOf<From>().Find(field.name);
        if (source && source->type == field.type)
            field.type->Copy(reinterpret_cast<char*>(&to) + field.offset,
                             reinterpret_cast<const char*>(&from) + source->offset, copier);
    }
}

}  // namespace velmora::util::GameUtil
