using System.Numerics;
using System.Text.RegularExpressions;
using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Before the second chapter, adults are asked how they like the game. The child plays on, whatever they answer.</summary>
public sealed class RatingTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private string[] Feedback => [.. fixture.Services.Received.Messages.Where(one => one.Service == "Feedback").Select(one => one.Text)];

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(720, 1280)]
    public void Positive_rating_opens_rating_page(int width, int height)
    {
        using var device = OpenRatingDialog(new(width, height));
        device.Game.SavePicture($"rating/question-{width}");
        device.Tap("Rating.Yes");
        device.PassGate();
        device.WaitForScene("MeadowChapter");
        device.WaitUntil(() => device.BrowserDriver.Page.Length > 0, "the page for ratings");
        Assert.Contains("rat", device.BrowserDriver.Page, StringComparison.OrdinalIgnoreCase);
        device.Game.ExpectNoFailures();
    }

    [Fact]
    public void Feedback_is_sent_and_rating_is_asked_only_once()
    {
        var before = Feedback.Length;
        using var device = OpenRatingDialog(new(720, 1280));
        device.Tap("Rating.No");
        device.PassGate();
        Assert.True(SendButton(device).IsLocked);
        device.Game.Game.Input.Type("The knight is wonderful. A longer beach would be lovely.");
        device.Game.Wait(0.5);
        device.Game.SavePicture("rating/words");
        Assert.False(SendButton(device).IsLocked);
        device.Tap("Rating.Send");
        device.WaitForScene("MeadowChapter");
        device.WaitUntil(() => Feedback.Length > before, "the words");
        var told = Assert.Single(Feedback[before..]);
        Assert.StartsWith("review: The knight is wonderful. A longer beach would be lovely.", told, StringComparison.Ordinal);
        Assert.Equal(
            ["review", "app", "appVersion", "os", "deviceModel", "deviceName", "processorType", "systemMemorySize", "graphicsMemorySize",
                "graphicsDeviceName", "graphicsDeviceVendor", "graphicsDeviceVersion", "graphicsDeviceType", "TUserID"],
            Regex.Matches(told, "^(\\w+): ", RegexOptions.Multiline).Select(match => match.Groups[1].Value));
        EnterGate(device);
        device.WaitForScene("MeadowChapter");
        device.Game.ExpectNoFailures();
    }

    /// <summary>
    /// On a touch screen, the dialog makes room for the on-screen keyboard. On a laptop that has both a mouse and a touch screen, it stays
    /// where it is, so that neither "Send" nor the text leaves the finger.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Feedback_is_sent_by_finger_after_touching_text_twice(bool hasMouse)
    {
        var before = Feedback.Length;
        using var device = OpenRatingDialog();
        if (hasMouse) device.Tap("Rating.No");
        else Tap(device.Game.FindDrawn("Rating.No"));
        device.PassGate();
        device.Game.Game.Input.Type("More beach");
        device.Game.Wait(0.5);
        Assert.Equal(hasMouse, device.Game.FindDrawn("Rating.Send").Y > 450);
        var text = device.Game.FindDrawn("words");
        Tap(text);
        Tap(text);
        device.Game.Press(Engine.Key.End);
        device.Game.Game.Input.Type(", please.");
        device.Game.Wait(0.5);
        device.Game.SavePicture($"rating/finger-{hasMouse}");
        Tap(device.Game.FindDrawn("Rating.Send"));
        device.Game.Until(() => device.Scene == "MeadowChapter");
        device.WaitUntil(() => Feedback.Length > before, "the words");
        Assert.StartsWith("review: More beach, please.", Feedback[^1], StringComparison.Ordinal);

        void Tap(Vector2 place)
        {
            device.Game.Game.Input.Press(place, 1);
            device.Game.Wait(0.15);
            device.Game.Game.Input.Release(place, 1);
            device.Game.Wait(0.5);
        }
    }

    /// <summary>The parent sends a text without a network, and closes the window at once. The text must not get lost.</summary>
    [Fact]
    public void Unsent_feedback_is_sent_after_next_start()
    {
        var before = Feedback.Length;
        using var device = OpenRatingDialog();
        fixture.Services.FaultInjection.FaultMode = LocalServices.FaultMode.ConnectionDropped;
        device.Tap("Rating.No");
        device.PassGate();
        device.Game.Game.Input.Type("More beach, please.");
        device.Tap("Rating.Send");
        Assert.Equal(before, Feedback.Length);
        device.Restart(fixture.ResetFaults);
        device.WaitUntil(() => Feedback.Length > before, "the words");
        Assert.StartsWith("review: More beach, please.", Feedback[^1], StringComparison.Ordinal);
    }

    /// <summary>Closes the dialog with its close button or Escape, or the gate before the text input.</summary>
    [Theory]
    [InlineData("close")]
    [InlineData("")]
    [InlineData("Rating.No", "close")]
    public void Closed_rating_dialog_sends_nothing_and_play_continues(params string[] touched)
    {
        var before = Feedback.Length;
        using var device = OpenRatingDialog();
        foreach (var name in touched)
        {
            if (name.Length > 0) device.Tap(name);
            else device.Game.Press(Engine.Key.Escape);
        }
        device.WaitForScene("MeadowChapter");
        Assert.Equal(before, Feedback.Length);
        device.Game.ExpectNoFailures();
    }

    /// <summary>Either there are no services at all, or none that accepts feedback.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rating_dialog_is_skipped_without_feedback_service(bool isAlone)
    {
        using var device = new FamilyTestDevice(pages: isAlone ? null : new ServiceAddresses { Family = fixture.Services.Addresses.Family });
        device.WaitUntilLoaded();
        EnterGate(device);
        device.WaitForScene("MeadowChapter");
        device.Game.ExpectNoFailures();
    }

    [Fact]
    public void Analytics_records_every_rating_answer()
    {
        using var device = new FamilyTestDevice();
        device.WaitUntilLoaded();
        var answers = new List<RateAppDialogResult>();
        foreach (var touched in new[] { "Rating.Yes", "close", "Rating.No gate close" })
        {
            device.Game.RunOnMainThread(() => _ = Ask());
            foreach (var name in touched.Split(' '))
            {
                if (name == "gate") device.PassGate();
                else device.Tap(name);
            }
            device.Game.Wait(0.5);
        }
        Assert.Equal([RateAppDialogResult.RatingRequested, RateAppDialogResult.RateSkipped, RateAppDialogResult.FeedbackSkipped], answers);
        Assert.Equal(
            ["Question Shown", "Request Review", "Question Shown", "Closed", "Question Shown", "Negative Feedback Input Box Shown", "Closed Negative Feedback"],
            device.Game.Events.Select(told => told.Split("Rate Dialog ")).Where(parts => parts.Length == 2).Select(parts => parts[1]));

        async Task Ask() => answers.Add(await device.Services.Get<Framework.Screens>().Ask(new RateAppDialog()));
    }

    private static Button SendButton(FamilyTestDevice device) => device.Game.Game.Scenes.All<Button>().Single(one => one.GameObject.Name == "Rating.Send");

    private FamilyTestDevice OpenRatingDialog(SkiaSharp.SKSizeI? shape = null)
    {
        var device = new FamilyTestDevice(fixture.Services, shape: shape);
        device.WaitUntilLoaded();
        EnterGate(device);
        device.WaitFor("Rating.Yes");
        device.Game.Wait(1);
        return device;
    }

    /// <summary>Enters the gate at the end of the beach chapter.</summary>
    private static void EnterGate(FamilyTestDevice device)
    {
        var scene = device.Game.Load("BeachChapter");
        device.Game.Wait(1);
        var gate = scene.Find<BoardWorldTransitionerTriggeringRateApp>()!;
        var piece = scene.Services.Get<PlayerPieceSystem>().Player!.BoardPiece!;
        device.Game.RunOnMainThread(() => _ = gate.OnEnter(piece, gate.GameObject.FindAbove<Board>()!));
    }
}
