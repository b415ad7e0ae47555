/*
 * Takes five changes a teacher can make, each with isDone false and true, and hands GivenUp the
 * last taps of the change as an action, with one reading of this computer and one of the services.
 * ATeacherFindsAllOfItOrNothing logs in, brings in one pupil and opens the right sheet before
 * that. Deleting and logging out leave no list to read, so Play writes a marked play time and
 * FindPlayTime looks for it, on a second computer if the pupil has gone from the first.
 */
using System.Globalization;
using Pawnhollow.Backend;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever a teacher changes by a service that is slow ends whole or not at all.</summary>
public sealed class GivenUpAtSchoolTests(ServicesFixture fixture) : GivenUpTests(fixture)
{
    /// <summary>
    /// The same id is used by BringIn, by the town and in control names such as "edit pupil-mia",
    /// so it has to suit all three.
    /// </summary>
    private const string Pupil = "pupil-mia";

    /// <summary>So many seconds the pupil has played when it is to go.</summary>
    private const string Played = "777";

    /// <summary>
    /// The texts choose the case of the switch. One without a case of its own, such as "log out",
    /// runs the default.
    /// </summary>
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
    public void ATeacherFindsAllOfItOrNothing(string what, bool isDone)
    {
        using var computer = new SchoolComputer(Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn(Pupil);
        var (pupil, givenUp) = (computer.Children.Get(Pupil)!, new GivenUp(Switches, isDone));
        switch (what)
        {
            case "bring in a class":
                computer.Tap("bring in");
                computer.Tick("pupil ");
                // Who is here has a face and a class.
                givenUp.Expect(computer.Game, () => computer.Tap("import"),
                    () => computer.Children.Where(child => child.Avatar.Length > 0 && child.Groups.Count > 0).Select(child => child.Id),
                    () => computer.Children.Select(child => child.Id));
                // The others still have their ticks.
                if (computer.Children.Count < 3) computer.Tap("import");
                // The count includes Mia, whom BringIn has already fetched, so three means that
                // two others have come.
                computer.Game.UntilOutside(() => computer.Children.Count == 3, what: "the whole class");
                break;
            case "join a class":
                computer.Game.Do(() => _ = computer.Services.Get<Screens>().Show(new JoinNewClass(pupil)));
                computer.Type("shel2");
                // ToArray ends the query inside Ask, so nothing reads the town's lists after Ask
                // has returned.
                givenUp.Expect(computer.Game, () => computer.Tap("join"), () => pupil.Groups.Select(one => one.Id),
                    () => Town.Ask(all => all.Classes.Where(one => one.Pupils.Contains(Pupil)).Select(one => one.Id).ToArray()));
                break;
            case "change a name":
                computer.Tap("edit " + Pupil);
                computer.Type(isDone ? "Mina" : "Mona");
                givenUp.Expect(computer.Game, () => computer.Tap("done"), () => [pupil.Nickname], () => [Town.Find(Pupil)!.Name]);
                break;
            case "delete a pupil":
                computer.Tap("delete " + Pupil);
                givenUp.Expect(computer.Game, () =>
                {
                    // Play comes before the confirming tap, so the 777 seconds are in the pupil's
                    // file when the deletion begins.
                    Play(computer, pupil);
                    computer.Tap("Pebblecap.Yes");
                }, () => [Played], () => [FindPlayTime(computer)]);
                break;
            default:
                computer.Tap("back");
                computer.Tap("menu");
                computer.Tap("Pebblecap.Login.LogOut");
                givenUp.Expect(computer.Game, () =>
                {
                    Play(computer, pupil);
                    computer.Tap("Pebblecap.Yes");
                }, () => [Played], () => [FindPlayTime(computer)]);
                // Either the teacher is still logged in and sees exactly one pupil, or is logged
                // out and the count is another. Logged out with Mia still here would fail.
                Assert.Equal(computer.Services.Get<ILoginAccessController>().LoggedIn, computer.Children.Count == 1);
                break;
        }
    }

    /// <summary>Something has to be sent, or no late answer is missing.</summary>
    private static void Play(SchoolComputer computer, IProfile pupil) => computer.Game.Do(() =>
        computer.Services.Get<ProfileFiles>().Use(pupil, file => file.Progress.Change(status => status.PlayTime = int.Parse(Played, CultureInfo.InvariantCulture))));

    /// <summary>A pupil who is no longer here has taken all that it has to the cloud.</summary>
    private string FindPlayTime(SchoolComputer computer)
    {
        // The recursion relies on BringIn putting the pupil on the other computer, where the
        // second call then ends in this branch.
        if (computer.Children.Get(Pupil) is { } pupil) return computer.Services.Get<ProfileFiles>().Use(pupil, file => $"{file.Progress.Status.PlayTime}");
        using var other = new SchoolComputer(Services);
        other.LogIn(UserType.Teacher, "Ada Berg");
        other.WaitForScene("MainMenu");
        other.BringIn(Pupil);
        return FindPlayTime(other);
    }
}
