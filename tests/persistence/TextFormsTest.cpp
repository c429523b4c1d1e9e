// The texts in which save data is stored; players have them already.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestSaves.h"
#include "persistence/SaveDataBuffer.h"
#include "persistence/SaveDataFacade.h"
#include "runtime/files/Preferences.h"

using namespace TovakEngine;
using BackendParams = SaveDataGroup::BackendParams;

namespace {

// Loads and saves succeed at once and leave the entries alone, so a second group on the same
// object finds what the first one wrote.
struct Memory : SaveDataBuffer {
    Memory() : SaveDataBuffer("memory") {}
    void Load(const DOnLoadSaveResult& onResult) override { onResult(true); }
    void Save(const DOnLoadSaveResult& onResult) override { onResult(true); }
};

}  // namespace

TEST(SaveDataBufferTest, EveryTypeHasItsText) {
    SaveDataBuffer buffer("b");
    EXPECT_EQ(buffer.Serialize(), "SaveDataBuffer:SIMPLE:");
    buffer.SetInt("a", 5);
    buffer.SetString("b", "x y&z");
    buffer.SetString("c", "~Zoë");
    buffer.SetString("d", std::nullopt);
    buffer.SetBool("e", true);
    buffer.SetFloat("f", 1 / 3.0f);
    buffer.SetDouble("g", 1e-5);
    buffer.SetLong("h", INT64_MIN);
    buffer.SetULong("i", UINT64_MAX);
    buffer.SetString("j", "");
    // A space becomes `+`, and `&` and the bytes of UTF-8 are escaped, but `~` is not: the type
    // ends at the first one, so `~Zoë` follows it unchanged. A null text is the word `null`, an
    // empty one is nothing at all.
    const std::string text =
        "SaveDataBuffer:SIMPLE:a=INT~5&b=STRING~x+y%26z&c=STRING~~Zo%c3%ab&d=STRING~null&e=BOOL~True&"
        "f=FLOAT~0.3333333&g=DOUBLE~1E-05&h=LONG~-9223372036854775808&i=ULONG~18446744073709551615&j=STRING~";
    EXPECT_EQ(buffer.Serialize(), text);

    SaveDataBuffer copy("c");
    EXPECT_TRUE(copy.Deserialize(text));
    EXPECT_EQ(copy.Serialize(), text);
    EXPECT_EQ(copy.GetString("c"), "~Zoë");
    // A null text gives way to the default, an empty one does not.
    EXPECT_EQ(copy.GetString("d", "default"), "default");
    EXPECT_EQ(copy.GetString("j", "default"), "");
    EXPECT_EQ(copy.GetLong("a", 7), 7);  // another type than was set
    // A header without entries is valid and empties the buffer.
    EXPECT_TRUE(copy.Deserialize("SaveDataBuffer:SIMPLE:"));
    EXPECT_FALSE(copy.HasKey("a"));
}

TEST(SaveDataBufferTest, BrokenTextsLeaveTheBufferAndBrokenEntriesTheRest) {
    SaveDataBuffer buffer("b");
    buffer.SetInt("old", 1);
    for (const char* text : {"", "SaveDataBuffer:JSON:{}", "SaveDataBuffer:SIMPLE", "SaveDataBuffer:WHAT:", "a=INT~5"})
        EXPECT_FALSE(buffer.Deserialize(text)) << text;
    EXPECT_TRUE(buffer.HasKey("old"));
    Messages messages;
    // Entries fail one by one while the whole succeeds. k has no value and becomes an empty text,
    // the type 3 is taken as LONG, and l, m, n and p are dropped; `old` goes as well, since the
    // text replaces everything.
    EXPECT_TRUE(buffer.Deserialize("SaveDataBuffer:SIMPLE:k=STRING&l=INT&m=INT~abc&n=null&o=3~9&p=NULL~1&q=INT~2"));
    EXPECT_EQ(buffer.Serialize(), "SaveDataBuffer:SIMPLE:k=STRING~&o=LONG~9&q=INT~2");
    EXPECT_THAT(messages.texts,
                testing::Contains("[SaveDataBuffer] DeserializeTypeAndValue: Failed to parse int value string: abc"));
}

TEST(SaveDataGroupTest, ItsKeyListLiesInTheBackend) {
    Memory backend;
    SaveDataGroup group("TEC", BackendParams::NonDefaultBackend(backend, true));
    group.SetInt("a", 2);
    EXPECT_EQ(backend.GetInt("TEC_a"), 2);
    EXPECT_EQ(backend.GetString("TEC_SDGKLK"), "a:INT");
    group.SetString("b", "x");
    // The list is an entry itself, but it joins only after its first writing, so it names itself
    // from the second change on.
    EXPECT_EQ(backend.GetString("TEC_SDGKLK"), "a:INT;SDGKLK:STRING;b:STRING");
    group.SetString("a", "now a text");
    // A changed type moves the key to the end of the list. The count below leaves the list's own
    // entry out.
    EXPECT_EQ(backend.GetString("TEC_SDGKLK"), "SDGKLK:STRING;b:STRING;a:STRING");
    EXPECT_EQ(group.CountKeys(), 2);

    // Only a survives in the count: b has an unknown type, c has none, and `gone` has no entry in
    // the backend.
    backend.SetString("TEC_SDGKLK", "a:STRING;b:WHAT;c;gone:INT");
    SaveDataGroup reader("TEC", BackendParams::NonDefaultBackend(backend, true));
    EXPECT_EQ(reader.GetString("a"), "now a text");
    EXPECT_EQ(reader.CountKeys(), 1);
    EXPECT_EQ(reader.GetString("b"), "x");  // not listed any more, but there
    reader.DeleteAll();
    EXPECT_FALSE(backend.HasKey("TEC_a"));
}

