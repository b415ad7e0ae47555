using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever all services answer to whatever they are asked, a pupil plays, and finds everything again on another computer.</summary>
[TakesLong]
public sealed class BadAnswerTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static TheoryData<Trouble> Answers { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.None, Trouble.Slow]));

    public void Dispose() => fixture.Mend();

    [Theory]
    [MemberData(nameof(Answers))]
    public void APupilPlaysOnAndLosesNothing(Trouble answer)
    {
        using var computer = new SchoolComputer(fixture.Services);
        ComeIn(computer);
        var before = computer.HasHelp;

        fixture.Services.Switches.Trouble = answer;
        computer.EndToken();
        computer.Calendar.CountsFrames = true;
        computer.Restart();
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        ChangeHelp(computer);
        computer.Game.Wait(1);
        computer.Game.ExpectNoFailures();

        fixture.Mend();
        computer.Calendar.CountsFrames = false;
        computer.Restart();
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        Assert.Equal(("Mia", !before), (Assert.Single(computer.Children).Nickname, computer.HasHelp));
        computer.Restart();
        using var other = new SchoolComputer(fixture.Services);
        ComeIn(other);
        Assert.Equal(!before, other.HasHelp);
    }

    private static void ComeIn(SchoolComputer computer)
    {
        computer.LogIn(UserType.Student, "Mia");
        // Only the first time it chooses a face.
        computer.Game.UntilOutside(() => computer.Game.Game.Input.Find("this is me") is not null || computer.Scene != "Login");
        if (computer.Scene == "Login") computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
    }

    private static void ChangeHelp(SchoolComputer computer) => computer.Game.Do(() =>
        computer.Services.Get<ProfileFiles>().Use(computer.Children.Current!, file => file.Progress.Change(status => status.AssistMode ^= true)));
}
