using System.Globalization;
using Pawnhollow.Backend;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Changes by a teacher succeed completely or change nothing, even if the service is slow and the teacher does not wait.</summary>
public sealed class AbandonedSchoolRequestTests(ServicesFixture fixture) : AbandonedRequestTests(fixture)
{
    private const string Pupil = "pupil-mia";

    /// <summary>Play time of the pupil in seconds, to recognise its save after it was removed here.</summary>
    private const string Played = "777";

    [Theory]
    [InlineData("bring in a class", false)]
    [InlineData("bring in a class", true)]
    [InlineData("join a class", false)]
    [InlineData("join a class", true)]
    [InlineData("change a name", false)]
    [InlineData("change a name", true)]
    [InlineData("delete a pupil", false)]
    [InlineData("delete a pupil", true)]
    [InlineData("log out", false)]
    [InlineData("log out", true)]
    public void Abandoned_teacher_request_succeeds_or_changes_nothing(string what, bool isDone)
    {
        using var device = new SchoolTestDevice(Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils(Pupil);
        var (pupil, abandonedRequestCheck) = (device.Children.Get(Pupil)!, new AbandonedRequestCheck(FaultInjection, isDone));
        switch (what)
        {
            case "bring in a class":
                device.Tap("bring in");
                device.Tick("pupil ");
                // Only a completely imported pupil has an avatar and a class.
                abandonedRequestCheck.Expect(device.Game, () => device.Tap("import"),
                    () => device.Children.Where(child => child.Avatar.Length > 0 && child.Groups.Count > 0).Select(child => child.Id),
                    () => device.Children.Select(child => child.Id));
                // The other pupils are still ticked, so a second tap imports them.
                if (device.Children.Count < 3) device.Tap("import");
                device.Game.WaitForExternal(() => device.Children.Count == 3, what: "the whole class");
                break;
            case "join a class":
                device.Game.RunOnMainThread(() => _ = device.Services.Get<Screens>().Show(new JoinNewClass(pupil)));
                device.Type("shel2");
                abandonedRequestCheck.Expect(device.Game, () => device.Tap("join"), () => pupil.Groups.Select(one => one.Id),
                    () => TestUserStore.Read(all => all.Classes.Where(one => one.Pupils.Contains(Pupil)).Select(one => one.Id).ToArray()));
                break;
            case "change a name":
                device.Tap("edit " + Pupil);
                device.Type(isDone ? "Mina" : "Mona");
                abandonedRequestCheck.Expect(device.Game, () => device.Tap("done"), () => [pupil.Nickname], () => [TestUserStore.Find(Pupil)!.Name]);
                break;
            case "delete a pupil":
                device.Tap("delete " + Pupil);
                abandonedRequestCheck.Expect(device.Game, () =>
                {
                    Play(device, pupil);
                    device.Tap("Pebblecap.Yes");
                }, () => [Played], () => [FindPlayTime(device)]);
                break;
            default:
                device.Tap("back");
                device.OpenTeacherTools();
                device.Tap("Pebblecap.Login.LogOut");
                abandonedRequestCheck.Expect(device.Game, () =>
                {
                    Play(device, pupil);
                    device.Tap("Pebblecap.Yes");
                }, () => [Played], () => [FindPlayTime(device)]);
                Assert.Equal(device.Services.Get<ILoginAccessController>().LoggedIn, device.Children.Count == 1);
                break;
        }
    }

    /// <summary>Makes new progress, because without an upload there is no late answer to test.</summary>
    private static void Play(SchoolTestDevice device, IProfile pupil) => device.Game.RunOnMainThread(() =>
        device.Services.Get<ProfileFiles>()
            .Use(pupil, file => file.Progress.Change(status => status.PlayTime = int.Parse(Played, CultureInfo.InvariantCulture))));

    /// <summary>Returns the pupil's play time. If the pupil was removed from this computer, reads it from the cloud.</summary>
    private string FindPlayTime(SchoolTestDevice device)
    {
        if (device.Children.Get(Pupil) is { } pupil) return device.Services.Get<ProfileFiles>().Use(pupil, file => $"{file.Progress.Status.PlayTime}");
        using var other = new SchoolTestDevice(Services);
        other.LogIn(UserType.Teacher, "Ada Berg");
        other.WaitForScene("MainMenu");
        other.ImportPupils(Pupil);
        return FindPlayTime(other);
    }
}
