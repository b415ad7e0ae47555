using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class WidgetTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>All labels use the font size of the one with the longest word, until its text changes.</summary>
    [Fact]
    public void TextCoordinatedScaler_gives_all_labels_same_font_size()
    {
        Label[] labels = [.. new[] { "Quit", "Schoolteachers", "Log out" }.Select(text => new Label(text, 40) { SmallestSize = 10 }.Sized(160, 60))];
        var scaler = new TextCoordinatedScaler();
        foreach (var label in labels) scaler.Add(label);
        game.Add(new Canvas("Canvas").Holding(labels).With(scaler));
        game.Step(2);
        var smallest = Assert.Single(labels.Select(label => label.UsedSize).Distinct());
        Assert.InRange(smallest, 15, 30);
        labels[1].Text = "Play";
        game.Step(2);
        Assert.All(labels, label => Assert.Equal(40, label.UsedSize));
    }

    [Fact]
    public void PrimaryButton_acts_once_after_animation_unless_closed()
    {
        var (count, sounds) = (0, new List<string>());
        var button = new PrimaryButton(() => count++) { Locked = true }.At(Anchor.Middle);
        game.Add(new Canvas { new Button(icon: "close").At(Anchor.TopLeft), button });
        game.Game.Input.SoundRequested += sounds.Add;
        game.Tap("play");
        game.Wait(1);
        Assert.Equal(0, count);
        button.Locked = false;
        game.Game.Clock.Pause();
        game.Tap("play");
        game.Tap("play");
        Assert.Equal(0, count);
        game.Wait(0.4);
        Assert.Equal(1, count);
        Assert.Equal(["locked", "button", "bloom", "button"], sounds);
        game.Game.Input.Focus.Control = null;
        game.Press(Key.Tab);
        Assert.Equal(button, game.Game.Input.Focus.Control);
    }

    [Fact]
    public void TimedButton_without_hold_time_acts_once_at_once()
    {
        var count = 0;
        var button = new TimedButton("trash", () => count++, 0).At(Anchor.Middle);
        game.Add(new Canvas { button });
        game.Step();
        game.Game.Input.Press(button.ScreenPosition);
        game.Wait(0.5);
        Assert.Equal(1, count);
        game.Game.Input.Release(button.ScreenPosition);
        game.Wait(0.5);
        Assert.Equal(1, count);
    }

    [Fact]
    public void TimedButton_with_text_acts_after_hold_time()
    {
        var isDone = false;
        var button = new TimedButton(completed: () => isDone = true, seconds: 1) { Text = "Forget all of it" }.At(Anchor.Middle);
        game.Add(new Canvas { button });
        game.Step();
        game.Game.Input.Press(button.ScreenPosition);
        game.Wait(1.2);
        Assert.True(isDone);
    }

    /// <summary>Pulling away from a button cancels it. This one may delete a child's progress.</summary>
    [Fact]
    public void TimedButton_does_not_act_after_finger_has_left()
    {
        var isDone = false;
        var button = new TimedButton("trash", () => isDone = true, 1).At(Anchor.Middle);
        game.Add(new Canvas { button });
        game.Step();
        game.Game.Input.Press(button.ScreenPosition);
        game.Wait(0.5);
        game.Game.Input.Move(button.ScreenPosition + new System.Numerics.Vector2(300, 0));
        game.Wait(1);
        Assert.False(isDone);
    }

    [Fact]
    public void TimedButton_without_reset_acts_only_once()
    {
        var count = 0;
        var button = new TimedButton("trash", () => count++, 0.5) { ResetsOnEnd = false }.At(Anchor.Middle);
        game.Add(new Canvas { button });
        for (var i = 0; i < 2; i++)
        {
            game.Step();
            game.Game.Input.Press(button.ScreenPosition);
            game.Wait(0.7);
            game.Game.Input.Release(button.ScreenPosition);
        }
        game.RunOnMainThread(() => button.GameObject.Active = false);
        Assert.Equal((1, 1f), (count, button.Progress));
    }

    [Fact]
    public void SmartTimer_continues_from_stored_time_and_skips_suspension()
    {
        using var manager = new SmartTimerManager(game.Game);
        var timer = new SmartTimer(game.Game.Clock, "beach_1", 30);
        manager.Register(timer);
        Assert.Equal(0, timer.ElapsedTime);
        timer.Start();
        game.Step(20, 0.25);
        Assert.Equal(35, timer.ElapsedTime, 0.001);
        game.Game.SetSuspended(true);
        game.Step(4, 0.25);
        game.Game.SetSuspended(false);
        game.Step(8, 0.25);
        Assert.Equal(37, timer.ElapsedTime, 0.001);
        timer.Stop();
        Assert.Equal(0, timer.ElapsedTime);
        timer.Start();
        Assert.Equal(35, timer.ElapsedTime, 0.001);
    }
}
