using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A service takes its time, and a grown-up does not wait for it. What was going on then ends whole or not at all: this computer and the service
/// never disagree about it. The service has either not heard of it yet, or has done it already and only its answer is late.
/// </summary>
public sealed class GivenUpTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Pupil = "pupil-mia";

    private Switches Switches => fixture.Services.Switches;

    private Town Town => fixture.Services.Town;

    public void Dispose()
    {
        fixture.Mend();
        Town.BeginAnew();
    }

    [Theory]
    [InlineData("add a child", false)]
    [InlineData("add a child", true)]
    [InlineData("delete a child", false)]
    [InlineData("delete a child", true)]
    public void InAFamily(string what, bool isDone)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.Game.Load("Title");
        computer.Game.Wait(1);
        var questions = computer.Services.Get<ChildQuestions>();
        GiveUp(computer.Game, isDone, () =>
        {
            if (what == "add a child")
            {
                computer.Game.Do(() => _ = questions.Add("here"));
                computer.Game.Wait(0.7);
                computer.Game.Game.Input.Type(isDone ? "Tim" : "Tom");
                foreach (var step in new[] { "next", "next", "turkey" }) computer.Tap(step);
                return;
            }
            computer.Game.Do(() => _ = questions.Delete(computer.Children.Last()));
            computer.Tap("delete-profile");
        },
            () => computer.Children.Select(child => child.Nickname),
            () => Town.Ask(all => all.Children.Where(child => child.Parent == "parent-eva").Select(child => child.Nickname).ToArray()));
    }

    [Theory]
    [InlineData("bring in a class", false)]
    [InlineData("bring in a class", true)]
    [InlineData("join a class", false)]
    [InlineData("join a class", true)]
    [InlineData("change a name", false)]
    [InlineData("change a name", true)]
    public void AtSchool(string what, bool isDone)
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn(Pupil);
        var pupil = computer.Children.Get(Pupil)!;
        switch (what)
        {
            case "bring in a class":
                computer.Tap("bring in");
                computer.Tick("pupil ");
                // Who is here has a face and a class.
                GiveUp(computer.Game, isDone, () => computer.Tap("import"),
                    () => computer.Children.Where(child => child.Avatar.Length > 0 && child.Groups.Count > 0).Select(child => child.Id),
                    () => computer.Children.Select(child => child.Id));
                // The others still have their ticks.
                if (computer.Children.Count < 3) computer.Tap("import");
                computer.Game.UntilOutside(() => computer.Children.Count == 3, what: "the whole class");
                break;
            case "join a class":
                computer.Game.Do(() => _ = computer.Services.Get<Screens>().Show(new JoinNewClass(pupil)));
                computer.Type("shel2");
                GiveUp(computer.Game, isDone, () => computer.Tap("join"), () => pupil.Groups.Select(one => one.Id),
                    () => Town.Ask(all => all.Classes.Where(one => one.Pupils.Contains(Pupil)).Select(one => one.Id).ToArray()));
                break;
            default:
                computer.Tap("edit " + Pupil);
                computer.Type(isDone ? "Mina" : "Mona");
                GiveUp(computer.Game, isDone, () => computer.Tap("done"), () => [pupil.Nickname], () => [Town.Find(Pupil)!.Name]);
                break;
        }
    }

    /// <summary>A child comes back to a game that was put away, and a slow cloud does not hold it up longer than anything else would.</summary>
    [Fact]
    public void WhoComesBackDoesNotWaitForTheCloud()
    {
        using var computer = new FamilyComputer(fixture.Services);
        // So the game does not give up by itself.
        computer.Game.Do(() => computer.Services.Bind(new ProfileSyncStorageOnResumeSettings { InactivityTimeBeforeTrigger = -1, Timeout = 600 }));
        computer.LogIn("Eva Lind");
        computer.Game.Load("BeachChapter");
        computer.Game.Wait(1);
        GiveUp(computer.Game, isDone: false, () =>
        {
            computer.Game.Do(() => computer.Game.Game.SetPaused(true));
            computer.Game.Do(() => computer.Game.Game.SetPaused(false));
        }, () => [], () => []);
    }

    /// <param name="game">Where somebody waits.</param>
    /// <param name="isDone">Whether only the answer is late.</param>
    /// <param name="begin">Asks the service.</param>
    /// <param name="here">What this computer knows.</param>
    /// <param name="there">What the service knows.</param>
    private void GiveUp(TestGame game, bool isDone, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there)
    {
        var late = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (isDone) Switches.Silence = late.Task;
        else Switches.Gate = late.Task;
        try
        {
            begin();
            game.UntilOutside(() => Switches.Waiting > 0 && IsWaiting(), within: 20, what: "a sign");
            game.Wait(5.1);
            game.Press(Key.Escape);
            game.Wait(1.5);
            Assert.False(IsWaiting());
        }
        finally
        {
            late.SetResult();
        }
        // Whatever the late answer does, it has done by then.
        for (var i = 0; i < 50; i++)
        {
            Thread.Sleep(10);
            game.Step();
        }
        game.UntilOutside(() => here().Order().SequenceEqual(there().Order()), within: 20, what: "the same here and there");

        bool IsWaiting() => game.Game.Services.Get<SpinnerView>().Visible
            || game.Game.Services.Get<Screens>().Open.Any(sheet => sheet is Question { IsWaiting: true });
    }
}