TEST(SaveDataGroupTest, ItsTextHasALineForEachEntry) {
    Memory backend, other;
    SaveDataGroup group("g", BackendParams::NonDefaultBackend(backend, false));
    group.SetInt("a", 5);
    group.SetString("b", "x|y");
    group.SetBool("c", true);
    // The value is all that follows the second bar, so `x|y` needs no escape. Lines stand in the
    // order of the key list.
    const std::string text = "a|INT|5\nSDGKLK|STRING|a:INT;SDGKLK:STRING;b:STRING;c:BOOL\nb|STRING|x|y\nc|BOOL|True\n";
    EXPECT_EQ(group.Serialize(), text);
    // Stored as month, day and year, to the second: the 0.75 seconds are dropped.
    group.SetDateTime("d", DateTime(2024, 3, 7, 14, 5, 9) + TimeSpan::FromSeconds(0.75));
    EXPECT_EQ(backend.GetString("d"), "03/07/2024 14:05:09");

    SaveDataGroup copy("h", BackendParams::NonDefaultBackend(other, true));
    // The text holds names without a prefix, so a group with another name and prefixed keys can
    // read it.
    copy.Deserialize(group.Serialize());
    EXPECT_EQ(copy.GetInt("a"), 5);
    EXPECT_EQ(copy.GetString("b"), "x|y");
    EXPECT_TRUE(copy.GetBool("c"));
    EXPECT_EQ(copy.GetDateTime("d"), DateTime(2024, 3, 7, 14, 5, 9));
    EXPECT_EQ(copy.CountKeys(), 4);

    copy.DeleteAll();
    // No key, no type, an unknown type, a value that is no number and a blank line: each is
    // skipped.
    copy.Deserialize("|INT|5\na||5\na|FOO|5\na|INT|five\n\n");
    EXPECT_EQ(copy.CountKeys(), 0);
}

TEST(BackendParamsTest, TheDefaultBackendIsFollowed) {
    TestSaves saves;
    Memory buffer;
    // The default equals its explicit form when backend and prefix setting agree; the global one
    // differs from it.
    EXPECT_TRUE(BackendParams::Equals(BackendParams::DEFAULT_GROUP,
                                      BackendParams::NonDefaultBackend(SaveDataFacade::_pDefaultBackend(), true)));
    EXPECT_FALSE(BackendParams::Equals(BackendParams::DEFAULT_GROUP, BackendParams::DEFAULT_GLOBAL));
    EXPECT_EQ(BackendParams::DEFAULT_GROUP.ToString(), "default");
    EXPECT_EQ(BackendParams::NO_BACKEND.ToString(), "null");
    EXPECT_EQ(BackendParams::NonDefaultBackend(buffer, false).ToString(), "SaveDataBuffer:memory");

    SaveDataFacade::SetInt("coins", 7);
    SaveDataFacade::SetInt("D", 8, SaveDataFacade::CreateSaveDataGroup("TEC"));
    // Takes along the plain entries and those of groups that follow the default. Both now lie in
    // one buffer, kept apart by the prefix `TEC_`.
    SaveDataFacade::SetDefaultBackend(buffer);
    EXPECT_EQ(buffer.GetInt("coins"), 7);
    EXPECT_EQ(buffer.GetInt("TEC_D"), 8);
    EXPECT_FALSE(Preferences::Has("coins"));
    // The buffer ends with this test, so the default must not go on pointing to it.
    SaveDataFacade::SetDefaultBackend(nullptr);
}

TEST(SaveDataGroupTest, OnlyNamesOfTypesAreRead) {
    Memory memory;
    for (const char* key : {"a", "b", "c"}) memory.SetInt(key, 1);
    // Unlike the type 3 in a buffer's text above, a number is no type here, nor are two names
    // joined by a comma; only c counts.
    memory.SetString("SDGKLK", "a:1;b:INT,FLOAT;c:INT");
    SaveDataGroup group("g", BackendParams::NonDefaultBackend(memory, false));
    EXPECT_EQ(group.CountKeys(), 1);
    memory.DeleteKey("SDGKLK");
    SaveDataGroup empty("e", BackendParams::NonDefaultBackend(memory, false));
    // An empty list yields no entry, although a, b and c still lie in the backend.
    memory.SetString("SDGKLK", "");
    EXPECT_EQ(empty.CountKeys(), 0);
}
