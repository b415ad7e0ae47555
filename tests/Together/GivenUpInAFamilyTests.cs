/*
 * Checks what a parent's changes leave on the computer and in the account when the services are
 * slow or fail. The first test passes four kinds of change to GivenUp with the readings Here and
 * There. The second holds the gate of the services itself to follow one deletion step by step, the
 * third compares the crowns on two computers of the same parent, and the last pauses and resumes a
 * running chapter. Switches are shared with the services, so the order in which a test sets them
 * and acts matters.
 */
using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever a parent changes by a service that is slow ends whole or not at all.</summary>
[TakesLong]
public sealed class GivenUpInAFamilyTests(ServicesFixture fixture) : GivenUpTests(fixture)
{
    [Theory]
    [InlineData("add", false)]
    [InlineData("add", true)]
    [InlineData("delete", false)]
    [InlineData("delete", true)]
    [InlineData("rename", false)]
    [InlineData("rename", true)]
    [InlineData("give a face", false)]
    [InlineData("give a face", true)]
    public void AChildIsTheSameHereAndInTheAccount(string what, bool isDone)
    {
        using var computer = LogInParent();
        // The last child is the one that gets deleted, renamed or given a face. Adding does not
        // use it.
        var (questions, child, givenUp) = (computer.Services.Get<ChildQuestions>(), computer.Children.Last(), new GivenUp(Switches, isDone));
        switch (what)
        {
            case "add":
                givenUp.Expect(computer.Game, () =>
                {
                    Ask(() => questions.Add("here"));
                    computer.Introduce(isDone ? "Tim" : "Tom");
                    computer.Tap("turkey");
                }, Here, There);
                // The child has come, so it is not asked for again.
                Assert.Empty(computer.Services.Get<Screens>().Open);
                break;
            case "delete":
                givenUp.Expect(computer.Game, () =>
                {
                    Ask(() => questions.Delete(child));
                    computer.Tap("delete-profile");
                }, Here, There);
                break;
            case "rename":
                givenUp.ExpectUnseen(computer.Game, () =>
                {
                    Ask(() => questions.Change(child));
                    computer.Game.Game.Input.Type("Mila");
                    computer.Tap("save");
                }, Here, There);
                // The new name must stand on this computer in both runs, also when isDone is
                // false.
                Assert.Equal("Mila", child.Nickname);
                break;
            default:
                givenUp.ExpectUnseen(computer.Game, () => computer.Game.Do(() => computer.Services.Get<ProfileCare>().SetAvatar(child, "panda")), Here, There);
                Assert.Equal("panda", child.Family.EmoteId);
                break;
        }

        void Ask(Func<Task> question)
        {
            // The task is dropped rather than awaited, because the taps that answer the question
            // come only after Ask has returned.
            computer.Game.Do(() => _ = question());
            computer.Game.Wait(0.7);
        }

        // Both readings build the same text from name and face, so that they can be compared: a
        // child Mila with the panda is "Mila panda" here and there.
        IEnumerable<string> Here() => computer.Children.Select(one => $"{one.Nickname} {one.Family.EmoteId}");
        IEnumerable<string> There() => Town.Ask(all => all.Children.Where(one => one.Parent == "parent-eva").Select(one => $"{one.Nickname} {one.Face}").ToArray());
    }

