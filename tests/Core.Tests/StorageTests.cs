/*
 * Checks that keyed values saved as JSON come back from disk, also after damage, manual edits or a
 * change of version. Storage() puts a FileBaseDataStorage on an ObjectFileStorer and starts with
 * nothing in memory, so a second storage knows only what the first one wrote to the shared folder.
 * On disk there are data/app.json, a backup ending in .last, and copies of files that couldn't be
 * read in full, ending in .unreadable-1 and so on. Tests that damage saved files call Save and
 * then Flush first, and lines collects what was logged on the way.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class StorageTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for every test case, so each case has its own directory and
    /// can't meet files of another.
    /// </summary>
    private readonly string path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly Log log = new();
    /// <summary>
    /// Messages in the order in which they were logged. Tests count them to see what was reported
    /// and search them for stored texts, which must not appear there.
    /// </summary>
    private readonly List<string> lines = [];
    private readonly DataFolder folder;

    /// <summary>
    /// The handler is attached before the folder is created, so that messages from the folder's
    /// constructor would be collected too.
    /// </summary>
    public StorageTests()
    {
        log.Written += entry => lines.Add(entry.Message);
        folder = new DataFolder(path, log);
    }

    /// <summary>
    /// The folder object goes first, because it works in the directory that is deleted next. The
    /// deletion is recursive and takes backups and unreadable copies along.
    /// </summary>
    public void Dispose()
    {
        folder.Dispose();
        Directory.Delete(path, true);
    }

    [Fact]
    public void Storage_saves_objects_and_strings_in_fixed_format()
    {
        var storage = Storage();
        storage.SetString("name", "a \"quoted\" \\ text");
        storage.Set("status", new Status { Crowns = 3 });
        storage.Save();
        // Keys and values are two parallel arrays: the value at index 1 belongs to the key at
        // index 1. The exact text is compared because files written in this format must stay
        // readable.
        Assert.Equal("""{"dataKeys":["name","status"],"dataValues":[{"$type":"StringWrapper","wrapped":"a \"quoted\" \\ text"},"""
            + """{"$type":"Status","crowns":3,"save":{"saveEntities":[]}}]}""", FileText);
        var again = Storage();
        again.Load();
        Assert.Equal("a \"quoted\" \\ text", again.GetString("name"));
        Assert.Equal(3, again.Get<Status>("status")!.Crowns);
        Assert.Equal("otherwise", again.GetString("missing", "otherwise"));
        // A missing key is an error for Get, while GetString returns the fallback it was given.
        Assert.Throws<KeyNotFoundException>(() => again.Get("missing"));
    }

    [Fact]
    public void Data_of_newer_version_survives_saving_by_older_one()
    {
        // Two things here are unknown to the serializer of these tests: the member "stars" of a
        // known type, and the type "Hat", which is declared below but not registered in
        // Serializer. Both must be written back as they were, although only crowns is changed in
        // between.
        const string Newer = """
            {"dataKeys":["status","hat"],"dataValues":[{"$type":"Status","crowns":3,"stars":[1,{"of":"gold"}],"save":{"saveEntities":[]}},{"$type":"Hat","colour":"red"}]}
            """;
        folder.Write("data/app.json", System.Text.Encoding.UTF8.GetBytes(Newer));
        var storage = Storage();
        storage.Load();
        storage.Get<Status>("status")!.Crowns = 4;
        storage.Save();
        Assert.Contains("\"crowns\":4", FileText);
        Assert.Contains("\"stars\":[1,{\"of\":\"gold\"}]", FileText);
        Assert.Contains("""{"$type":"Hat","colour":"red"}""", FileText);
    }

    [Fact]
    public void Damaged_storage_is_backed_up_and_valid_part_is_read()
    {
        var storage = Storage();
        storage.SetString("secret", "hunter2");
        storage.Set("status", new Status { Crowns = 3 });
        storage.SetString("last", "lost");
        storage.Save();
        // Cuts just before the word "lost", so the text ends inside the third value. The keys and
        // the first two values are complete and can be recovered.
        var torn = FileText[..FileText.IndexOf("lost", StringComparison.Ordinal)];
        // Flush comes before the overwriting, so that a write still under way can't undo the
        // damage.
        Assert.True(folder.Flush());
        // File and backup get the same torn text. With an intact backup left, loading would not
        // have to recover anything.
        foreach (var name in new[] { "data/app.json", "data/app.json.last" }) File.WriteAllText(Path.Combine(path, name), torn);
        // The second round meets the same damage again. It must recover the same values without
        // adding a copy numbered 2.
        for (var i = 0; i < 2; i++)
        {
            var again = Storage();
            again.Load();
            Assert.Equal(3, again.Get<Status>("status")!.Crowns);
            Assert.Equal("hunter2", again.GetString("secret"));
        }
        Assert.Equal(torn, File.ReadAllText(Path.Combine(path, "data/app.json.unreadable-1")));
        Assert.False(File.Exists(Path.Combine(path, "data/app.json.unreadable-2")));
        Assert.DoesNotContain(lines, line => line.Contains("hunter2"));
    }

    /// <summary>
    /// The number is the expected count of crowns: 2 is the newest state, 1 would be the older one,
    /// and 0 means that nothing could be loaded. The last value tells whether the damaged file is
    /// kept as a copy, which is not done for one that is empty or missing.
    /// </summary>
    [Theory]
    [InlineData("emptied", 2, false)]
    [InlineData("lost", 2, false)]
    [InlineData("zeros", 2, true)]
    [InlineData("half of it", 2, true)]
    [InlineData("the end is missing", 2, true)]
    [InlineData("the checksum is zeros", 2, true)]
    [InlineData("one letter is broken", 2, true)]
    [InlineData("both are gone", 0, true)]
    public void Storage_loads_newest_data_after_damage_to_file(string damage, int crowns, bool copied)
    {
        var before = Storage();
        before.Set("status", new Status { Crowns = 1, Save = World(20) });
        before.SetString("name", "Zoë");
        before.Save();
        // Loading between the two saves replaces the objects in memory with those from the file,
        // as in a game that is started again.
        before.Load();
        before.Set("status", new Status { Crowns = 2, Save = World(21) });
        before.Save();
        Assert.True(folder.Flush());
        var file = Path.Combine(path, "data/app.json");
        var bytes = File.ReadAllBytes(file);
        // The letter takes two bytes in UTF-8, and the index is that of the first. This needs a
        // serializer that writes the letter itself: with an escape sequence nothing would be
        // found, and slicing at -1 would throw.
        var letter = bytes.AsSpan().LastIndexOf("ë"u8);
        // The checksum takes the last 33 bytes, a line break and 32 characters. Cutting 53 bytes
        // thus removes it and 20 bytes of the JSON. For the broken letter only the first of its
        // two bytes is dropped, which leaves invalid UTF-8. The remaining cases get zeros of the
        // same length, and two of them lose files afterwards.
        File.WriteAllBytes(file, damage switch
        {
            "emptied" => [],
            "half of it" => bytes[..(bytes.Length / 2)],
            "the end is missing" => bytes[..^53],
            "the checksum is zeros" => [.. bytes[..^33], .. new byte[33]],
            "one letter is broken" => [.. bytes[..letter], .. bytes[(letter + 1)..]],
            _ => new byte[bytes.Length],
        });
        if (damage == "both are gone") File.Delete(file + ".last");
        if (damage == "lost") File.Delete(file);
        var after = Storage();
        // If neither file is left, Load throws, but the storage stays usable: GetOrCreateSafe then
        // returns a new Status with 0 crowns.
        if (crowns > 0) after.Load();
        else Assert.Throws<UnreadableDataException>(after.Load);
        Assert.Equal(crowns, after.GetOrCreateSafe<Status>("status").Crowns);
        Assert.Equal(copied, File.Exists(file + ".unreadable-1"));
        // Deleting through the folder is intended, unlike the loss of the file in the case "lost".
        // The data must therefore not return from the backup.
        folder.Delete("data/app.json");
        Assert.Throws<FileNotFoundException>(after.Load);
    }

    /// <summary>If both files are damaged, for example by the same power failure, the one of which more is left counts.</summary>
    [Fact]
    public void Storage_recovers_larger_part_if_file_and_backup_are_damaged()
    {
        var before = Storage();
        before.Set("status", new Status { Crowns = 2, Save = World(20) });
        before.Save();
        Assert.True(folder.Flush());
        var file = Path.Combine(path, "data/app.json");
        // The first 100 letters end right after the key "beach/0", so this file holds no complete
        // entity.
        File.WriteAllText(file, FileText[..100]);
        // The backup stays valid JSON, but its checksum no longer fits. Its last key now repeats
        // the one before, so 20 entities become 19, and this number proves that the backup was
        // used.
        File.WriteAllText(file + ".last", File.ReadAllText(file + ".last").Replace("beach/19", "beach/18"));
        var after = Storage();
        after.Load();
        Assert.Equal(19, after.Get<Status>("status")!.Save.Entities.Count);
        // Both files were damaged, so each has its own copy. The names are sorted because GetFiles
        // promises no order.
        Assert.Equal(["app.json.last.unreadable-1", "app.json.unreadable-1"],
            Directory.GetFiles(Path.Combine(path, "data"), "*.unreadable*").Select(Path.GetFileName).Order());
    }

    /// <summary>A person edits a save and deletes the checksum, as the README says. One who forgets that gets the old save back.</summary>
    [Theory]
    [InlineData(0, 5)]
    [InlineData(20, 3)]
    [InlineData(33, 3)]
    public void Edited_save_counts_only_without_checksum(int remainingLength, int crowns)
    {
        // The number of letters left of the checksum decides: with 0 the edited file counts and 5
        // crowns are read. With 20 or all 33 the checksum doesn't fit, so the 3 crowns of the
        // backup are read and the edited file is kept as a copy.
        var storage = Storage();
        storage.Set("status", new Status { Crowns = 3 });
        storage.Save();
        Assert.True(folder.Flush());
        var file = Path.Combine(path, "data/app.json");
        // The new text is one letter longer because of the space. As the file starts with a brace,
        // Trim shortens only its end, and the trimmed length is the position at which the checksum
        // begins.
        var edited = File.ReadAllText(file).Replace("\"crowns\":3", "\"crowns\": 5");
        // Many editors end a file with a line break.
        File.WriteAllText(file, edited[..(edited.Trim().Length + remainingLength)] + "\r\n");
        storage.Load();
        Assert.Equal((crowns, remainingLength > 0), (storage.Get<Status>("status")!.Crowns, File.Exists(file + ".unreadable-1")));
        // The next save must bring file and backup to the same content again, whichever of them
        // was loaded.
        storage.Save();
        Assert.True(folder.Flush());
        Assert.Equal(File.ReadAllText(file), File.ReadAllText(file + ".last"));
    }

    [Fact]
    public void Removed_data_is_not_left_in_any_backup()
    {
        var storage = Storage();
        storage.SetString("children", "Nora, Bo");
        storage.Save();
        Assert.True(folder.Flush());
        // This text lacks its closing brace, so loading keeps a copy of it. The removed name could
        // then remain in three places: the file, the backup and the copy.
        File.WriteAllText(Path.Combine(path, "data/app.json"), "{\"children\":\"Nora, Bo\"");
        storage.Load();
        storage.SetString("children", "Bo");
        // Has to be called before Save and Flush, after which not one file in the directory may
        // contain the removed name.
        storage.ForgetCopies();
        storage.Save();
        Assert.True(folder.Flush());
        Assert.DoesNotContain(Directory.GetFiles(Path.Combine(path, "data")), file => File.ReadAllText(file).Contains("Nora"));
    }

    /// <summary>
    /// A flipped bit can change a number while the file stays readable, and a damaged sector can hide progress behind a valid rest.
    /// </summary>
    [Theory]
    [InlineData("1 bit")]
    [InlineData("2 bits")]
    [InlineData("200 bits")]
    [InlineData("lost end")]
    [InlineData("empty sector")]
    [InlineData("sector of another file")]
    public void Damage_to_file_or_backup_changes_nothing(string damage)
    {
        const int Sector = 512;
        var storage = Storage();
        storage.Set("status", new Status { Crowns = 14, Save = World(60) });
        storage.Save();
        Assert.True(folder.Flush());
        // The JSON without its checksum. Each round must arrive at this text again.
        var expected = FileText;
        // A fixed seed repeats the same damage in every run, so that a failing round can be
        // examined.
        var random = new Random(LongTests.FirstSeed);
        string[] files = [Path.Combine(path, "data/app.json"), Path.Combine(path, "data/app.json.last")];
        var bytes = File.ReadAllBytes(files[0]);
        // Even rounds damage the file and odd ones the backup. Both are restored first, so one of
        // the two is intact in each round and nothing may be lost.
        for (var time = 0; time < (LongTests.IsWanted ? 3000 : 200); time++)
        {
            foreach (var file in files) File.WriteAllBytes(file, bytes);
            File.WriteAllBytes(files[time % 2], Break());
            var after = Storage();
            after.Load();
            // The loaded status is serialized in the layout of the file, which compares every
            // member at once. The round is part of both tuples only to appear in the message of a
            // failure.
            Assert.Equal((time, expected), (time, Serializer.Serialize(new DataPersistenceObjectModel { Data = { ["status"] = after.Get("status") } })));
            // Removes the copies of this round, so that they don't pile up over hundreds of
            // rounds.
            folder.DeleteCopies("data/app.json");
        }

        byte[] Break()
        {
            byte[] broken = [.. bytes];
            // Start of a random whole sector. The division rounds down, so with 1300 bytes only 0
            // and 512 are possible and the incomplete rest is never chosen. The file must have at
            // least 512 bytes, or the spans below would exceed it; the 60 entities see to that.
            var start = random.Next(bytes.Length / Sector) * Sector;
            switch (damage)
            {
                case "lost end":
                    // The remaining length lies between 0 and one byte less than the whole, so the
                    // file may also end up empty.
                    return bytes[..random.Next(bytes.Length)];
                case "empty sector":
                    broken.AsSpan(start, Sector).Clear();
                    break;
                case "sector of another file":
                    // Source and target may be the same sector. Then nothing is damaged, and the
                    // expectation holds as well.
                    broken.AsSpan(random.Next(bytes.Length / Sector) * Sector, Sector).CopyTo(broken.AsSpan(start));
                    break;
                default:
                    // The number is read from the start of the name, as in "200 bits". Each step
                    // flips one of the eight bits of a random byte, and two steps can hit the same
                    // bit and cancel each other out.
                    for (var flip = int.Parse(damage.Split(' ')[0]); flip > 0; flip--) broken[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
                    break;
            }
            return broken;
        }
    }

    /// <summary>The stored texts are written by hand, so that reading and writing cannot share a mistake.</summary>
    [Fact]
    public void Storage_reads_and_writes_both_file_formats()
    {
        // The value of "a" has no type, that of "b" names it after its content, and "c" has no
        // value at all. The first two are read as strings and the third key is dropped.
        folder.Write("data/app.json", """
            { "dataKeys": ["a", "b", "c"], "dataValues": [ { "wrapped": "x" }, { "wrapped": "y", "$type": "StringWrapper" } ] }
            """u8);
        var storage = Storage();
        storage.Load();
        Assert.Equal(("x", "y", false), (storage.GetString("a"), storage.GetString("b"), storage.HasKey("c")));
        List<string> written = [];
        storage.DataSaved += (_, text) => written.Add(text);
        storage.DeleteAll();
        storage.Save();
        // The event delivers the text without its checksum, once for each save.
        Assert.Equal("""{"dataKeys":[],"dataValues":[]}""", Assert.Single(written));
        Assert.Equal(written[0], FileText);

        // The second format: this serializer writes one object in which each key stands directly
        // before its value, instead of two arrays.
        var general = new JsonTextSerializer(new StoredTypes().Add<Status>(), log);
        folder.Write("data/general.json", """{"_data":{"a":{"$type":"StringWrapper","wrapped":"x"}}}"""u8);
        storage = new FileBaseDataStorage(new ObjectFileStorer(general, folder, "data/general.json", log), log);
        storage.Load();
        Assert.Equal("x", storage.GetString("a"));
        storage.Save();
        Assert.Equal("""{"_data":{"a":{"$type":"StringWrapper","wrapped":"x"}}}""", File.ReadAllText(Path.Combine(path, "data/general.json")).Trim());
        // Neither a key without a value nor a file without a checksum is reported as damage.
        Assert.Empty(lines);
    }

    /// <summary>The checksum is written by hand here: saves of released versions must stay valid, and they must find ours valid.</summary>
    [Theory]
    [InlineData("x", true)]
    [InlineData("y", false)]
    public void Checksum_is_that_of_released_versions(string text, bool isIntact)
    {
        // These 32 bits belong to the text with "x", and the line below stores 0 as a space and 1
        // as a tab. With "y" they don't fit: there is no backup, so the text is read nevertheless,
        // but a message is logged.
        const string Checksum = "10011100111101101111010000011111";
        var file = $$"""{"dataKeys":["a"],"dataValues":[{"$type":"StringWrapper","wrapped":"{{text}}"}]}""" + "\n"
            + Checksum.Replace('0', ' ').Replace('1', '\t');
        folder.Write("data/app.json", System.Text.Encoding.UTF8.GetBytes(file));
        var storage = Storage();
        storage.Load();
        Assert.Equal((text, isIntact), (storage.GetString("a"), lines.Count == 0));
        storage.Save();
        // Saving what was loaded reproduces the intact file exactly. In the other case the text is
        // the same, but the new checksum differs from the wrong one.
        Assert.Equal(isIntact, File.ReadAllText(Path.Combine(path, "data/app.json")) == file);
    }

    [Fact]
    public void Invalid_member_does_not_affect_other_members()
    {
        // Three members are invalid: an array in place of a string, a word in place of a number,
        // and an object in place of an entity's key. The entities are a flat list of alternating
        // keys and values, so the "y" after the odd key has to go with it, or "beach/2" would be
        // taken for a value.
        folder.Write("data/app.json", """
            {"dataKeys":["a","status","b"],"dataValues":[{"$type":"StringWrapper","wrapped":[1]},
            {"$type":"Status","crowns":"many","save":{"saveEntities":["beach/1","x",{"odd":1},"y","beach/2","z"]}},{"$type":"StringWrapper","wrapped":"b"}]}
            """u8);
        var storage = Storage();
        storage.Load();
        var status = storage.Get<Status>("status")!;
        Assert.Equal((0, "x", "b", ""),
            (status.Crowns, status.Save.GetSaveEntityData("beach/1"), storage.GetString("b"), storage.GetString("a")));
        // All three complaints about one file are joined in a single message.
        Assert.Equal(3, Assert.Single(lines).Split("; ").Length);
        Assert.True(File.Exists(Path.Combine(path, "data/app.json.unreadable-1")));
    }

    /// <summary>An intact file of a newer version has the latest progress, even if this version can't read all of it.</summary>
    [Fact]
    public void Partly_readable_file_of_newer_version_wins_over_older_backup()
    {
        var storage = Storage();
        storage.SetString("board", "1");
        storage.Save();
        Assert.True(folder.Flush());
        // Turns the saved text into that of a newer version: board becomes 2, and a status is
        // added whose crowns can't be read as a number.
        var newer = FileText.Replace("\"1\"", "\"2\"").Replace("[\"board\"]", "[\"board\",\"status\"]")
            .Replace("}]}", "},{\"$type\":\"Status\",\"crowns\":\"many\"}]}");
        // The fitting checksum is what marks this file as intact. Without it, the unreadable
        // member would look like damage, and the backup with the value 1 could be preferred.
        File.WriteAllBytes(Path.Combine(path, "data/app.json"), TrailingChecksum.Append(System.Text.Encoding.UTF8.GetBytes(newer)));
        storage.Load();
        Assert.Equal("2", storage.GetString("board"));
        // The file as it was is kept too, since the next save could not write the unreadable
        // member back from memory.
        Assert.Equal(newer, File.ReadAllText(Path.Combine(path, "data/app.json.unreadable-1")).Trim());
    }

    [Fact]
    public void Value_that_fails_to_serialize_keeps_its_old_record()
    {
        // Needs a serializer of its own, because the shared one doesn't know Moody.
        var storage = new FileBaseDataStorage(
            new ObjectFileStorer(new FieldJsonSerializer(new StoredTypes().Add<Moody>()), folder, "data/app.json", log), log);
        storage.SetString("name", "old");
        storage.Set("moody", new Moody { Mood = "good" });
        storage.Save();
        storage.SetString("name", "new");
        storage.Set("moody", new Moody { Mood = "bad" });
        // The second save meets the same failure again, but only one message is expected for both.
        // The file then has the new name beside the old mood, so one failing value doesn't keep
        // the others from being saved.
        storage.Save();
        storage.Save();
        Assert.Contains("can't be written", Assert.Single(lines));
        storage.Load();
        Assert.Equal(("new", "good"), (storage.GetString("name"), storage.Get<Moody>("moody")!.Mood));
    }

    [Fact]
    public void List_keeps_entries_of_types_unknown_to_this_version()
    {
        var json = new FieldJsonSerializer(new StoredTypes().Add<Hat>().Add<Shoe>());
        const string Text = """{"things":[{"$type":"Hat","colour":"red"},{"$type":"Kite","long":true},{"$type":"Shoe","size":31}]}""";
        var chest = json.Deserialize<Chest>(Text)!;
        // The kite is of an unregistered type and thus missing from the list, yet it is written
        // back between the other two.
        Assert.Equal(["red", "31"], chest.Things.Select(thing => thing.Look));
        Assert.Equal(Text, json.Serialize(chest));
        // The kite must survive even if the whole list is replaced.
        chest.Things = [new Shoe { Size = int.MaxValue }];
        Assert.Equal("""{"things":[{"$type":"Shoe","size":2147483647},{"$type":"Kite","long":true}]}""", json.Serialize(chest));
        // A number too large for an int becomes the largest int instead of failing.
        Assert.Equal(int.MaxValue, json.Deserialize<Shoe>("""{"size":99999999999999999999}""")!.Size);
    }

    /// <summary>
    /// Such a property could be written but not filled again on reading. Both serializers refuse it
    /// and name the type and the member.
    /// </summary>
    [Fact]
    public void Stored_property_without_setter_is_rejected()
    {
        Assert.Contains("ReadOnlyProperty.Word", Assert.Throws<ArgumentException>(() => FieldJsonSerializer.Untyped.Serialize(new ReadOnlyProperty())).Message);
        Assert.Contains("ReadOnlyProperty.Word",
            Assert.Throws<ArgumentException>(() => new JsonTextSerializer(new StoredTypes(), log).Serialize(new ReadOnlyProperty())).Message);
    }

    [Fact]
    public void TryGetSafe_replaces_value_of_wrong_type_and_reports_it()
    {
        var storage = Storage();
        storage.SetString("status", "text");
        storage.Set("nothing", null);
        // Now the file has the wrong type as well, so reading it again can't supply a Status.
        storage.Save();
        List<string> recovered = [];
        // The result is false because the value was newly made. The callback receives the same
        // object and stores it here, which is why the next call succeeds and returns that very
        // instance.
        Assert.False(storage.TryGetSafe<Status>("status", out var status, (key, made) =>
        {
            recovered.Add(key);
            storage.Set(key, made);
        }));
        Assert.True(storage.TryGetSafe<Status>("status", out var stored));
        Assert.Same(status, stored);
        // A stored null is replaced as well. This callback only notes the key, so the storage
        // still holds null afterwards.
        Assert.NotNull(storage.GetSafe<Status>("nothing", (key, _) => recovered.Add(key)));
        Assert.Equal(["status", "nothing"], recovered);
        Assert.Null(storage.Get("nothing"));
        var before = lines.Count;
        // A missing key is normal for this method: it creates an object without calling back,
        // logging or storing anything. GetSafe throws instead.
        Assert.NotNull(storage.GetOrCreateSafe<Status>("missing", (key, _) => recovered.Add(key)));
        Assert.Equal((before, 2, false), (lines.Count, recovered.Count, storage.HasKey("missing")));
        Assert.Throws<KeyNotFoundException>(() => storage.GetSafe<Status>("missing"));
    }

    [Fact]
    public void Get_reloads_only_value_of_wrong_type_from_file()
    {
        var storage = Storage();
        storage.Set("status", new Status { Crowns = 3 });
        storage.SetString("name", "old");
        storage.Save();
        storage.SetString("name", "new");
        var name = storage.Get("name");
        // Puts a wrong type into memory only. Get finds the right one in the file and takes just
        // this value from there, so the unsaved name "new" stays, even as the same object.
        storage.Set("status", new StringWrapper());
        Assert.Equal(3, storage.Get<Status>("status")!.Crowns);
        Assert.Same(name, storage.Get("name"));
        // Here memory and file agree on a string, so reading the file again doesn't help and the
        // cast fails.
        Assert.Throws<InvalidCastException>(() => storage.Get<Status>("name"));
    }

    [Fact]
    public void Storage_accepts_and_creates_only_registered_types()
    {
        // An unregistered type is already refused when it is set, not only when it is saved.
        Assert.Throws<ArgumentException>(() => Storage().Set("file", new FileInfo("x")));
        var json = new JsonTextSerializer(new StoredTypes().Add<Status>(), log);
        var text = json.Serialize(new Box { Content = new Status { Crowns = 5 } });
        Assert.Equal(5, Assert.IsType<Status>(json.Deserialize<Box>(text)!.Content).Crowns);
        // The type name in a text must not decide which class is created. A full .NET name is
        // rejected because it isn't registered.
        Assert.Throws<UnreadableDataException>(
            () => json.Deserialize<Box>(text.Replace("\"Status\"", "\"System.IO.FileInfo, System.Private.CoreLib\"")));
        Assert.Throws<UnreadableDataException>(() => json.Deserialize<Box>("{\"token\":\"hunter2"));
        Assert.DoesNotContain(lines, line => line.Contains("hunter2"));
    }

    [Fact]
    public void JsonTextSerializer_includes_private_fields()
    {
        var json = new JsonTextSerializer(new StoredTypes(), log);
        var text = json.Serialize(new Account("1"));
        // Private fields are written beside the property Email, so names that differ only in case
        // must be kept apart. Uuid has no setter and is left out; its value travels in the field.
        Assert.Equal("""{"uuid":"1","email":null,"Email":null}""", text);
        Assert.Equal("2", json.Deserialize<Account>(text.Replace("1", "2"))!.Uuid);
        Assert.Equal([1, 2], json.Deserialize<Box>(json.Serialize(new Box { Numbers = new List<int> { 1, 2 } }))!.Numbers);
        var save = World(2);
        Assert.Equal(save.Entities, json.Deserialize<Save>(json.Serialize(save))!.Entities);
    }

    [Fact]
    public void DataPersistence_separates_keys_by_prefix()
    {
        var preferences = new Preferences(folder, log);
        var first = new DataPersistence(preferences, "First");
        var second = new DataPersistence(preferences, "Second");
        Assert.Empty(first.GetAllKeys());
        // The key "b" is set twice but listed once, at its first position, which gives "b+a".
        first.SetString("b", "1");
        first.SetString("a", "2");
        first.SetString("b", "3");
        second.SetString("a", "4");
        Assert.Equal("b+a", preferences.Get("FirstKEYS_DATA"));
        Assert.Equal(["b", "a"], new DataPersistence(preferences, "First").GetAllKeys());
        first.DeleteAll();
        Assert.Equal("", preferences.Find("FirstKEYS_DATA"));
        // A new instance has to read the list of keys from the preferences, so this also proves
        // that the deletion was stored.
        Assert.Empty(new DataPersistence(preferences, "First").GetAllKeys());
        Assert.False(first.HasKey("a"));
        Assert.Equal("4", second.GetString("a"));
        new DataPersistence(preferences).SetString("c", "5");
        Assert.Equal(("5", "c"), (preferences.Get("c"), preferences.Get("KEYS_DATA")));
    }

    /// <summary>
    /// Creates a save with the keys beach/0 to beach/(jails - 1). The tests use the number to
    /// control the size of a file and to tell two states apart.
    /// </summary>
    private static Save World(int jails)
    {
        var save = new Save();
        for (var i = 0; i < jails; i++) save.SetSaveEntityData($"beach/{i}", """{"name":"Jail","fields":[]}""");
        return save;
    }

    /// <summary>
    /// Trim also removes the checksum, since that consists only of white space after the JSON. What
    /// remains can be compared as plain text.
    /// </summary>
    private string FileText => File.ReadAllText(Path.Combine(path, "data/app.json")).Trim();

    /// <summary>
    /// Knows Status only, apart from the wrapped strings that every storage can hold. Registering
    /// Hat here would defeat the test of unknown types.
    /// </summary>
    private static FieldJsonSerializer Serializer { get; } = new(new StoredTypes().Add<Status>());

    /// <summary>
    /// Nothing is loaded yet: a test that wants the content of the file has to call Load.
    /// </summary>
    private FileBaseDataStorage Storage() => new(new ObjectFileStorer(Serializer, folder, "data/app.json", log), log);

    private interface IThing
    {
        string Look { get; }
    }

    [Stored("Hat")]
    private sealed class Hat : IThing
    {
        [Stored("colour")] public string Look { get; set; } = "";
    }

    [Stored("Shoe")]
    private sealed class Shoe : IThing
    {
        [Stored("size")] public int Size { get; set; }

        /// <summary>
        /// Has no Stored attribute and is therefore not written; it is computed from Size.
        /// </summary>
        public string Look => $"{Size}";
    }

    [Stored("Chest")]
    private sealed class Chest
    {
        /// <summary>
        /// The entries are known only as an interface, so each needs its type name in the file to
        /// be created again.
        /// </summary>
        [Stored("things"), StoredWithType] public IReadOnlyList<IThing> Things { get; set; } = [];
    }

    private sealed class ReadOnlyProperty
    {
        [Stored("word")] public string Word { get; } = "";
    }

    /// <summary>A type whose serialisation can fail.</summary>
    [Stored("Moody")]
    private sealed class Moody
    {
        /// <summary>
        /// The setter accepts "bad" and only the getter throws. Setting the value in a storage thus
        /// succeeds, and the failure comes when the serializer reads the property.
        /// </summary>
        [Stored("mood")] public string Mood { get => field == "bad" ? throw new InvalidOperationException("No!") : field; set; } = "";
    }

    private sealed class Account(string uuid)
    {
        private readonly string uuid = uuid;
        private string? email;

        /// <summary>
        /// Lets a serializer create the object without arguments and fill the fields afterwards.
        /// </summary>
        private Account() : this("")
        {
        }

        public string Uuid => uuid;

        public string? Email { get => email; set => email = value; }
    }

    /// <summary>
    /// Has no Stored attributes and is used with JsonTextSerializer only.
    /// </summary>
    private sealed class Box
    {
        public object? Content { get; init; }

        public IReadOnlyList<int> Numbers { get; init; } = [];
    }

    [Stored("Status")]
    private sealed class Status
    {
        /// <summary>
        /// Stays 0 if it is missing or unreadable, so tests store other numbers to tell a loaded
        /// status from a new one.
        /// </summary>
        [Stored("crowns")] public int Crowns { get; set; }

        [Stored("save")] public Save Save { get; set; } = new();
    }
}
