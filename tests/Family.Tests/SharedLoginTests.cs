using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>The file with the accounts of all games, which other games may change at any time.</summary>
public sealed class SharedLoginTests : IDisposable
{
    private readonly string folder = Path.Combine(Directory.CreateTempSubdirectory("pawnhollow-").FullName, "maker");

    private string File => Path.Combine(folder, "accounts.json");

    public void Dispose() => Directory.Delete(Path.GetDirectoryName(folder)!, true);

    [Fact]
    public void SharedLoginStorage_keeps_accounts_of_parallel_writers()
    {
        Parallel.For(0, 40, number =>
        {
            Open().Change(list => list.Add(Make($"parent-{number}", number % 2 == 0 ? "qa" : "production")));
            // Other threads write the file meanwhile, as other games do.
            Assert.Contains(Open().Read().Users, user => user.Uuid == $"parent-{number}");
        });
        Assert.Equal(40, Open().Read().Users.Count);
        Open().Change(list => list.Remove("parent-3"));
        Assert.Equal((20, 19),
            (Open().Read().Usable("qa", TimeProvider.System).Users.Count, Open().Read().Usable("production", TimeProvider.System).Users.Count));
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(File));
    }

    [Fact]
    public void SharedLoginStorage_backs_up_unreadable_file()
    {
        Directory.CreateDirectory(folder);
        System.IO.File.WriteAllText(File, "{\"users\": [{");
        Assert.Empty(Open().Read().Users);
        Open().Change(list => list.Add(Make("parent-1", "qa")));
        Assert.Single(Open().Read().Users);
        Assert.Contains(Directory.GetFiles(folder), file => System.IO.File.ReadAllText(file) == "{\"users\": [{");
    }

    [Fact]
    public void SharedLoginStorage_stores_each_account_once_newest_first()
    {
        Open().Change(list =>
        {
            list.Add(Make("a", "qa"));
            list.Add(Make("b", "qa"));
            list.Add(Make("a", "qa"));
            list.Add(Make("c", "qa", "stub_user_c"));
            list.Add(Make("old", "qa", expires: 1));
        });
        var known = Open().Read();
        Assert.Equal(["old", "a", "b"], known.Users.Select(user => user.Uuid));
        Assert.Equal("c", Assert.Single(known.StubUsers).Uuid);
        Assert.Equal(["a", "b"], known.Usable("qa", TimeProvider.System).Users.Select(user => user.Uuid));
        Assert.Contains(
            """{"username":"stub_user_c","uuid":"c","name":"","avatar":null,"oauth":{"expires":0,"id_token":"id","device_secret":"secret"},"environment":"qa","is_stub_user":"True"}""",
            System.IO.File.ReadAllText(File));
    }

    /// <summary>Invalid entries of other games must not prevent a login.</summary>
    [Theory]
    [InlineData("""{"users":null}""", 0)]
    [InlineData("""{"users":[null,{"uuid":null,"username":null,"oauth":null}],"stubUsers":[null]}""", 1)]
    public void SharedLoginStorage_ignores_invalid_entries(string text, int others)
    {
        Directory.CreateDirectory(folder);
        System.IO.File.WriteAllText(File, text);
        Assert.Empty(Open().Read().Usable("qa", TimeProvider.System).All);
        Open().Change(list => list.Add(Make("a", "qa")));
        Assert.Equal((others + 1, "a"), (Open().Read().Users.Count, Assert.Single(Open().Read().Usable("qa", TimeProvider.System).All).Uuid));
    }

    private static SharedLoginUser Make(string id, string environment, string? name = null, long expires = 0) => new()
    {
        Uuid = id,
        UserName = name ?? id,
        Environment = environment,
        Oauth = new SharedLoginOauthData { IdToken = "id", DeviceSecret = "secret", Expires = expires },
    };

    private SharedLoginStorage Open() => new(new SharedLoginSettings(folder), TimeProvider.System, new Log());
}