    /// <summary>
    /// A parent who does not wait for that does not see the child any more, also when the account still names it, and when its server has failed. That is
    /// asked again.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AChildThatIsBeingDeletedIsNotSeen(bool isBroken)
    {
        using var computer = LogInParent();
        var child = computer.Children.Last();
        computer.Earn(child, 5);
        // The progress has to reach the account while the services still answer, so this stands
        // before the gate is set.
        computer.Game.Play(() => computer.Services.Get<ChildErrands>().Synchronize(child));
        // With this option, whatever waits for the gate does not run inside SetResult on the
        // thread of the test.
        var gate = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (Switches.Gate, Switches.Only) = (gate.Task, child.Id);
        computer.Game.Do(() => _ = computer.Services.Get<ChildQuestions>().Delete(child));
        computer.Tap("delete-profile");
        computer.Game.Wait(5.6);
        computer.Game.Save("family-delete-waits");
        // Waiting alone does not remove the child: after 5.6 seconds it is still listed. Only the
        // tap on cancel below takes it off the list.
        Assert.NotNull(computer.Children.Get(child.Id));
        computer.Tap("Pebblecap.Cancel");
        computer.Game.Wait(0.5);
        Assert.Null(computer.Children.Get(child.Id));
        // The gate is still closed, so the account still names the child. Synchronizing must not
        // bring it back.
        computer.Game.Play(() => computer.Services.Get<ChildErrands>().SynchronizeAll());
        Assert.Null(computer.Children.Get(child.Id));
        // The trouble has to be set before the gate opens, or the waiting deletion could succeed
        // first.
        if (isBroken) Switches.Trouble = Trouble.ServerError;
        gate.SetResult();
        if (isBroken)
        {
            // This logged line shows that the failure has been noticed. Only then is the trouble
            // ended and the deletion tried again by synchronizing.
            computer.Await(() => computer.Game.Lines.Any(line => line.Message.Contains("waits in deletedChildren")), "an error");
            Assert.Null(computer.Children.Get(child.Id));
            Switches.Trouble = Trouble.None;
            computer.Game.Play(() => computer.Services.Get<ChildErrands>().SynchronizeAll());
        }
        // Both must hold: the town has lost the child, and no deletion is left waiting on this
        // computer.
        computer.Await(() => !Town.Ask(all => all.Children.Exists(one => one.Id == child.Id)) && computer.Services.Get<LeftChildren>().All.Count == 0, "a farewell");
        Assert.Null(computer.Children.Get(child.Id));
    }

    /// <summary>What the child has found is gone on all devices, or nowhere.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AChildBeginsAnewEverywhereOrNowhere(bool isDone)
    {
        using var computer = LogInParent();
        using var other = LogInParent();
        var child = computer.Children.Last();
        computer.Earn(child, 5);
        Synchronize(computer);
        new GivenUp(Switches, isDone).Expect(computer.Game, () =>
        {
            computer.Game.Do(() => _ = computer.Services.Get<ChildQuestions>().BeginAnew(child));
            computer.Tap("reset-progress");
        }, () => [CrownsAt(computer)], () =>
        {
            // The order counts: the first computer sends its state before the other one fetches
            // it. The other way round, the crowns read would be old.
            Synchronize(computer);
            Synchronize(other);
            return [CrownsAt(other)];
            // Something has to be sent, or no late answer is missing.
        }, prepare: () => computer.Earn(child, 6));

        // Each computer has its own profile object for the child, so it is looked up by id on the
        // one that synchronizes.
        void Synchronize(FamilyComputer one) => one.Game.Play(() => one.Services.Get<ChildErrands>().Synchronize(one.Children.Get(child.Id)!));
        string CrownsAt(FamilyComputer one) => one.Services.Get<ProfileFiles>().Use(one.Children.Get(child.Id)!, file => $"{file.Progress.Status.Crowns}");
    }

    /// <summary>A child comes back to a game that was put away, and a slow cloud does not hold it up longer than anything else would.</summary>
    [Fact]
    public void WhoComesBackDoesNotWaitForTheCloud()
    {
        // LogInParent is not used here, because the settings below have to be bound before the
        // login.
        using var computer = new FamilyComputer(Services);
        // So the game does not give up by itself.
        computer.Game.Do(() => computer.Services.Bind(new ProfileSyncStorageOnResumeSettings { InactivityTimeBeforeTrigger = -1, Timeout = 600 }));
        computer.LogIn("Eva Lind");
        computer.Game.Do(() => computer.Children.Current = computer.Children.First());
        computer.Game.Load("BeachChapter");
        computer.Game.Wait(1);
        // Both readings are empty, so no amounts are compared. What counts is how pausing and
        // resuming go.
        new GivenUp(Switches, isDone: false).Expect(computer.Game, () =>
        {
            computer.Game.Do(() => computer.Game.Game.SetPaused(true));
            computer.Game.Do(() => computer.Game.Game.SetPaused(false));
        }, () => [], () => []);
    }
}
