using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever the servers do, the start ends in play, and nothing that a child has found is lost by it.</summary>
public sealed class LaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static TheoryData<Trouble> Troubles { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.Gaps]));

    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    [Theory]
    [MemberData(nameof(Troubles))]
    public void TheFirstStartEndsInPlayAndTheNextOneHasAnAccount(Trouble trouble)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.Meet(trouble, Switches);
        computer.Restart();
        computer.WaitForBloom();
        // A busy machine adds some time, but no request may begin to wait anew.
        if (trouble == Trouble.Slow) Assert.InRange(computer.Game.Game.Clock.RealTime, 10, 19);
        computer.BeginToPlay();
        Assert.Equal(trouble == Trouble.None, computer.Login.LoggedIn);
        computer.Earn(4);
        computer.Meet(Trouble.None, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.True(computer.Login.CurrentUserIsStubUser);
        var child = Assert.Single(computer.Children);
        Assert.Equal((computer.Login.CurrentUserId, 4), (child.Account, computer.Progress.Status.Crowns));
        Assert.Equal([child.Nickname], ChildrenOf(computer.Login.CurrentUserId));
        computer.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("/token")]
    [InlineData("/data")]
    [InlineData("/families")]
    [InlineData("/family/")]
    public void WhereverTheNetworkGoesTheStartEndsInPlay(string step)
    {
        using var computer = new FamilyComputer(fixture.Services);
        (Switches.Trouble, Switches.Only) = (Trouble.Down, step);
        computer.Restart();
        computer.PlayADay(crowns: 4);
        Assert.Equal(4, computer.Progress.Status.Crowns);
        fixture.Mend();
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((computer.Login.CurrentUserId, 4), (Assert.Single(computer.Children).Account, computer.Progress.Status.Crowns));
        Assert.Single(ChildrenOf(computer.Login.CurrentUserId));
    }

    public static MatrixTheoryData<Trouble, bool> TroublesOfLaterStarts { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.Gaps]), [true, false]);

    [Theory]
    [MemberData(nameof(TroublesOfLaterStarts))]
    public void ALaterStartEndsInPlayWhetherTheTokenHasRunOutOrNot(Trouble trouble, bool hasRunOut)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(5);
        var account = computer.Login.CurrentUserId;
        if (hasRunOut) computer.EndToken();
        computer.Meet(trouble, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((account, 5), (computer.Login.CurrentUserId, computer.Progress.Status.Crowns));
        computer.Meet(Trouble.None, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((account, false, 5), (computer.Login.CurrentUserId, computer.Login.TokenExpired, computer.Progress.Status.Crowns));
    }

    /// <summary>The account is gone on the server. Nothing else may be.</summary>
    [Fact]
    public void ALoginThatIsRefusedIsReplacedAndEveryCrownIsThere()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(6);
        var account = computer.Login.CurrentUserId;
        fixture.Services.Town.Change(all => all.People.RemoveAll(person => person.Id == account));
        computer.EndToken();
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.NotEqual(account, computer.Login.CurrentUserId);
        Assert.True(computer.Login.CurrentUserIsStubUser);
        Assert.Equal(6, computer.Progress.Status.Crowns);
        Assert.Equal(computer.Login.CurrentUserId, Assert.Single(computer.Children).Account);
    }

    /// <summary>A slow server takes it in only when it is already in the story.</summary>
    [Fact]
    public void WhoeverBeginsToPlayOnTheWayIntoTheAccountIsThereOnce()
    {
        using var computer = new FamilyComputer(fixture.Services);
        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.PlayADay(crowns: 4);
        fixture.Mend();
        computer.Game.Load(nameof(WhoPlays));
        computer.Game.Play(() => computer.Login.CreateStubUser());
        (Switches.Trouble, Switches.Only, Switches.Delay, Switches.Clock) = (Trouble.Slow, "/family", TimeSpan.FromSeconds(10), computer.Calendar);
        computer.Calendar.CountsFrames = true;
        Task? joining = null;
        computer.Game.Do(() =>
        {
            joining = computer.Services.Get<LonelyChildren>().JoinAccount();
            _ = computer.Services.Get<FamilyNavigator>().Play(computer.Children.Single().Id);
        });
        computer.Await(() => joining!.IsCompleted && computer.Scene != nameof(WhoPlays), "the account");
        Assert.Single(computer.Children);
        computer.Meet(Trouble.None, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal(computer.Login.CurrentUserId, Assert.Single(computer.Children).Account);
        Assert.Single(ChildrenOf(computer.Login.CurrentUserId));
        Assert.Equal(4, computer.Progress.Status.Crowns);
    }

    /// <summary>Its progress was there, but it had not left its old place.</summary>
    [Fact]
    public void WhoeverWasOnTheWayIntoTheAccountWhenTheGameEndedIsThereOnce()
    {
        using var computer = new FamilyComputer(fixture.Services);
        Switches.Trouble = Trouble.Down;
        computer.Restart();
        computer.PlayADay(crowns: 4);
        var alone = computer.Children.Single();
        var path = StorageUtility.GetProfileSavePath(alone.Id);
        computer.Game.Load(nameof(WhoPlays));
        var file = computer.Game.Game.Data.Read(path)!;
        fixture.Mend();
        computer.Game.Play(() => computer.Login.CreateStubUser());
        computer.Game.Play(() => computer.Services.Get<LonelyChildren>().JoinAccount());
        var joined = Assert.Single(computer.Children).Id;
        Assert.NotEqual(alone.Id, joined);
        computer.Game.Do(() =>
        {
            computer.Game.Game.Data.WriteSoon(path, file);
            computer.Children.Add(alone);
        });
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((joined, 4), (Assert.Single(computer.Children).Id, computer.Progress.Status.Crowns));
        Assert.Single(ChildrenOf(computer.Login.CurrentUserId));
    }

    private IEnumerable<string> ChildrenOf(string account) =>
        fixture.Services.Town.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Nickname).ToArray());
}
