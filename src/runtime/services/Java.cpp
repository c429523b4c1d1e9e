/*
 * A table of made-up classes answers the calls that the game would make into Android. Objects are
 * built from lists of named functions and fields, and the table is filled when a class is first
 * asked for. AddClass can replace or add entries later. What the vibrator is asked to do is kept
 * as lines of text, which VibratorCalls hands out to be read or cleared.
 */
#include "runtime/services/Java.h"

namespace {

using Table = std::map<std::string, JavaRef>;

JavaRef MakeObject(const std::string& className, std::map<std::string, JavaMethod> methods,
                   std::map<std::string, JavaValue> fields = {}) {
    auto object = JavaProxy(className, std::move(methods));
    object->fields = std::move(fields);
    return object;
}

// For the vibrator's notes: 200 becomes "200", a list of three int64_t becomes "3 times", an
// object gives its class name. Other types, such as bool or an empty reference, become "?".
std::string Described(const JavaValue& value) {
    if (const auto* whole = std::get_if<int64_t>(&value)) return std::to_string(*whole);
    if (const auto* number = std::get_if<int32_t>(&value)) return std::to_string(*number);
    if (const auto* object = std::get_if<JavaRef>(&value); object && *object) return (*object)->className;
    if (const auto* times = std::get_if<std::vector<int64_t>>(&value)) return std::to_string(times->size()) + " times";
    return "?";
}

// The vibrator notes what it is asked for.
JavaMethod Noting(const std::string& name) {
    return [name](const JavaArguments& arguments) {
        std::string call = name;
        for (const JavaValue& argument : arguments) call += " " + Described(argument);
        Java::VibratorCalls().push_back(call);
        return JavaValue();
    };
}

JavaMethod Giving(JavaValue value) {
    return [value](const JavaArguments&) { return value; };
}

Table MakeTable() {
    const JavaRef vibrator =
        MakeObject("android.os.Vibrator",
                   {{"vibrate", Noting("vibrate")}, {"cancel", Noting("cancel")}, {"hasVibrator", Giving(true)}});
    const JavaRef activity = MakeObject(
        "android.app.Activity",
        {{"getSystemService",
          [vibrator](const JavaArguments& arguments) -> JavaValue {
              // Without arguments, or with a first one that is no text, name is null and the call
              // ends in the JavaError below.
              const auto* name = arguments.empty() ? nullptr : std::get_if<std::string>(&arguments[0]);
              if (name && *name == "vibrator") return vibrator;
              if (name && *name == "phone")
                  return MakeObject("android.telephony.TelephonyManager", {{"getDeviceId", Giving(std::monostate())}});
              throw JavaError("There is no such system service");
          }},
         {"getContentResolver", Giving(MakeObject("android.content.ContentResolver", {}))},
         {"requestPermissions", Giving(std::monostate())}});
    // The arguments go into the class name, because that is what Described shows of an object. An
    // effect made with 200 and -1 is named "effect 200 -1", so passing it to vibrate is noted as
    // "vibrate effect 200 -1".
    const auto effect = [](const JavaArguments& arguments) -> JavaValue {
        std::string name = "effect";
        for (const JavaValue& argument : arguments) name += " " + Described(argument);
        return MakeObject(name, {});
    };
    // This is the instance that "from" gives. The class of the same name in the table below is
    // another object, and has just that one method.
    const JavaRef notifications =
        MakeObject("android.support.v4.app.NotificationManagerCompat", {{"areNotificationsEnabled", Giving(true)}});
    Table table;
    // The key is taken from the object itself, so a class is found under the name that its errors
    // show.
    for (const JavaRef& object :
         {MakeObject("com.engine.player.EnginePlayer", {}, {{"currentActivity", activity}}),
          MakeObject("android.os.VibrationEffect", {{"createOneShot", effect}, {"createWaveform", effect}}),
          MakeObject("android.support.v4.content.ContextCompat", {{"checkSelfPermission", Giving(int32_t(0))}}),
          MakeObject("android.support.v4.app.NotificationManagerCompat", {{"from", Giving(notifications)}}),
          MakeObject("android.content.Context", {}, {{"TELEPHONY_SERVICE", std::string("phone")}}),
          MakeObject("android.provider.Settings$Secure", {{"getString", Giving(std::monostate())}},
                     {{"ANDROID_ID", std::string("android_id")}})})
        table[object->className] = object;
    return table;
}

Table& Classes() {
    // Not deleted, so that it can still be used while the program ends.
    static Table& classes = *new Table(MakeTable());
    return classes;
}

}  // namespace

JavaRef Java::Class(const std::string& name) {
    const auto found = Classes().find(name);
    if (found == Classes().end()) throw JavaError("There is no class " + name);
    return found->second;
}
// Looked up anew with each call, so an EnginePlayer put in by AddClass counts from then on.
JavaRef Java::Activity() { return Class("com.engine.player.EnginePlayer")->Field<JavaRef>("currentActivity"); }
std::string& Java::SystemDescription() {
    static auto& description = *new std::string("Android OS 10 / API-29 ");
    return description;
}
void Java::AddClass(const JavaRef& description) { Classes()[description->className] = description; }
std::vector<std::string>& Java::VibratorCalls() {
    static auto& calls = *new std::vector<std::string>();
    return calls;
}
