/*
 * Holds the process-wide settings and services in one object that the rest of the engine reaches
 * through GetInstance. Services, paths and the application name are owned here and handed out as
 * plain pointers, which stay valid until the same setter gets another object. Locales and simple
 * values are copied in. Nothing here takes a lock, so the setters belong in the start-up phase,
 * before other threads read.
 */
#pragma once

#include "base/Global.h"
#include "base/characters/CharsetConverterManager.h"
#include "base/characters/ICharacterAttributes.h"
#include "base/environment/ICalendarFactory.h"
#include "base/environment/IDateFormatter.h"
#include "base/environment/IMemoryChecker.h"
#include "base/environment/INumberFormatter.h"
#include "base/environment/IResourceLoader.h"
#include "base/environment/KeyboardLayoutInfo.h"
#include "base/environment/Locale.h"

#include <cstdint>
#include <memory>
#include <string>

namespace qro_base {

// What the host tells the engine about its surroundings, and the services it lends it. The host
// installs the services at start-up, before any document is opened; until then they are null.
// Setters of services and paths adopt the pointer that they are given.
class Environment {
public:
    Environment() = default;
    // The members own what they point to, so there can't be two environments with the same
    // services.
    Environment(const Environment&) = delete;
    Environment& operator=(const Environment&) = delete;
    // A derived environment can be deleted through a pointer to this class.
    virtual ~Environment() = default;

    // The environment of the process, created on first use and never deleted.
    static Environment* GetInstance();

    // The three locales are independent: setting one leaves the others as they are. The getters
    // return references to the members, so a reference that was kept shows a later change.
    const Locale& GetSystemLocale() const { return systemLocale_; }
    void SetSystemLocale(const Locale& locale) { systemLocale_ = locale; }
    const Locale& GetApplicationLocale() const { return applicationLocale_; }
    void SetApplicationLocale(const Locale& locale) { applicationLocale_ = locale; }
    const Locale& GetUILocale() const { return uiLocale_; }
    void SetUILocale(const Locale& locale) { uiLocale_ = locale; }

    // The getters of services keep ownership here: callers must not delete the result, and must
    // expect null.
    IResourceLoader* GetResourceLoader() const { return resourceLoader_.get(); }
    void SetResourceLoader(IResourceLoader* loader) { Adopt(resourceLoader_, loader); }
    ICharacterAttributes* GetCharacterAttributes() const { return characterAttributes_.get(); }
    void SetCharacterAttributes(ICharacterAttributes* attributes) {
        Adopt(characterAttributes_, attributes);
    }
    // The manager and the single converter below are separate services; installing one doesn't
    // install or replace the other.
    CharsetConverterManager* GetCharsetConverterManager() const {
        return charsetConverterManager_.get();
    }
    void SetCharsetConverterManager(CharsetConverterManager* manager) {
        Adopt(charsetConverterManager_, manager);
    }
    ICharsetConverter* GetCharsetConverter() const { return charsetConverter_.get(); }
    void SetCharsetConverter(ICharsetConverter* converter) { Adopt(charsetConverter_, converter); }
    INumberFormatter* GetNumberFormatter() const { return numberFormatter_.get(); }
    void SetNumberFormatter(INumberFormatter* formatter) { Adopt(numberFormatter_, formatter); }
    IDateFormatter* GetDateFormatter() const { return dateFormatter_.get(); }
    void SetDateFormatter(IDateFormatter* formatter) { Adopt(dateFormatter_, formatter); }
    ICalendarFactory* GetCalendarFactory() const { return calendarFactory_.get(); }
    void SetCalendarFactory(ICalendarFactory* factory) { Adopt(calendarFactory_, factory); }
    // RequireMemory asks this checker before memory grows. While it is null, nothing is refused
    // there.
    IMemoryChecker* GetMemoryChecker() const { return memoryChecker_.get(); }
    void SetMemoryChecker(IMemoryChecker* checker) { Adopt(memoryChecker_, checker); }

    // Kept as the host gave it; no meaning is attached to the number here.
    uint8_t GetOSType() const { return osType_; }
    void SetOSType(uint8_t type) { osType_ = type; }

