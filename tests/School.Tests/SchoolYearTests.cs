using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Random school years on two computers: pupils leave the class and come back, begin again, or log in by themselves; the connection fails,
/// and the teacher logs out in a hurry. Each pupil has at least the highest number of crowns since it has begun again for the last time. That deletes only the
/// crowns that its computer knows: more of them from elsewhere bring the earlier game back. While the services answer, nothing delays the logout.
/// </summary>
public sealed class SchoolYearTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private static readonly string[] Pupils = ["pupil-mia", "pupil-noah"];

    private readonly SchoolTestDevice first = new(fixture.Services);
    private readonly SchoolTestDevice second = new(fixture.Services);
    private readonly Dictionary<string, int> best = Pupils.ToDictionary(pupil => pupil, _ => 0);

    /// <summary>The resets of this year: the crowns that each has deleted, and the number of the new game.</summary>
    private readonly List<(string Pupil, SchoolTestDevice Device, int Crowns, int Version)> resets = [];

    private readonly List<string> story = [];

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    public void Dispose()
    {
        first.Dispose();
        second.Dispose();
    }

    [Fact]
    public void Simulated_school_year_loses_no_progress()
    {
        var random = new Random(LongTests.FirstSeed);
        try
        {
            for (var years = LongTests.IsWanted ? 25 : 1; years > 0; years--)
            {
                for (var step = 0; step < 40; step++) Happen(random, random.Next(2) == 0 ? first : second, random.Next(12));
                EndYear();
            }
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Seed {LongTests.FirstSeed}: {exception.Message}\n{string.Join("\n", story)}", exception);
        }
    }

    /// <summary>Ends all failures, brings both pupils back into the class, and checks their crowns.</summary>
    private void EndYear()
    {
        fixture.ResetFaults();
        foreach (var pupil in Pupils) Move(pupil, isIn: true);
        // The first computer gets the second one's progress only in the second round.
        foreach (var device in new[] { first, second, first, second, first })
        {
            if (IsIn(device)) LogOut(device);
            LogIn(device);
            if (device == second) LogOut(device);
        }
        foreach (var pupil in Pupils)
        {
            var crowns = CrownsOf(first, first.Children.Get(pupil)!);
            // With resets on both computers, the later upload may also delete the game that was begun after the other one.
            if (resets.Where(reset => reset.Pupil == pupil).DistinctBy(reset => reset.Device).Count() < 2) Assert.InRange(crowns, best[pupil], int.MaxValue);
            best[pupil] = crowns;
        }
        resets.Clear();
    }

    private static bool IsIn(SchoolTestDevice device) => device.Services.Get<ILoginAccessController>().LoggedIn;

    private static int CrownsOf(SchoolTestDevice device, IProfile child) => ProgressOf(device, child).Crowns;

    private static (int Crowns, int Version) ProgressOf(SchoolTestDevice device, IProfile child) =>
        device.Services.Get<ProfileFiles>().Use(child, file => (file.Progress.Status.Crowns, file.Progress.Status.Version));

    private void Tell(SchoolTestDevice device, string text) => story.Add($"{(device == first ? "First" : "Second")} computer: {text}");

    private void Happen(Random random, SchoolTestDevice device, int what)
    {
        switch (what)
        {
            case < 4 when device.Children.Count > 0:
                Earn(device, device.Children.ElementAt(random.Next(device.Children.Count)), random.Next(1, 4));
                break;
            case 4 or 5:
                Move(Pupils[random.Next(Pupils.Length)], isIn: random.Next(2) == 0);
                break;
            case 6:
                FaultInjection.FaultMode = FaultInjection.FaultMode == FaultMode.None ? FaultMode.ConnectionDropped : FaultMode.None;
                story.Add($"trouble: {FaultInjection.FaultMode}");
                break;
            case 7 when IsIn(device):
                Tell(device, "it is switched off and on");
                device.Restart();
                device.WaitForScene("MainMenu");
                break;
            case 8 when device.Children.Count > 0:
                BeginAgain(device, device.Children.ElementAt(random.Next(device.Children.Count)));
                break;
            case 11 when IsIn(device) && FaultInjection.FaultMode == FaultMode.None:
                Tell(device, "the login of a teacher is refused after the holidays");
                device.ExpireStoredLogin(isRefused: true);
                device.Restart();
                device.WaitForText("Login.Ended.Teacher");
                break;
            case > 9 when !IsIn(device):
                fixture.ResetFaults();
                PlayAlone(device, Pupils[random.Next(Pupils.Length)], random.Next(1, 4), isCloudDown: random.Next(2) == 0);
                break;
            case > 8 when IsIn(device):
                LogOut(device, isForced: FaultInjection.FaultMode != FaultMode.None);
                break;
            default:
                fixture.ResetFaults();
                if (!IsIn(device)) LogIn(device);
                break;
        }
    }

    private void Earn(SchoolTestDevice device, IProfile child, int crowns)
    {
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status =>
        {
            (status.Save ??= new Save()).SetSaveEntityData("beach/1", $"{status.PlayTime++}");
            status.Crowns += crowns;
        })));
        Record(device, child);
    }

    /// <summary>Deletes the progress of a pupil.</summary>
    private void BeginAgain(SchoolTestDevice device, IProfile child)
    {
        var (crowns, version) = ProgressOf(device, child);
        if (crowns >= best[child.Id]) best[child.Id] = 0;
        resets.Add((child.Id, device, crowns, version + 1));
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Reset()));
        Tell(device, $"{child.Id} begins again");
    }

    private void Record(SchoolTestDevice device, IProfile child)
    {
        var (crowns, version) = ProgressOf(device, child);
        if (!resets.Any(reset => reset.Pupil == child.Id && crowns <= reset.Crowns && version < reset.Version))
            best[child.Id] = Math.Max(best[child.Id], crowns);
        Tell(device, $"{child.Id} has {crowns} crowns");
    }

    /// <summary>A pupil logs in by itself, wins crowns, and lets the next one log in at once.</summary>
    private void PlayAlone(SchoolTestDevice device, string pupil, int crowns, bool isCloudDown)
    {
        device.LogIn(UserType.Student, fixture.Services.TestUserStore.Find(pupil)!.Name);
        device.Game.WaitForExternal(() => device.Children.Any() && IsIn(device));
        device.Restart();
        device.WaitFor("play");
        Tell(device, $"{pupil} logs in by itself; the cloud is {(isCloudDown ? "down" : "there")}");
        if (isCloudDown) (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ServerError, "storage");
        Earn(device, device.Children.Single(), crowns);
        device.LogOutPupil();
        device.WaitFor("Student");
        fixture.ResetFaults();
    }

    private void Move(string pupil, bool isIn)
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            var pupils = all.Classes[0].Pupils;
            pupils.Remove(pupil);
            if (isIn) pupils.Add(pupil);
            return isIn;
        });
        story.Add($"{pupil} {(isIn ? "is in" : "has left")} the class");
    }

    /// <summary>Logs in and adds all pupils who are in the class.</summary>
    private void LogIn(SchoolTestDevice device)
    {
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        foreach (var pupil in fixture.Services.TestUserStore.Read(all => all.Classes[0].Pupils.Intersect(Pupils).ToArray()))
        {
            if (device.Children.Get(pupil) is null)
                device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().SynchronizedAdd(new Profile(pupil, pupil)));
        }
        Tell(device, $"a teacher logs in and finds {string.Join(", ", device.Children.Select(child => $"{child.Id} {CrownsOf(device, child)}"))}");
    }

    private void LogOut(SchoolTestDevice device, bool isForced = false)
    {
        Tell(device, $"a teacher logs out{(isForced ? " without a connection" : "")}");
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout(forceLogout: isForced));
        device.WaitForScene("Login");
    }
}
