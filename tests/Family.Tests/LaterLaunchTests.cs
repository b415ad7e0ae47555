using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A family that has an account comes into play at each later start, whatever the servers do.</summary>
[TakesLong]
public sealed class LaterLaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static MatrixTheoryData<Trouble, bool> TroublesOfLaterStarts { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.Gaps]), [true, false]);

    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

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
}
