using Newtonsoft.Json.Linq;
using Pawnhollow.Content;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The list of profiles on this device, across restarts.</summary>
public sealed class ProfileListTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void First_start_creates_and_selects_default_profile()
    {
        for (var start = 0; start < 2; start++) Assert.Equal("auto: *", Play(_ => { }));
    }

    /// <summary>Old lists can contain any name, so names are never part of a path.</summary>
    [Fact]
    public void Profiles_with_unusual_names_are_restored_after_restart()
    {
        string[] names = ["../../x", "🦔", new('W', 200), "Mia", "Mia", "\"}],"];
        Play(children =>
        {
            for (var i = 0; i < names.Length; i++) Assert.Equal(i < 3, TryAdd(children, names[i]));
            children.First().Nickname = "Mia";
            children.Update(children.First());
            children.Current = children.Last();
        });
        Assert.Equal($"Mia ../../x 🦔 {names[2]}*", Play(_ => { }).Replace("auto: ", ""));
        var list = JObject.Parse((string)JObject.Parse(File.ReadAllText(Path.Combine(folder, "preferences.json")))["PAWNHOLLOWProfileManagement"]!);
        Assert.Equal(3, (int)list["current"]!);
        var ticks = list["profiles"]!.Select(child => (long)child["ticksAtCreation"]!).ToArray();
        Assert.Equal(4, ticks.Distinct().Count());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("""{"PAWNHOLLOWProfileManagement":"{\"profiles\":[{\"na"}""")]
    [InlineData("""{"PAWNHOLLOWProfileManagement":"{\"profiles\":[]}"}""")]
    [InlineData("""{"PAWNHOLLOWProfileManagement":"{\"profiles\":[{\"name\":\"Liv\",\"ticksAtCreation\":638000000000000001}],\"current\":0}"}""")]
    public void Profiles_missing_in_list_are_found_by_their_saves(string? preferences)
    {
        var before = Play(children =>
        {
            TryAdd(children, "Liv");
            children.Current = children.Last();
        }, child => child.Id);
        // Give each profile a save; that of the second one is the newest.
        foreach (var id in before.TrimEnd('*').Split(' '))
            File.WriteAllText(Path.Combine(folder, "data", $"profile_{id}.json"), """{"dataKeys":[],"dataValues":[]}""");
        File.SetLastWriteTimeUtc(Path.Combine(folder, "data", "profile_auto.json"), DateTime.UtcNow.AddHours(-1));
        foreach (var file in Directory.GetFiles(folder, "preferences.json*")) File.Delete(file);
        if (preferences is not null) File.WriteAllText(Path.Combine(folder, "preferences.json"), preferences);
        for (var start = 0; start < 2; start++) Assert.Equal(before.Split(' ').Order(), Play(_ => { }, child => child.Id).Split(' ').Order());
    }

    /// <summary>Otherwise the child would begin anew each day.</summary>
    [Fact]
    public void Profile_created_for_empty_list_is_found_again()
    {
        File.WriteAllText(Path.Combine(folder, "preferences.json"), """{"PAWNHOLLOWProfileManagement":"{\"profiles\":[]}"}""");
        var first = Play(_ => { }, child => child.Id);
        Assert.Equal(first, Play(_ => { }, child => child.Id));
    }

    private static bool TryAdd(IProfileManager children, string name)
    {
        try
        {
            children.Add(new Profile($"{638_000_000_000_000_000 + children.Count}", name, new LocalProfileMetadata(638_000_000_000_000_000 + children.Count)));
            return true;
        }
        catch (ProfileException)
        {
            return false;
        }
    }

    private string Play(Action<IProfileManager> change, Func<IProfile, string>? tell = null)
    {
        using var game = new TestGame(folder, AllContent.Install);
        var children = game.Game.Services.Get<IProfileManager>();
        game.RunOnMainThread(() => change(children));
        return string.Join(" ", children.Select(child =>
            (tell?.Invoke(child) ?? $"{(child.Id == "auto" ? "auto: " : "")}{child.Nickname}") + (child == children.Current ? "*" : "")));
    }
}
