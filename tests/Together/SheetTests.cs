using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Every touch has one answer, and every wait a sign: on all sheets of the three products, also on those that come tomorrow.</summary>
public sealed class SheetTests(ServicesFixture fixture, ITestOutputHelper output) : IClassFixture<ServicesFixture>
{
    /// <summary>How long a player waits for an answer, in seconds.</summary>
    private const double TimeOfPlayers = 10;

    [Fact]
    public void NobodyAnswersTwiceInTheGameAlone()
    {
        TestGame? game = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load("Title");
                game.Wait(1);
                Rename(game);
                return game;
            });
            Walk(walk, SheetSamples.In(typeof(Sheet).Assembly, typeof(ParentsBoard).Assembly, typeof(AllContent).Assembly), "Title", "BeachChapter");
        }
        finally
        {
            game?.Dispose();
        }
    }

    /// <summary>Bag, shop and map hear each touch, but nothing opens twice there either.</summary>
    [Theory]
    [InlineData("BeachChapter")]
    [InlineData("Versus")]
    public void NobodyAnswersTwiceInPlay(string scene)
    {
        TestGame? game = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                game?.Dispose();
                game = new TestGame(AllContent.Install);
                game.Load(scene);
                game.Wait(1);
                return game;
            });
            var sheets = SheetSamples.PlayedIn(scene).ToArray();
            Walk(walk, sheets);
            Assert.Empty(sheets.Select(sheet => sheet.Name).Except(walk.Seen));
        }
        finally
        {
            game?.Dispose();
        }
    }

    /// <summary>The launchpad has a sheet of its own, for each of the games there.</summary>
    [Theory]
    [InlineData("Title")]
    [InlineData(nameof(Launchpad))]
    public void NobodyAnswersTwiceInAFamily(string scene)
    {
        FamilyComputer? computer = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                computer?.Dispose();
                fixture.Services.Town.BeginAnew();
                computer = new FamilyComputer(fixture.Services);
                computer.LogIn("Eva Lind");
                computer.Game.Load(scene);
                computer.Game.Wait(1);
                computer.Visitor.Name = "";
                computer.Services.Get<FamilyRequests>().Timeout = TimeOfPlayers;
                Rename(computer.Game);
                // There can be more of them than have room.
                foreach (var text in new[] { "language", "device" }) computer.Services.Bind(new SettingsLine("heart", text, _ => Task.CompletedTask) { Order = 50 });
                return computer.Game;
            }, new SlowServices(fixture.Services.Switches, () => IsSame(computer!)));
            if (scene == "Title") Walk(walk, SheetSamples.In(typeof(FamilyProduct).Assembly), scene, nameof(WhoPlays), nameof(IslandsOverview), nameof(Launchpad));
            else Walk(walk, SheetSamples.PlayedIn(scene));
            Assert.True(scene == "Title" || walk.Seen.Contains(nameof(LaunchpadLearnMore)));
        }
        finally
        {
            computer?.Dispose();
        }
    }

    [Fact]
    public void NobodyAnswersTwiceAtSchool()
    {
        SchoolComputer? computer = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                computer?.Dispose();
                fixture.Services.Town.BeginAnew();
                computer = new SchoolComputer(fixture.Services);
                computer.LogIn(UserType.Teacher, "Ada Berg");
                computer.WaitForScene("MainMenu");
                computer.BringIn("pupil-mia", "pupil-noah");
                computer.Visitor.Name = "";
                Rename(computer.Game);
                return computer.Game;
            }, new SlowServices(fixture.Services.Switches, () => IsSame(computer!)));
            Walk(walk, SheetSamples.In(typeof(SchoolProduct).Assembly), nameof(MainMenu));
        }
        finally
        {
            computer?.Dispose();
        }
    }

    /// <summary>A name comes from parents and schools, and can be as long as any.</summary>
    private static void Rename(TestGame game) => game.Do(() =>
    {
        foreach (var child in game.Game.Services.Get<IProfileManager>()) child.Nickname = SheetSamples.LongName;
    });

    /// <summary>Whether the account has the children that are here, as long as it is signed in. One who plays is not taken out of its game.</summary>
    private bool IsSame(FamilyComputer computer)
    {
        var (account, sessions) = (computer.Login.CurrentUserId, computer.Services.Get<IProfileSessionManager>());
        if (account.Length == 0) return true;
        var different = fixture.Services.Town.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Id).ToHashSet());
        different.SymmetricExceptWith(computer.Children.Where(child => child.Account == account).Select(child => child.Id));
        return different.All(id => computer.Children.Get(id) is { } child && sessions.IsPlaying(child));
    }

    /// <summary>Whether the school has the children who are here in the same classes.</summary>
    private bool IsSame(SchoolComputer computer) => computer.Children.Where(child => child.IsOnline).All(child =>
        fixture.Services.Town.Ask(all => all.Classes.Where(one => one.Pupils.Contains(child.Id)).Select(one => one.Id).ToHashSet())
            .SetEquals(child.Groups.Select(one => one.Id)));

    private void Walk(SheetWalk walk, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        var start = System.Diagnostics.Stopwatch.GetTimestamp();
        walk.Walk(sheets);
        walk.ReadScenes(scenes);
        output.WriteLine($"{walk.Touches} touches, {walk.Waits} waits, {walk.Beginnings} beginnings in {System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds:0} s:\n{string.Join('\n', walk.Seen)}");
        Assert.True(walk.Faults.Count == 0, string.Join('\n', walk.Faults));
        Assert.True(walk.Misfits.Count == 0, string.Join('\n', walk.Misfits));
    }
}
