/*
 * Scrambles the marked fields of a form and turns them back, either at once or over several
 * frames. The immediate methods work in place, field by field through ChangeMarked, or pack the
 * marked fields into a single one. Encrypt instead walks the form with EncryptFrom, which calls
 * itself again from the callback of each finished text. That walk remembers only an index, so the
 * form must keep its fields and their order until onComplete is called.
 */
#include "online/FormDataEncryption.h"

#include <algorithm>

#include "engine/data/SimpleDataSerializer.h"
#include "online/BasicEncryption.h"

using TovakEngine::FormDataEntry;

namespace {

using Scramble = std::string (*)(const std::string& input, const std::string& keyOverride);

// The marks stay set, so decrypting finds the same fields again; encrypting twice scrambles twice.
void ChangeMarked(FormDataEncryption::FormData& formData, const std::string& key, Scramble change) {
    for (FormDataEntry& entry : formData) {
        if (!entry.doEncrypt) continue;
        entry.key = change(entry.key, key);
        entry.value = change(entry.value, key);
    }
}

// The key of the first marked field from there on, then its value, then the next field.
void EncryptFrom(const FormDataEncryption::Request& request, size_t index, std::string FormDataEntry::*part,
                 const Callback<void(const FormDataEncryption::Request&)>& onComplete) {
    auto& fields = request->formData;
    while (index < fields.size() && !fields[index].doEncrypt) ++index;
    // Also the way out for a form that is empty or has no marked field: onComplete is then called
    // at once, within Encrypt.
    if (index == fields.size()) return onComplete(request);
    // Captures copies, since it may run long after this call has returned; its copy of the request
    // keeps the fields alive until then.
    const auto store = [=](const std::string& scrambled) {
        const bool isKey = part == &FormDataEntry::key;
        // The walk ends here without onComplete. An empty value is no error and is stored like
        // others.
        if (isKey && scrambled.empty()) return Log::Error("Uh oh. Encryption failed!");
        request->formData[index].*part = scrambled;
        EncryptFrom(request, isKey ? index : index + 1, isKey ? &FormDataEntry::value : &FormDataEntry::key,
                    onComplete);
    };
    const std::string& text = fields[index].*part;
    const Ref<BasicEncryption>& scrambler = BasicEncryption::Instance();
    // A busy one would hand the plain text back.
    if (text.size() > BasicEncryption::CHARACTER_THRESHOLD && !scrambler->_pIsBusy()) scrambler->encrypt(text, store);
    else store(BasicEncryption::EncryptImmediateFast(text));
}

}  // namespace

void FormDataEncryption::EncryptImmediate(FormData& formData, const std::string& encryptionKeyOverride,
                                          const std::string& singleEncryptedEntryKey) {
    if (singleEncryptedEntryKey.empty())
        return ChangeMarked(formData, encryptionKeyOverride, &BasicEncryption::EncryptImmediateFast);
    // Marked fields a=1 and b=2 become "a=1&b=2&". Values are escaped, so that an '&' or '='
    // inside one can't split it on the way back.
    std::string packed;
    for (const FormDataEntry& entry : formData)
        if (entry.doEncrypt) packed += entry.key + "=" + Http::Escape(entry.value) + "&";
    if (packed.empty()) return;
    // Only after packing, which still reads these fields. Unmarked ones stay, in their order.
    std::erase_if(formData, &FormDataEntry::doEncrypt);
    formData.emplace_back(singleEncryptedEntryKey, BasicEncryption::EncryptImmediateFast(packed, encryptionKeyOverride),
                          true);
}

void FormDataEncryption::DecryptImmediate(FormData& formData, const std::string& encryptionKeyOverride,
                                          const std::string& singleEncryptedEntryKey) {
    if (singleEncryptedEntryKey.empty())
        return ChangeMarked(formData, encryptionKeyOverride, &BasicEncryption::DecryptImmediateFast);
    // Goes by the name alone, not by the mark; a form without that field is left as it is.
    const auto found = std::ranges::find(formData, singleEncryptedEntryKey, &FormDataEntry::key);
    if (found == formData.end()) return;
    // Must come before the erase, which makes the iterator invalid.
    const std::string packed = BasicEncryption::DecryptImmediateFast(found->value, encryptionKeyOverride);
    formData.erase(found);
    // Splits first and unescapes afterwards. The unpacked fields are marked again, so the form can
    // be encrypted once more.
    SimpleDataSerializer("&", "=", "")
        .DeserializePairs(packed, nullptr, [&](int, const std::string& key, const SimpleDataSerializer::Text& value) {
            formData.emplace_back(key, value ? SimpleDataSerializer::Text(Http::Unescape(*value)) : value, true);
        });
}

void FormDataEncryption::Encrypt(const Request& request, const Callback<void(const Request&)>& onComplete) {
    EncryptFrom(request, 0, &FormDataEntry::key, onComplete);
}
