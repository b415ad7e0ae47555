using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A family uses the same profiles on two devices. Siblings who play with the same one there keep both games, and a child is there once.
/// </summary>
public sealed class SiblingsOnTwoDevicesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Tim has unsent crowns on the second computer. On the first one, a parent deletes him and adds him anew, or the account loses all profiles for
    /// a moment.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Child_with_unsent_progress_survives_missing_profile(bool isDeleted)
    {
        using var one = Open("one");
        using var two = Open("two");
        ShareTim(one, two);
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), 3, "Tim");
        if (isDeleted)
        {
            one.Delete(one.Children.Single(child => child.Nickname == "Tim"));
            one.AddChild("Tim", "panda");
        }
        else
        {
            backend.SetFault(FamilyFault.NoChildren);
        }
        two.FetchProfiles();
        Assert.Equal("panda", Assert.Single(two.Children, child => two.Read(child) == ("Tim", 7)).Family.EmoteId);
        Assert.Equal(two.Children.Count, two.Children.DistinctBy(child => (child.Nickname, child.Family.EmoteId)).Count());
        backend.SetFault(FamilyFault.None);
        two.TestTimeProvider.Advance(TimeSpan.FromDays(isDeleted ? 1 : 0));
        two.FetchProfiles();
        one.FetchProfiles();
        foreach (var game in new[] { one, two })
            Assert.Equal("panda", Assert.Single(game.Children, child => game.Read(child) == ("Tim", 7)).Family.EmoteId);
        Assert.Equal(isDeleted, two.Services.Get<Screens>().Notices.Has("kept-child", "Eva Lind"));
    }

    /// <summary>Both computers were set up without a parent's account, each with the same child.</summary>
    [Theory]
    [InlineData(7, 3)]
    [InlineData(3, 7)]
    [InlineData(4, 4)]
    public void Duplicate_with_fewer_crowns_gets_name_and_avatar(int first, int second)
    {
        using var one = Open("one");
        using var two = Open("two");
        SetUp(one, first, "one");
        SetUp(two, second, "two");
        one.LogIn("Eva Lind");
        // Until the cloud has told the crowns of both, neither may lose its name.
        backend.SetFault(FamilyFault.NoStorage);
        two.LogIn("Eva Lind");
        Assert.Equal(["Emil", "Emil"], two.Children.Select(child => child.Nickname));
        backend.SetFault(FamilyFault.None);
        two.Restart();
        one.Restart();
        var (known, other) = (one.Children.Single(child => child.Nickname == "Emil"), one.Children.Single(child => child.Nickname == "Emil 2"));
        Assert.Equal("robot", known.Family.EmoteId);
        Assert.NotEqual("robot", other.Family.EmoteId);
        Assert.Equal(Math.Max(first, second), one.Read(known).Crowns);
        Assert.Equal(Math.Min(first, second), one.Read(other).Crowns);
        Assert.Equal(Describe(one), Describe(two));
        // The second computer has renamed them. On the first one, a parent is told if its own child has another name now.
        Assert.Equal(one.Read(other).Who == "one", one.Services.Get<Screens>().Notices.Has("DuplicateProfiles.Message", "Eva Lind"));

        static void SetUp(HeadlessFamilyGame game, int crowns, string who)
        {
            var child = game.Children.Single();
            game.Rename(child, "Emil");
            game.ChooseAvatar(child, "robot");
            game.Earn(child, crowns, who);
        }

        static IEnumerable<string> Describe(HeadlessFamilyGame game) =>
            game.Children.Select(child => $"{child.Nickname} {child.Family.EmoteId} {game.Read(child)}").Order();
    }

    /// <summary>Neither of the two children has a crown, but one has begun to play.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Duplicate_that_never_played_loses_name_to_beginner(int beginner)
    {
        using var one = Open("one");
        using var two = Open("two");
        HeadlessFamilyGame[] games = [one, two];
        foreach (var game in games)
        {
            game.Rename(game.Children.Single(), "Emil");
            game.ChooseAvatar(game.Children.Single(), "robot");
        }
        games[beginner].Earn(games[beginner].Children.Single(), 0, "beginner");
        foreach (var game in games) game.LogIn("Eva Lind");
        Assert.Equal("beginner", two.Read(two.Children.Single(child => child.Nickname == "Emil")).Who);
    }

    /// <summary>
    /// The account has an unnamed profile, which nobody has played. Tim begins with it on one computer, and Ida on another one, before they meet.
    /// </summary>
    [Theory]
    [InlineData("nobody names it")]
    [InlineData("Tim gets a name")]
    [InlineData("Ida gets a name")]
    [InlineData("both get names")]
    [InlineData("a parent has tried the game before")]
    [InlineData("both go on playing")]
    [InlineData("both go on playing, and had no crown at first")]
    [InlineData("Tim has got the first minute of Ida")]
    [InlineData("Tim has got the first minute of Ida, then both get names")]
    public void Siblings_keep_games_that_began_in_same_unnamed_profile(string story)
    {
        using var one = Open("one");
        using var two = Open("two");
        foreach (var game in new[] { one, two }) game.LogIn("Eva Lind");
        var tim = one.Children.Single();
        var ida = two.Children.FindInAccount(tim.IdInAccount)!;
        if (story is "a parent has tried the game before")
        {
            one.Earn(tim, 2, "Eva");
            one.BeginAgain(tim);
            foreach (var game in new[] { one, two }) game.FetchProfiles();
        }
        if (story.StartsWith("both go on playing"))
        {
            one.BeginToPlay(tim);
            two.BeginToPlay(ida);
        }
        if (story.EndsWith("no crown at first"))
        {
            one.Earn(tim, 0, "Tim");
            for (var i = 0; i < 2; i++) two.Earn(ida, 0, "Ida");
            foreach (var game in new[] { one, two, one }) game.FetchProfiles();
        }
        if (story.StartsWith("Tim has got the first minute of Ida"))
        {
            two.Earn(ida, 0, "Ida");
            foreach (var game in new[] { two, one }) game.FetchProfiles();
            Assert.Equal("Ida", one.Read(tim).Who);
            one.Game.RunOnMainThread(() => one.Services.Get<ProfileFiles>().Use(tim,
                file => file.Progress.Change(status => status.Save!.SetSaveEntityData("beach/1", "Tim"))));
        }
        backend.SetFault(FamilyFault.Down);
        if (story is "Tim gets a name" || story.EndsWith("both get names")) one.Rename(tim, "Tim");
        if (story is "Ida gets a name" || story.EndsWith("both get names")) two.Rename(ida, "Ida");
        backend.SetFault(FamilyFault.None);
        one.Earn(tim, 7, "Tim");
        two.Earn(ida, 4, "Ida");
        foreach (var game in new[] { one, two, one, two }) game.FetchProfiles();
        Assert.Equal(("Ida", 4), two.Read(ida));
        foreach (var game in new[] { one, two })
        {
            Assert.Equal([("Ida", 4), ("Tim", 7)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
            Assert.Equal(game.Children.Count, game.Children.DistinctBy(child => child.Nickname).Count());
        }
    }

    /// <summary>
    /// Both have played without a crown. Then the free face gets the name of Tim at home, and the laptop knows it before Ida finds her first one.
    /// </summary>
    [Fact]
    public void Sibling_keeps_game_that_began_before_name_arrived()
    {
        using var one = Open("one");
        using var two = Open("two");
        foreach (var game in new[] { one, two }) game.LogIn("Eva Lind");
        var tim = one.Children.Single();
        var ida = two.Children.FindInAccount(tim.IdInAccount)!;
        one.Earn(tim, 0, "Tim");
        two.Earn(ida, 0, "Ida");
        one.Rename(tim, "Tim");
        foreach (var game in new[] { one, two }) game.FetchProfiles();
        one.Earn(tim, 6, "Tim");
        two.Earn(ida, 4, "Ida");
        foreach (var game in new[] { one, two, one, two }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
            Assert.Equal([4, 6], game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Select(child => child.Crowns).Order());
    }

    /// <summary>Ida gets the profile of Tim at home, under her name and from the beginning. He plays on on a laptop that does not know that.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(1)]
    public void Sibling_keeps_game_in_profile_that_was_passed_on(int crownsOfTim)
    {
        using var one = Open("one");
        using var two = Open("two");
        ShareTim(one, two);
        var ida = one.Children.Single(child => child.Nickname == "Tim");
        one.Rename(ida, "Ida");
        one.BeginAgain(ida);
        one.Earn(ida, 3, "Ida");
        one.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        two.TestTimeProvider.Advance(TimeSpan.FromDays(2));
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), crownsOfTim, "Tim");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
        {
            Assert.Equal([("Ida", 3), ("Tim", 4 + crownsOfTim)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
            Assert.Contains(game.Children, child => child.Nickname == "Ida" && game.Read(child).Who == "Ida");
        }
    }

    /// <summary>
    /// Tim has 3 crowns with the free face. On the laptop, a parent begins again with it, for Ida or for him, and names nobody. He plays on at home.
    /// </summary>
    [Theory]
    [InlineData(4)]
    [InlineData(0)]
    public void Sibling_keeps_game_if_parent_has_begun_again_with_free_face(int crownsOfIda)
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        var tim = one.Children.Single();
        one.Earn(tim, 3, "Tim");
        one.FetchProfiles();
        two.LogIn("Eva Lind");
        var ida = two.Children.FindInAccount(tim.IdInAccount)!;
        two.BeginAgain(ida);
        if (crownsOfIda > 0) two.Earn(ida, crownsOfIda, "Ida");
        one.TestTimeProvider.Advance(TimeSpan.FromDays(1));
        one.Earn(tim, 2, "Tim");
        foreach (var game in new[] { two, one, two, one }) game.FetchProfiles();
        (string, int)[] expected = crownsOfIda > 0 ? [("Ida", crownsOfIda), ("Tim", 5)] : [("Tim", 5)];
        foreach (var game in new[] { one, two }) Assert.Equal(expected, game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
    }

    /// <summary>
    /// Tim has played with the face of Ida at home by mistake, so a parent changes its name. Ida has played with it on a laptop meanwhile, and Tim
    /// goes on on a tablet that has his save, but not the new name.
    /// </summary>
    [Theory]
    [InlineData(7, false)]
    [InlineData(7, true)]
    [InlineData(3, true)]
    public void Siblings_keep_games_if_name_was_wrong(int crownsOfIda, bool playsOnTablet)
    {
        using var one = Open("one");
        using var two = Open("two");
        using var tablet = Open("tablet");
        one.LogIn("Eva Lind");
        one.AddChild("Ida", "panda");
        two.LogIn("Eva Lind");
        var tim = one.Children.Single(child => child.Nickname == "Ida");
        one.Earn(tim, 5, "Tim");
        if (playsOnTablet)
        {
            one.FetchProfiles();
            tablet.LogIn("Eva Lind");
            tablet.Earn(tablet.Children.FindInAccount(tim.IdInAccount)!, 1, "Tim");
        }
        two.Earn(two.Children.Single(child => child.Nickname == "Ida"), crownsOfIda, "Ida");
        one.Rename(tim, "Tim");
        one.FetchProfiles();
        if (playsOnTablet) tablet.FetchProfiles();
        foreach (var game in new[] { two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
        {
            Assert.Equal([("Ida", crownsOfIda), ("Tim", playsOnTablet ? 6 : 5)],
                game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
        }
    }

    /// <summary>Ida has played with the face of Tim on a laptop. Her mother corrects its name there, before the network is back.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(7)]
    public void Siblings_keep_games_if_corrected_name_is_unsent(int crownsOfIda)
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        one.AddChild("Tim", "panda");
        two.LogIn("Eva Lind");
        var (tim, ida) = (one.Children.Single(child => child.Nickname == "Tim"), two.Children.Single(child => child.Nickname == "Tim"));
        one.Earn(tim, 5, "Tim");
        one.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        two.Earn(ida, crownsOfIda, "Ida");
        two.Rename(ida, "Ida");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { two, one, two }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
            Assert.Equal([("Ida", crownsOfIda), ("Tim", 5)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
    }

    /// <summary>Ida has played with the free face on a laptop without a network. At home Tim gets the same face, and begins again.</summary>
    [Fact]
    public void Reset_deletes_no_game_of_sibling()
    {
        using var one = Open("one");
        using var two = Open("two");
        foreach (var game in new[] { one, two }) game.LogIn("Eva Lind");
        var tim = one.Children.Single();
        two.Earn(two.Children.FindInAccount(tim.IdInAccount)!, 4, "Ida");
        one.Rename(tim, "Tim");
        one.Earn(tim, 2, "Tim");
        one.BeginAgain(tim);
        foreach (var game in new[] { one, two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two }) Assert.Contains(game.Children, child => game.Read(child) == ("Ida", 4));
    }

    /// <summary>Tim has begun again at home while the laptop was off. His first profile had no name, but this is no sibling.</summary>
    [Fact]
    public void Child_that_begins_again_is_there_once()
    {
        using var one = Open("one");
        one.LogIn("Eva Lind");
        var tim = one.Children.Single();
        one.Earn(tim, 4, "Tim");
        one.FetchProfiles();
        using var two = Open("two");
        two.LogIn("Eva Lind");
        Assert.Contains(two.Children, child => two.Read(child) == ("Tim", 4));
        one.BeginAgain(tim);
        one.Earn(tim, 1, "Tim");
        foreach (var game in new[] { one, two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two }) Assert.Equal([("Tim", 1)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0));
    }

    /// <summary>
    /// Both computers know Tim by his name, which he got before his first crown or after it. The laptop could not fetch his save, so he begins from nothing
    /// there.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Child_known_by_name_on_both_computers_is_there_once(int crowns)
    {
        using var one = Open("one");
        using var two = Open("two");
        foreach (var game in new[] { one, two }) game.LogIn("Eva Lind");
        var tim = one.Children.Single();
        if (crowns > 0) one.Earn(tim, crowns, "Tim");
        one.Rename(tim, "Tim");
        backend.SetFault(FamilyFault.NoStorage);
        two.FetchProfiles();
        one.Earn(tim, 4 - crowns, "Tim");
        two.Earn(two.Children.FindInAccount(tim.IdInAccount)!, 2, "Tim");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { one, two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two }) Assert.Equal([("Tim", 4)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0));
    }

    /// <summary>A parent names the free profile for one child at home, and for another one on a laptop that has no network.</summary>
    [Theory]
    [InlineData(4, 0)]
    [InlineData(0, 3)]
    [InlineData(0, 0)]
    [InlineData(0, 3, true)]
    [InlineData(0, 0, true)]
    public void Profile_named_twice_becomes_two(int crownsOfIda, int crownsOfTim, bool hasSynced = false)
    {
        using var one = Open("one");
        using var two = Open("two");
        foreach (var game in new[] { one, two }) game.LogIn("Eva Lind");
        var ida = one.Children.Single();
        var tim = two.Children.FindInAccount(ida.IdInAccount)!;
        if (hasSynced)
        {
            two.Earn(tim, 0, "Tim");
            two.FetchProfiles();
        }
        one.Rename(ida, "Ida");
        if (crownsOfIda > 0) one.Earn(ida, crownsOfIda, "Ida");
        backend.SetFault(FamilyFault.Down);
        if (crownsOfTim > 0) two.Earn(tim, crownsOfTim, "Tim");
        two.Rename(tim, "Tim");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { two, one, two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
        {
            Assert.Equal(crownsOfIda, CrownsOf(game, "Ida"));
            Assert.Equal(crownsOfTim, CrownsOf(game, "Tim"));
        }

        static int CrownsOf(HeadlessFamilyGame game, string name) =>
            game.Read(game.Children.Single(child => child.Nickname == name)) is { Who.Length: > 0 } save ? save.Crowns : 0;
    }

    /// <summary>
    /// Both computers have the 2 crowns of Eva, who has tried the game. She begins again for Tim at home. On a laptop without a network, his father names
    /// the same profile "Ida". If Ida has found no crowns there, Tim's is the only game, and keeps his name.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void Profile_named_twice_after_first_crown_keeps_all_games(int crownsOfIda)
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        var tim = one.Children.Single();
        one.Earn(tim, 2, "Eva");
        one.FetchProfiles();
        two.LogIn("Eva Lind");
        one.BeginAgain(tim);
        one.Rename(tim, "Tim");
        one.Earn(tim, 5, "Tim");
        backend.SetFault(FamilyFault.Down);
        var ida = two.Children.FindInAccount(tim.IdInAccount)!;
        two.Rename(ida, "Ida");
        if (crownsOfIda > 0) two.Earn(ida, crownsOfIda, "Ida");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { one, two, one }) game.FetchProfiles();
        foreach (var game in new[] { one, two })
        {
            Assert.Equal("Tim", Assert.Single(game.Children, child => game.Read(child) == ("Tim", 5)).Nickname);
            Assert.Equal(crownsOfIda > 0, game.Children.Any(child => child.Nickname == "Ida" && game.Read(child).Crowns == 2 + crownsOfIda));
        }
        Assert.Equal(crownsOfIda == 0, two.Services.Get<Screens>().Notices.Has("late-name", "Eva Lind"));
    }

    /// <summary>Adds Tim, who has 4 crowns, to an account that is signed in on both computers.</summary>
    private static void ShareTim(HeadlessFamilyGame one, HeadlessFamilyGame two)
    {
        one.LogIn("Eva Lind");
        one.AddChild("Tim", "panda");
        one.Earn(one.Children.Single(child => child.Nickname == "Tim"), 4, "Tim");
        one.FetchProfiles();
        two.LogIn("Eva Lind");
    }

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
