using System.Text;

namespace Pawnhollow.Tests;

public sealed class DataFolderTests : IDisposable
{
    private readonly string path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly Log log = new();

    public void Dispose() => Directory.Delete(path, true);

    [Theory]
    [InlineData("create")]
    [InlineData("write")]
    [InlineData("flush")]
    [InlineData("replace")]
    public void AWriteThatFailsLeavesTheFileBefore(string step)
    {
        var disk = new BrokenDisk();
        using var folder = new DataFolder(path, log, disk);
        folder.Write("save.json", "first"u8);
        disk.Breaks = step;
        Assert.Throws<IOException>(() => folder.Write("save.json", "second"u8));
        Assert.Equal("first", Text(folder, "save.json"));
        disk.Breaks = "";
        folder.WriteSoon("save.json", [.. "third"u8]);
        Assert.True(folder.Flush());
        Assert.Equal("third", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    [Fact]
    public void AFullDiskIsTriedAgainAndTheNewestBytesCount()
    {
        var disk = new BrokenDisk { Breaks = "write" };
        using var folder = new DataFolder(path, log, disk);
        folder.WriteSoon("a/save.json", [.. "first"u8]);
        folder.WriteSoon("a/save.json", [.. "second"u8]);
        Assert.Equal("second", Text(folder, "a/save.json"));
        disk.Breaks = "";
        Assert.True(folder.Flush());
        Assert.Equal("second", File.ReadAllText(Path.Combine(path, "a/save.json")));
    }

    [Fact]
    public void AFileThatCantBeWrittenHoldsUpNoOther()
    {
        Directory.CreateDirectory(Path.Combine(path, "first.json"));
        using (var folder = new DataFolder(path, log))
        {
            folder.WriteSoon("first.json", [.. "1"u8]);
            folder.WriteSoon("second.json", [.. "2"u8]);
        }
        Assert.Equal("2", File.ReadAllText(Path.Combine(path, "second.json")));
    }

    [Fact]
    public void OnAFullDiskTheCopyOfTheLastTimeMakesRoom()
    {
        using (var folder = new DataFolder(path, log))
        {
            folder.Write("save.json", "first"u8);
            folder.Write(DataFolder.LastOf("save.json"), "first"u8);
        }
        using (var folder = new DataFolder(path, log, new SmallDisk(path, 12)))
        {
            folder.Write("save.json", "second"u8);
            Assert.Null(folder.Read(DataFolder.LastOf("save.json")));
            Assert.Throws<IOException>(() => folder.Write("save.json", "and third"u8));
            Assert.Equal("second", Text(folder, "save.json"));
        }
        Assert.Equal(["in-use", "save.json"], Directory.GetFiles(path).Select(Path.GetFileName).Order());
    }

    /// <summary>Nobody may write into a file as if it were a folder, whoever he is.</summary>
    [Fact]
    public void WhereNothingCanBeWrittenAllIsKeptUntilTheEnd()
    {
        File.WriteAllText(Path.Combine(path, "file"), "");
        using var folder = new DataFolder(Path.Combine(path, "file", "Pawnhollow"), log);
        folder.Write("save.json", "first"u8);
        folder.WriteSoon("save.json", [.. "second"u8]);
        Assert.True(folder.Flush());
        Assert.Equal(("second", false), (Text(folder, "save.json"), folder.Remembers));
    }

    [Fact]
    public void AFileThatIsHeldWhenTheGameEndsIsTriedAgain()
    {
        var disk = new BrokenDisk { Breaks = "replace", Patience = TimeSpan.FromMinutes(1) };
        log.Written += _ => disk.Breaks = "";
        using (var folder = new DataFolder(path, log, disk)) folder.WriteSoon("save.json", [.. "last"u8]);
        Assert.Equal("last", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    [Fact]
    public void AFileThatIsHeldWhenItIsDeletedIsTriedAgain()
    {
        using var folder = new DataFolder(path, log, new HeldDisk());
        folder.Write("secrets/login", "token"u8);
        folder.Delete("secrets/login");
        Assert.False(File.Exists(Path.Combine(path, "secrets/login")));
    }

    [Fact]
    public void AGameWhoseGuardWasDeletedWritesNothingOverThatOfAnother()
    {
        using var first = new DataFolder(path, log);
        File.Delete(Path.Combine(path, "in-use"));
        first.Write("save.json", "first"u8);
        Assert.Throws<DataFolderInUseException>(() => new DataFolder(path, log));
        File.Delete(Path.Combine(path, "in-use"));
        using var second = new DataFolder(path, log);
        second.Write("save.json", "second"u8);
        first.WriteSoon("save.json", [.. "third"u8]);
        Assert.True(first.Flush());
        Assert.Equal((false, true), (first.Remembers, second.Remembers));
        Assert.Equal(("third", "second"), (Text(first, "save.json"), File.ReadAllText(Path.Combine(path, "save.json"))));
    }

    [Fact]
    public void OnlyOneGameAtATimeAndNothingOutsideTheFolder()
    {
        using (var folder = new DataFolder(path, log))
        {
            Assert.Throws<DataFolderInUseException>(() => new DataFolder(path, log));
            Assert.Throws<ArgumentException>(() => folder.Write("../elsewhere", "x"u8));
            Assert.Throws<ArgumentException>(() => folder.Write("a\\..\\..\\elsewhere", "x"u8));
            folder.WriteSoon("a//b\\c", [.. "one"u8]);
            Assert.Equal("one", Text(folder, "a/b/c"));
        }
        var odd = Path.Combine(path, "Åse 👑 50% #1");
        using (var folder = new DataFolder(odd + Path.DirectorySeparatorChar, log)) folder.Write("a", "x"u8);
        Assert.Equal("x", File.ReadAllText(Path.Combine(odd, "a")));
    }

    [Theory]
    [InlineData("{\"langu", "")]
    [InlineData("{\"music\":\"off\",\"langu", "off")]
    [InlineData("{\"odd\":[1,{}],\"music\":\"off\"}", "off")]
    [InlineData("{\"music\":\"off\"} and more", "off")]
    public void DamagedPreferencesAreKeptAndReadAsFarAsTheyCanBe(string text, string music)
    {
        File.WriteAllText(Path.Combine(path, "preferences.json"), text);
        using var folder = new DataFolder(path, log);
        var preferences = new Preferences(folder, log);
        Assert.Equal(music, preferences.Get("music"));
        preferences.Set("language", "fi");
        // Half a crown, as a name cut off in the middle may end.
        preferences.Set("name", "\"Åse\" \ud83d");
        preferences.Flush();
        Assert.Equal(("fi", "\"Åse\" \ufffd"), (new Preferences(folder, log).Get("language"), new Preferences(folder, log).Get("name")));
        Assert.Equal(text, File.ReadAllText(Path.Combine(path, "preferences.json.unreadable-1")));
    }

    [Fact]
    public void PreferencesThatCantBeReachedStayAndTheGameGoesOnWithoutThem()
    {
        const long TooLarge = 1 << 30;
        var file = Path.Combine(path, "preferences.json");
        using (var large = File.Create(file)) large.SetLength(TooLarge);
        using var folder = new DataFolder(path, log);
        var preferences = new Preferences(folder, log);
        Assert.Equal("on", preferences.Get("music", "on"));
        preferences.Set("music", "off");
        preferences.Flush();
        Assert.Equal(("off", false, TooLarge), (preferences.Get("music"), folder.Remembers, new FileInfo(file).Length));
    }

    [Fact]
    public void NothingIsWrittenOverADamagedFileBeforeThereIsACopy()
    {
        const string Damaged = "{\"music\":\"off\",";
        File.WriteAllText(Path.Combine(path, "preferences.json"), Damaged);
        var disk = new BrokenDisk { Breaks = "write" };
        using (var folder = new DataFolder(path, log, disk))
        {
            var preferences = new Preferences(folder, log);
            preferences.Set("language", "fi");
            Assert.Equal(("off", "fi"), (preferences.Get("music"), preferences.Get("language")));
        }
        Assert.Equal(Damaged, File.ReadAllText(Path.Combine(path, "preferences.json")));
        using (var folder = new DataFolder(path, log, disk))
        {
            var preferences = new Preferences(folder, log);
            preferences.Set("language", "fi");
            disk.Breaks = "";
            Assert.True(folder.Flush());
            Assert.Equal(Damaged, Text(folder, "preferences.json.unreadable-1"));
            Assert.Equal("off", new Preferences(folder, log).Get("music"));
        }
    }

    [Fact]
    public void WhoTidiesADamagedFileAwayHasAGameThatSavesAgain()
    {
        File.WriteAllText(Path.Combine(path, "save.json"), "{");
        var disk = new BrokenDisk { Breaks = "write" };
        using var folder = new DataFolder(path, log, disk);
        folder.KeepCopy("save.json");
        File.Delete(Path.Combine(path, "save.json"));
        disk.Breaks = "";
        folder.Write("save.json", "new"u8);
        Assert.Equal("new", File.ReadAllText(Path.Combine(path, "save.json")));
    }

    [Fact]
    public void WhatIsOnItsWayToTheDiskIsNamedToo()
    {
        var disk = new BrokenDisk { Breaks = "write" };
        using var folder = new DataFolder(path, log, disk);
        folder.WriteSoon("data/late.json", [.. "1"u8]);
        folder.WriteSoon("database.json", [.. "2"u8]);
        Assert.Equal(["data/late.json"], folder.Names("data/"));
        Assert.Equal((true, false), (folder.Has("data/late.json"), folder.Has("data")));
        disk.Breaks = "";
        Assert.True(folder.Flush());
        Assert.Equal(["data/late.json"], folder.Names("data"));
        Assert.Equal(["data/late.json", "database.json"], folder.Names().Order());
        folder.Delete("data/late.json");
        Assert.Empty(folder.Names("data"));
        Assert.False(folder.Has("data/late.json"));
    }

    private static string Text(DataFolder folder, string name) => Encoding.UTF8.GetString(folder.Read(name)!);

    /// <summary>Another program looks at each file first when it is to be deleted.</summary>
    private sealed class HeldDisk : Disk
    {
        private int looks = 3;

        public override void Delete(string path)
        {
            if (looks-- > 0) throw new IOException("The file is used by another process.");
            base.Delete(path);
        }
    }

    /// <summary>Holds so many bytes, whatever is written.</summary>
    private sealed class SmallDisk(string path, int size) : Disk
    {
        public override void Write(Stream stream, ReadOnlySpan<byte> bytes)
        {
            var free = size - Directory.GetFiles(path).Sum(file => new FileInfo(file).Length);
            if (bytes.Length > free)
                throw new IOException("No space left on device", OperatingSystem.IsWindows() ? unchecked((int)0x80070070) : 28);
            base.Write(stream, bytes);
        }
    }
}
