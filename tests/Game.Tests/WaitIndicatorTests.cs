using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>The wait indicator appears at once, blocks other input, and never traps the user.</summary>
public sealed class WaitIndicatorTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly WaitIndicator indicator;
    private int touches;
    private bool isDone;

    public WaitIndicatorTests()
    {
        game.Load("BeachChapter");
        game.Add(new Canvas("Service", 40) { new Button(icon: "cloud", clicked: () => touches++, name: "ask").At(Anchor.Middle, 300, 0) });
        game.Wait(1);
        // The indicator is created when it is first needed.
        indicator = game.Game.Services.Get<WaitIndicator>();
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void Game_is_paused_until_last_wait_has_ended()
    {
        var times = new List<double> { game.Game.Clock.Time };
        foreach (var (who, isWaiting) in new[] { ("one", true), ("other", true), ("one", false), ("other", false) })
        {
            game.RunOnMainThread(() => indicator.View.SetVisible(isWaiting, who));
            game.Wait(1);
            times.Add(game.Game.Clock.Time);
        }
        Assert.Equal(times[0], times[3], tolerance: 0.1);
        Assert.InRange(times[4] - times[3], 0.9, 1.1);
    }

    /// <summary>Controls behind the indicator are blocked from its first frame on.</summary>
    [Fact]
    public async Task WaitIndicator_blocks_controls_behind_it()
    {
        var answer = Wait(pendingOperation => Serve(pendingOperation));
        game.Tap("ask");
        game.Wait(2);
        game.RunOnMainThread(() => indicator.ShowMessage("Pebblecap.Login.LoggingIn.Title"));
        game.SavePicture("waiting-sign");
        game.Tap("ask");
        game.Press(Key.Escape);
        Assert.Equal((0, false), (touches, answer.IsCompleted));
        isDone = true;
        game.Until(() => answer.IsCompleted);
        Assert.True(await answer);
        game.Wait(0.5);
        game.Tap("ask");
        Assert.Equal(1, touches);
    }

    /// <summary>A login calls one service after the other. The user sees a single wait.</summary>
    [Fact]
    public void WaitIndicator_counts_consecutive_waits_as_one()
    {
        _ = Wait(pendingOperation => Serve(pendingOperation));
        game.Wait(4);
        isDone = true;
        game.Until(() => !indicator.View.Visible);
        isDone = false;
        var second = Wait(pendingOperation => Serve(pendingOperation));
        game.Wait(1.2);
        game.Tap("give up");
        game.Until(() => second.IsCompleted);
        // The next wait has a timeout of its own.
        _ = Wait(pendingOperation => Serve(pendingOperation));
        game.Wait(4);
        Assert.Null(game.Game.Input.Find("give up"));
        isDone = true;
    }

    [Theory]
    [InlineData("give up", true)]
    [InlineData("Escape", true)]
    [InlineData("give up", false)]
    public async Task Wait_can_be_cancelled_after_five_seconds(string way, bool turnsBack)
    {
        var answer = Wait(pendingOperation => Serve(turnsBack ? pendingOperation.Token : default));
        game.Wait(5.1);
        game.SavePicture("waiting-sign-given-up");
        if (way == "Escape") game.Press(Key.Escape);
        else game.Tap(way);
        game.Until(() => answer.IsCompleted, within: 1.5);
        Assert.False(await answer);
        game.Wait(0.5);
        game.Tap("ask");
        Assert.Equal(1, touches);
    }

    /// <summary>
    /// When an operation can no longer be cancelled, the button "Cancel" becomes "Don’t wait". Taps during this change must be ignored.
    /// </summary>
    [Fact]
    public async Task Committed_operation_cannot_be_cancelled()
    {
        var (mayGoOn, isWhole) = (false, false);
        var answer = Wait(async pendingOperation =>
        {
            await Until(() => mayGoOn, pendingOperation);
            pendingOperation.Commit();
            await Serve(default);
            isWhole = true;
        });
        game.Wait(5.1);
        Assert.Equal("Cancel", WayOut()?.Text);
        var place = game.Game.Input.Find("give up")!.Value;
        mayGoOn = true;
        game.Step();
        foreach (var wait in new[] { 0, 0.2, 0.2 })
        {
            game.Wait(wait);
            game.Tap(place);
        }
        Assert.False(answer.IsCompleted);
        game.Wait(0.5);
        Assert.Equal("Don’t wait", WayOut()?.Text);
        game.SavePicture("waiting-sign-committed");
        game.Tap(place);
        game.Until(() => answer.IsCompleted, within: 0.1);
        Assert.Equal((false, false), (await answer, indicator.View.Visible));
        isDone = true;
        game.Until(() => isWhole, within: 0.1);

        Button? WayOut() => game.Game.Scenes.All<Button>().FirstOrDefault(button => button.GameObject.Name == "give up");
    }

    /// <summary>A question asked during the wait appears in front of the indicator, and a message set at the start is shown.</summary>
    [Fact]
    public async Task Question_appears_in_front_of_wait_indicator()
    {
        var answer = Wait(async _ =>
        {
            indicator.ShowMessage("Pebblecap.Login.LoggingIn.Title");
            await Seconds(0.5);
            await game.Game.Services.Get<Screens>().Ask(new Question("Languages.Title"));
        });
        game.Wait(0.3);
        Assert.Contains(game.Game.Scenes.All<Label>(), label => label.Text == "Logging in");
        game.Wait(2);
        game.SavePicture("waiting-sign-question");
        game.Tap("Pebblecap.Ok");
        game.Until(() => answer.IsCompleted, within: 1.5);
        Assert.True(await answer);
    }

    /// <summary>The indicator disappears when the screen that uses it is destroyed, and when the service fails.</summary>
    [Fact]
    public void WaitIndicator_is_hidden_after_screen_is_gone_or_work_fails()
    {
        CancellationToken given = default;
        var screen = game.Add(new Group("Screen"));
        game.RunOnMainThread(() => _ = screen.Run(() => indicator.Run(async token =>
        {
            given = token;
            await Serve(token);
        })));
        game.Wait(1);
        game.RunOnMainThread(() => screen.GameObject.Destroy());
        Assert.Equal((false, true), (indicator.View.Visible, given.IsCancellationRequested));

        var answer = Wait(async token =>
        {
            await Serve(token);
            throw new IOException("The disk is full.");
        });
        isDone = true;
        game.Until(() => answer.IsCompleted);
        Assert.IsType<IOException>(answer.Exception?.InnerException);
        Assert.False(indicator.View.Visible);
    }

    private Task Serve(CancellationToken token) => Until(() => isDone, token).AsTask();

    private Task<bool> Wait(Func<PendingOperation, Task> work)
    {
        Task<bool>? answer = null;
        game.RunOnMainThread(() => answer = indicator.Run(work));
        return answer!;
    }
}
