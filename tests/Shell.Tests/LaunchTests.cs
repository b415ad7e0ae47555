/*
 * Runs whole starts of a FamilyComputer against local servers that fail on demand, then checks the
 * login, the child and its crowns. A test sets the switches, restarts the computer so that the
 * start meets the trouble, and often restarts once more without it to see that everything has
 * recovered. The switches belong to the fixture, which the tests share, so they have to be reset
 * after each test. Results are read on the computer and, through ChildrenOf, on the server too.
 */
using Pawnhollow.LocalServices;
using Pawnhollow.Shell;

namespace Pawnhollow.Tests;

/// <summary>Whatever the servers do, the start ends in play, and nothing that a child has found is lost by it.</summary>
public sealed class LaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    /// <summary>
    /// Takes in Trouble.None as well, so each theory that uses this list also has a case where
    /// nothing goes wrong.
    /// </summary>
    public static TheoryData<Trouble> Troubles { get; } = new(Enum.GetValues<Trouble>());

    private Switches Switches => fixture.Services.Switches;

    /// <summary>
    /// xUnit makes a new instance for each case and disposes it afterwards. Without this reset, the
    /// trouble of one case would go on into the next, because the fixture outlives both.
    /// </summary>
    public void Dispose() => (Switches.Trouble, Switches.Only) = (Trouble.None, "");

    [Theory]
    [MemberData(nameof(Troubles))]
    public void TheFirstStartEndsInPlayAndTheNextOneHasAnAccount(Trouble trouble)
    {
        using var computer = new FamilyComputer(fixture.Services);
        Switches.Trouble = trouble;
        computer.IsInHurry = trouble == Trouble.Slow;
        computer.Restart();
        computer.BeginToPlay();
        computer.Earn(4);
        Switches.Trouble = Trouble.None;
        computer.IsInHurry = false;
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.True(computer.Login.CurrentUserIsStubUser);
        var child = Assert.Single(computer.Children);
        Assert.Equal((computer.Login.CurrentUserId, 4), (child.Account, computer.Progress.Status.Crowns));
        // Asks the server and not the computer. The list must hold exactly this one nickname, so a
        // child registered twice would fail here.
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
        computer.BeginToPlay();
        computer.Earn(4);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal(4, computer.Progress.Status.Crowns);
        // Called in the middle of the test just to end the trouble. It only resets the switches,
        // so the second call by xUnit does no harm.
        Dispose();
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((computer.Login.CurrentUserId, 4), (Assert.Single(computer.Children).Account, computer.Progress.Status.Crowns));
        Assert.Single(ChildrenOf(computer.Login.CurrentUserId));
    }

    [Theory]
    [MemberData(nameof(Troubles))]
    public void ALaterStartWithATokenThatHasRunOutEndsInPlay(Trouble trouble)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(5);
        var account = computer.Login.CurrentUserId;
        RunOut(computer);
        Switches.Trouble = trouble;
        computer.IsInHurry = trouble == Trouble.Slow;
        computer.Restart();
        computer.WaitForScene("Title");
        // With the trouble still on, the account and the 5 crowns must already be right. Whether
        // the session has been renewed is asked only after the trouble has ended.
        Assert.Equal((account, 5), (computer.Login.CurrentUserId, computer.Progress.Status.Crowns));
        Switches.Trouble = Trouble.None;
        computer.IsInHurry = false;
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((account, false, 5), (computer.Login.CurrentUserId, computer.Login.SessionExpired, computer.Progress.Status.Crowns));
    }

    /// <summary>The account is gone on the server. Nothing else may be.</summary>
    [Fact]
    public void ALoginThatIsRefusedIsReplacedAndEveryCrownIsThere()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(6);
        var account = computer.Login.CurrentUserId;
        // Removes only the person. The children on the server are left alone, and the one on the
        // computer must end up with the new account.
        fixture.Services.Town.Change(all => all.People.RemoveAll(person => person.Id == account));
        RunOut(computer);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.NotEqual(account, computer.Login.CurrentUserId);
        Assert.True(computer.Login.CurrentUserIsStubUser);
        Assert.Equal(6, computer.Progress.Status.Crowns);
        Assert.Equal(computer.Login.CurrentUserId, Assert.Single(computer.Children).Account);
    }

    /// <summary>
    /// Moves the time of issue 31 days back and leaves the rest of the token as it was. The session
    /// is saved because the tests restart next, and the change has to outlast that.
    /// </summary>
    private static void RunOut(FamilyComputer computer) => computer.Game.Do(() =>
    {
        var session = computer.Services.Get<Session>();
        session.Data.Token.IssuedAt = DateTime.Now.AddDays(-31).Ticks;
        session.Save();
    });

    private IEnumerable<string> ChildrenOf(string account) =>
        fixture.Services.Town.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Nickname).ToArray());
}
