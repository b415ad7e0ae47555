using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A family uses the same profiles at home and on a laptop. Each child keeps its game, whatever happens to its profile.</summary>
public sealed class SiblingsOnTwoDevicesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();
    private readonly HeadlessFamilyGame home, laptop;

    public SiblingsOnTwoDevicesTests() => (home, laptop) = (Open("home"), Open("laptop"));

    public void Dispose()
    {
        home.Dispose();
        laptop.Dispose();
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Siblings have begun with the same profile, before the computers could meet.</summary>
    [Theory]
    [InlineData("Ida has no name yet")]
    [InlineData("each gets a name")]
    [InlineData("Ida goes on after the first minute of Tim")]
    [InlineData("Ida is playing when the laptop learns of the game of Tim")]
    public void Siblings_keep_games_that_began_in_same_profile(string story)
    {
        home.LogIn("Eva Lind");
        var tim = home.AddChild();
        if (story.Contains("first minute")) home.Earn(tim, 0, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        var ida = laptop.Children.First(child => child.IdInAccount == tim.IdInAccount);
        if (story.Contains("first minute")) laptop.Game.RunOnMainThread(() => laptop.Services.Get<ProfileFiles>().Use(ida,
            file => file.Progress.Change(status => status.Save!.SetSaveEntityData("beach/1", "Ida"))));
        backend.SetFault(FamilyFault.Down);
        if (story.Contains("is playing")) laptop.BeginToPlay(ida);
        home.Earn(tim, 7, "Tim");
        laptop.Earn(ida, 4, "Ida");
        if (story.Contains("each gets a name"))
        {
            home.Rename(tim, "Tim");
            laptop.Rename(ida, "Ida");
        }
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { home, laptop, laptop, home }) game.FetchProfiles();
        Assert.Equal(("Ida", 4), laptop.Read(ida));
        foreach (var game in new[] { home, laptop }) Assert.Equal([("Ida", 4), ("Tim", 7)], PlayersOf(game));
    }

    /// <summary>Tim has 4 crowns on both computers when he begins again at home. The laptop, which does not know that, is used once more.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(3, 0, 3)]
    [InlineData(0, 2, 6)]
    [InlineData(3, 2, 3, 6)]
    public void Reset_deletes_no_crowns_that_are_found_elsewhere_later(int atHome, int onLaptop, params int[] expected)
    {
        var (tim, there) = ShareTim();
        home.BeginAgain(tim);
        if (atHome > 0) home.Earn(tim, atHome, "Tim");
        home.FetchProfiles();
        if (onLaptop > 0) laptop.Earn(there, onLaptop, "Tim");
        foreach (var game in new[] { laptop, laptop, home }) game.FetchProfiles();
        foreach (var game in new[] { home, laptop })
        {
            Assert.Equal(expected, game.Children.Where(child => child.Nickname.StartsWith("Tim", StringComparison.Ordinal))
                .Select(child => game.Read(child).Crowns).Order());
        }
        Assert.Equal(expected.Length > 1, laptop.Services.Get<Screens>().Notices.Has("second-game", "Eva Lind"));
    }

    /// <summary>Tim has crowns on the laptop that the account never received. At home he is deleted, or the account loses all profiles for a moment.</summary>
    [Theory]
    [InlineData("a parent deletes him")]
    [InlineData("a parent deletes him and adds him anew")]
    [InlineData("the account lists nobody")]
    public void Child_with_unsent_crowns_survives_missing_profile(string story)
    {
        var (tim, there) = ShareTim();
        laptop.Earn(there, 3, "Tim");
        if (story.Contains("deletes")) home.Delete(tim);
        else backend.SetFault(FamilyFault.NoChildren);
        if (story.Contains("adds")) home.AddChild("Tim", "panda");
        laptop.FetchProfiles();
        Assert.Contains(there, laptop.Children);
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { laptop, home }) game.FetchProfiles();
        foreach (var game in new[] { home, laptop }) Assert.Equal([("Tim", 7)], PlayersOf(game));
        Assert.Equal(story.Contains("deletes"), laptop.Services.Get<Screens>().Notices.Has("kept-child", "Eva Lind"));

        // He is deleted again, and this time the account has all his crowns.
        home.Delete(home.Children.Single(child => home.Read(child).Crowns == 7));
        laptop.FetchProfiles();
        Assert.DoesNotContain(there, laptop.Children);
        Assert.False(laptop.Services.Get<Screens>().Notices.Has("kept-child", "Eva Lind"));
    }

    /// <summary>Only the logout notices that Tim was deleted at home. His new crowns reach the account, so there is no warning.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Logout_saves_unsent_crowns_of_deleted_child(bool leavesCopy)
    {
        var (tim, there) = ShareTim();
        home.Delete(tim);
        laptop.Earn(there, 3, "Tim");
        Assert.False(laptop.LogOut(leavesCopy));
        home.FetchProfiles();
        Assert.Equal([("Tim", 7)], PlayersOf(home));
    }

    /// <summary>The laptop has shown the title of Tim before its network was there, which only adds play time.</summary>
    [Fact]
    public void Deleted_child_does_not_return_if_only_title_was_shown()
    {
        var (tim, there) = ShareTim();
        home.Delete(tim);
        laptop.Earn(there, 0, "Tim");
        laptop.FetchProfiles();
        Assert.Equal(["Ida"], laptop.Children.Select(child => child.Nickname));
    }

    /// <summary>The login of Eva has ended, and Tim has found crowns since. Then a neighbour takes him off the laptop.</summary>
    [Fact]
    public void Child_taken_off_computer_comes_back_with_its_account()
    {
        var (_, tim) = ShareTim();
        laptop.Game.RunToEnd(() => laptop.Login.Logout());
        laptop.Earn(tim, 3, "Tim");
        laptop.Delete(tim);
        laptop.LogIn("Mia Berg");
        Assert.Empty(PlayersOf(laptop));
        laptop.LogOut();
        laptop.LogIn("Eva Lind");
        home.FetchProfiles();
        foreach (var game in new[] { home, laptop }) Assert.Equal([("Tim", 7)], PlayersOf(game));
    }

    /// <summary>Returns the names in all saves, with the crowns.</summary>
    private static IEnumerable<(string Who, int Crowns)> PlayersOf(HeadlessFamilyGame game) =>
        game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order();

    /// <summary>Adds Tim, who has 4 crowns, to an account that is signed in on both computers.</summary>
    private (IProfile AtHome, IProfile OnLaptop) ShareTim()
    {
        home.LogIn("Eva Lind");
        home.AddChild("Ida", "robot");
        var tim = home.AddChild("Tim", "panda");
        home.Earn(tim, 4, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        return (tim, laptop.Children.First(child => child.IdInAccount == tim.IdInAccount));
    }

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
