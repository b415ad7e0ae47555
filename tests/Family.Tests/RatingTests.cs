using System.Text.RegularExpressions;
using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>On the way into the second chapter grown-ups are asked how they like the game. The child goes on, whatever they say.</summary>
public sealed class RatingTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private string[] Feedback => [.. fixture.Services.Received.Messages.Where(one => one.Service == "Feedback").Select(one => one.Text)];

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(720, 1280)]
    public void WhoLikesItSeesThePageForRatings(int width, int height)
    {
        using var computer = GoThroughGate(new(width, height));
        computer.Game.Save($"rating/question-{width}");
        computer.Tap("rate_yes");
        computer.PassGate();
        computer.WaitForScene("MeadowChapter");
        computer.Await(() => computer.Visitor.Page.Length > 0, "the page for ratings");
        Assert.Contains("rat", computer.Visitor.Page, StringComparison.OrdinalIgnoreCase);
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void WhatSomebodyWritesArrivesAndNobodyIsAskedTwice()
    {
        var before = Feedback.Length;
        using var computer = GoThroughGate(new(720, 1280));
        computer.Tap("rate_no");
        Assert.True(Send(computer).IsLocked);
        computer.Game.Game.Input.Type("The knight is wonderful. A longer beach would be lovely.");
        computer.Game.Wait(0.5);
        computer.Game.Save("rating/words");
        Assert.False(Send(computer).IsLocked);
        computer.Tap("rate_send");
        computer.WaitForScene("MeadowChapter");
        computer.Await(() => Feedback.Length > before, "the words");
        var told = Assert.Single(Feedback[before..]);
        Assert.StartsWith("review: The knight is wonderful. A longer beach would be lovely.", told, StringComparison.Ordinal);
        Assert.Equal(
            ["review", "app", "appVersion", "os", "deviceModel", "deviceName", "processorType", "systemMemorySize", "graphicsMemorySize",
                "graphicsDeviceName", "graphicsDeviceVendor", "graphicsDeviceVersion", "graphicsDeviceType", "TUserID"],
            Regex.Matches(told, "^(\\w+): ", RegexOptions.Multiline).Select(match => match.Groups[1].Value));
        Enter(computer);
        computer.WaitForScene("MeadowChapter");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The parent has been thanked for them.</summary>
    [Fact]
    public void WordsThatDoNotArriveAreSentAfterTheNextStart()
    {
        var before = Feedback.Length;
        using var computer = GoThroughGate();
        fixture.Services.Switches.Trouble = LocalServices.Trouble.Down;
        computer.Tap("rate_no");
        computer.Game.Game.Input.Type("More beach, please.");
        computer.Tap("rate_send");
        computer.WaitForScene("MeadowChapter");
        Assert.Equal(before, Feedback.Length);
        computer.Restart(fixture.Mend);
        computer.Await(() => Feedback.Length > before, "the words");
        Assert.StartsWith("review: More beach, please.", Feedback[^1], StringComparison.Ordinal);
    }

    /// <summary>By the cross, by Escape, and out of the words.</summary>
    [Theory]
    [InlineData("close")]
    [InlineData("")]
    [InlineData("rate_no", "close")]
    public void WhoSaysNothingLetsTheChildGoOn(params string[] touched)
    {
        var before = Feedback.Length;
        using var computer = GoThroughGate();
        foreach (var name in touched)
        {
            if (name.Length > 0) computer.Tap(name);
            else computer.Game.Press(Engine.Key.Escape);
        }
        computer.WaitForScene("MeadowChapter");
        Assert.Equal(before, Feedback.Length);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Whether there are no services at all, or only none that takes the words of parents.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhereAnAnswerLeadsNowhereNobodyIsAsked(bool isAlone)
    {
        using var computer = new FamilyComputer(pages: isAlone ? null : new ServiceAddresses { Family = fixture.Services.Addresses.Family });
        computer.WaitForBloom();
        Enter(computer);
        computer.WaitForScene("MeadowChapter");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Those who make the game hear what was answered, and in which order.</summary>
    [Fact]
    public void EveryAnswerIsTold()
    {
        using var computer = new FamilyComputer();
        computer.WaitForBloom();
        var answers = new List<RateAppDialogResult>();
        foreach (var touched in new[] { "rate_yes", "close", "rate_no close" })
        {
            computer.Game.Do(() => _ = Ask());
            foreach (var name in touched.Split(' ')) computer.Tap(name);
            computer.Game.Wait(0.5);
        }
        Assert.Equal([RateAppDialogResult.RatingRequested, RateAppDialogResult.RateSkipped, RateAppDialogResult.FeedbackSkipped], answers);
        Assert.Equal(
            ["Question Shown", "Request Review", "Question Shown", "Closed", "Question Shown", "Negative Feedback Input Box Shown", "Closed Negative Feedback"],
            computer.Game.Events.Select(told => told.Split("Rate Dialog ")).Where(parts => parts.Length == 2).Select(parts => parts[1]));

        async Task Ask() => answers.Add(await computer.Services.Get<Framework.Screens>().Ask(new RateAppDialog()));
    }

    private static Button Send(FamilyComputer computer) => computer.Game.Game.Scenes.All<Button>().Single(one => one.Thing.Name == "rate_send");

    private FamilyComputer GoThroughGate(SkiaSharp.SKSizeI? shape = null)
    {
        var computer = new FamilyComputer(fixture.Services, shape: shape);
        computer.WaitForBloom();
        Enter(computer);
        computer.WaitFor("rate_yes");
        computer.Game.Wait(1);
        return computer;
    }

    /// <summary>The child has found its way through the whole beach.</summary>
    private static void Enter(FamilyComputer computer)
    {
        var scene = computer.Game.Load("BeachChapter");
        computer.Game.Wait(1);
        var gate = scene.Find<BoardWorldTransitionerTriggeringRateApp>()!;
        var piece = scene.Services.Get<PlayerPieceSystem>().Player!.BoardPiece!;
        computer.Game.Do(() => _ = gate.OnEnter(piece, gate.Thing.FindAbove<Board>()!));
    }
}