    // In dots per inch.
    uint16_t GetScreenResolution() const { return screenResolution_; }
    void SetScreenResolution(uint16_t resolution) { screenResolution_ = resolution; }
    // The constant, which SetScreenResolution doesn't change; GetScreenResolution gives the same
    // value until the host sets another.
    uint16_t GetDefaultDPI() const { return DEFAULT_DPI; }

    // Given by the host at start-up; nothing reads them so far.
    void SetDisplayValues(uint16_t first, uint16_t second) {
        firstDisplayValue_ = first;
        secondDisplayValue_ = second;
    }

    // Folders end with a slash; null while unset.
    const std::string* GetFileStoragePath() const { return fileStoragePath_.get(); }
    // The string must come from new, as it is deleted here. The same holds for the other paths and
    // the name.
    void SetFileStoragePath(std::string* path) { Adopt(fileStoragePath_, path); }
    const std::string* GetConstantFileStoragePath() const { return constantFileStoragePath_.get(); }
    void SetConstantFileStoragePath(std::string* path) { Adopt(constantFileStoragePath_, path); }
    const std::string* GetClipboardPath() const { return clipboardPath_.get(); }
    void SetClipboardPath(std::string* path) { Adopt(clipboardPath_, path); }
    const std::string* GetApplicationName() const { return applicationName_.get(); }
    void SetApplicationName(std::string* name) { Adopt(applicationName_, name); }

    // Just a stored switch: setting it changes neither the input language nor the keyboard layout
    // info.
    bool GetSupportBidi() const { return supportBidi_; }
    void SetSupportBidi(bool support) { supportBidi_ = support; }

    const std::string& GetInputLanguage() const { return inputLanguage_; }
    // Takes a bare language code such as "ar".
    void SetInputLanguage(const std::string& language);
    // Takes a Windows language id.
    void SetInputLanguageCode(uint16_t code);
    // Points to the member itself, so it is never null and shows later changes of the input
    // language. Writing through it leaves GetInputLanguage as it was.
    KeyboardLayoutInfo* GetKeyboardLayoutInfo() { return &keyboardLayoutInfo_; }

private:
    static constexpr uint16_t DEFAULT_DPI = 97;

    template <typename T>
    static void Adopt(std::unique_ptr<T>& held, T* given) {
        // Setting the object that is held already must do nothing: reset would delete it and keep
        // a dangling pointer. Null deletes the held object and leaves none.
        if (held.get() != given)
            held.reset(given);
    }

    std::unique_ptr<IResourceLoader> resourceLoader_;
    std::unique_ptr<ICharacterAttributes> characterAttributes_;
    std::unique_ptr<CharsetConverterManager> charsetConverterManager_;
    std::unique_ptr<ICharsetConverter> charsetConverter_;
    std::unique_ptr<INumberFormatter> numberFormatter_;
    std::unique_ptr<IDateFormatter> dateFormatter_;
    std::unique_ptr<ICalendarFactory> calendarFactory_;
    std::unique_ptr<IMemoryChecker> memoryChecker_;
    uint8_t osType_ = 0;
    uint16_t screenResolution_ = DEFAULT_DPI;
    uint16_t firstDisplayValue_ = 1024;
    uint16_t secondDisplayValue_ = 768;
    std::unique_ptr<std::string> fileStoragePath_;
    std::unique_ptr<std::string> constantFileStoragePath_;
    std::unique_ptr<std::string> clipboardPath_;
    std::unique_ptr<std::string> applicationName_;
    // Built from literals rather than from Locale::ENGLISH, so an environment created during
    // static initialization doesn't depend on Locale.cpp having been initialized first.
    Locale systemLocale_{"en", "US"};
    Locale applicationLocale_{"en", "US"};
    Locale uiLocale_{"en", "US"};
    bool supportBidi_ = false;
    // Empty until the host reports a language.
    std::string inputLanguage_;
    KeyboardLayoutInfo keyboardLayoutInfo_;
};

}  // namespace qro_base
