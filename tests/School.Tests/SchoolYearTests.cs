using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A school year by chance on two computers: pupils leave the class and come back, the line breaks, and a teacher logs out when it rings. Each
/// pupil keeps the most crowns that it has ever had, and as long as the services answer nobody holds its teacher back.
/// </summary>
public sealed class SchoolYearTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly string[] Pupils = ["pupil-mia", "pupil-noah"];

    private readonly Dictionary<string, int> best = Pupils.ToDictionary(pupil => pupil, _ => new ProfileStatus().Crowns);
    private readonly List<string> story = [];

    private Switches Switches => fixture.Services.Switches;

    [Fact]
    public void WhoeverLeavesTheClassLosesNothingAndHoldsNobodyBack()
    {
        var random = new Random(LongRun.FirstSeed);
        using var first = new SchoolComputer(fixture.Services);
        using var second = new SchoolComputer(fixture.Services);
        try
        {
            for (var step = LongRun.IsWanted ? 1000 : 40; step > 0; step--) Happen(random, random.Next(2) == 0 ? first : second, random.Next(10));
            fixture.Mend();
            foreach (var pupil in Pupils) Move(pupil, isIn: true);
            // What the first has got from the second arrives in the second round.
            foreach (var computer in new[] { first, second, first, second, first })
            {
                if (IsIn(computer)) LogOut(computer);
                LogIn(computer);
                if (computer == second) LogOut(computer);
            }
            Assert.Equal(best, Pupils.ToDictionary(pupil => pupil, pupil => CrownsOf(first, first.Children.Get(pupil)!)));
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Seed {LongRun.FirstSeed}: {exception.Message}\n{string.Join("\n", story)}", exception);
        }
    }

    private static bool IsIn(SchoolComputer computer) => computer.Services.Get<ILoginAccessController>().LoggedIn;

    private static int CrownsOf(SchoolComputer computer, IProfile child) => computer.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns);

    private void Happen(Random random, SchoolComputer computer, int what)
    {
        switch (what)
        {
            case < 4 when computer.Children.Count > 0:
                Earn(computer, computer.Children.ElementAt(random.Next(computer.Children.Count)), random.Next(1, 4));
                break;
            case 4 or 5:
                Move(Pupils[random.Next(Pupils.Length)], isIn: random.Next(2) == 0);
                break;
            case 6:
                Switches.Trouble = Switches.Trouble == Trouble.None ? Trouble.Down : Trouble.None;
                story.Add($"trouble: {Switches.Trouble}");
                break;
            case 7 when IsIn(computer):
                story.Add("a computer is switched off and on");
                computer.Restart();
                computer.WaitForScene("MainMenu");
                break;
            case > 7 when IsIn(computer):
                LogOut(computer, isForced: Switches.Trouble != Trouble.None);
                break;
            default:
                fixture.Mend();
                if (!IsIn(computer)) LogIn(computer);
                break;
        }
    }

    private void Earn(SchoolComputer computer, IProfile child, int crowns)
    {
        computer.Game.Do(() => computer.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status =>
        {
            (status.Save ??= new Save()).SetSaveEntityData("beach/1", $"{status.PlayTime++}");
            status.Crowns += crowns;
        })));
        best[child.Id] = Math.Max(best[child.Id], CrownsOf(computer, child));
        story.Add($"{child.Id} has {CrownsOf(computer, child)} crowns");
    }

    private void Move(string pupil, bool isIn)
    {
        fixture.Services.Town.Change(all =>
        {
            var pupils = all.Classes[0].Pupils;
            pupils.Remove(pupil);
            if (isIn) pupils.Add(pupil);
            return isIn;
        });
        story.Add($"{pupil} {(isIn ? "is in" : "has left")} the class");
    }

    /// <summary>All who are in the class come along.</summary>
    private void LogIn(SchoolComputer computer)
    {
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        foreach (var pupil in fixture.Services.Town.Ask(all => all.Classes[0].Pupils.Intersect(Pupils).ToArray()))
        {
            if (computer.Children.Get(pupil) is null) computer.Game.Play(() => computer.Services.Get<ISyncProfileManager>().SynchronizedAdd(new Profile(pupil, pupil)));
        }
        story.Add($"a teacher logs in and finds {string.Join(", ", computer.Children.Select(child => $"{child.Id} {CrownsOf(computer, child)}"))}");
    }

    private void LogOut(SchoolComputer computer, bool isForced = false)
    {
        story.Add($"a teacher logs out{(isForced ? " without a connection" : "")}");
        computer.Game.Play(() => computer.Services.Get<ILoginAccessController>().Logout(forceLogout: isForced));
        computer.WaitForScene("Login");
    }
}
