using System.Numerics;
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

    [Fact]
    public void AMovableKeepsToItsAxesAndItsBounds()
    {
        var movable = new Movable { MoveAxisY = false, MoveBounds = new(-2, -2, 2, 2) };
        game.Add(new Thing("Boat", new TouchArea(), movable));
        var (moves, ends) = (0, new List<Vector2>());
        movable.Move += _ => moves++;
        movable.MoveEnd += ends.Add;
        game.Do(() => movable.SetTarget(new(9, 9)));
        game.Wait(1);
        Assert.Equal((new Vector2(2, 0), 0, 0), (movable.Thing.Position, moves, ends.Count));
        Assert.False(movable.Moving);
        game.Do(() => movable.SetTarget(new(-1, 0), true));
        game.Wait(1);
        Assert.Equal([new(-1, 0)], ends);
        Assert.InRange(moves, 10, 60);
    }

    [Fact]
    public void ALocalTargetAndHomeTravelWithTheParent()
    {
        var movable = new Movable();
        var parent = game.Add(new Thing("Ship") { new Thing("Boat", new TouchArea(), movable) });
        game.Do(() => movable.SetOrigin(new(0, 1)));
        game.Do(() => movable.SetTargetLocal(new(1, 0)));
        game.Step(5);
        parent.Position = new(5, 5);
        game.Wait(1);
        Assert.Equal(new(6, 5), movable.Thing.WorldPosition);
        game.Do(() => movable.ResetToOrigin());
        game.Wait(1);
        Assert.Equal(new(5, 6), movable.Thing.WorldPosition);
    }

    /// <summary>The one with the longest word decides, as long as it is that long.</summary>
    [Fact]
    public void WordsSideBySideAreOfOneSize()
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
    public void WhatAProductAddsComesToItsCorners()
    {
        var (corner, edge) = (new Row(name: "Corner") { new Label("menu") }, new Row(name: "Edge"));
        game.Game.Services.Bind(new SceneCustomElement(Anchor.TopRight, () => new Label("last")));
        game.Game.Services.Bind(new SceneCustomElement(Anchor.TopRight, () => new Label("first")) { SiblingIndex = 0 });
        game.Game.Services.Bind(new SceneCustomElement(Anchor.Middle, () => new Label("nowhere")));
        game.Add(new Canvas("Canvas") { corner, edge }.With(new SceneCustomizationContainer((Anchor.TopRight, corner), (Anchor.Bottom, edge))));
        game.Step(2);
        Assert.Equal("first menu last", string.Join(' ', corner.Elements.Cast<Label>().Select(label => label.Text)));
        Assert.Empty(edge.Elements);
    }

    [Fact]
    public void AButtonWithoutAHoldingTimeActsAtOnceAndOnlyOnce()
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
    public void AListThatIsLetGoComesToRestAtItsNearestElement()
    {
        var items = Enumerable.Range(0, 5).Select(number => new Group($"{number}").Sized(200, 100)).ToArray();
        var snapping = new Snapping();
        var area = new ScrollArea(new Row(20).Padded(200, 0).Holding(items), sideways: true, bar: false);
        game.Add(new Canvas { new Group("Window") { area.With(snapping) }.Sized(600, 100).At(Anchor.Middle) });
        game.Wait(0.5);
        Assert.Equal((0, "0"), (MathF.Round(area.Offset), snapping.Nearest!.Thing.Name));
        area.Offset = 240;
        game.Wait(1);
        Assert.Equal((220, "1"), (MathF.Round(area.Offset), snapping.Nearest!.Thing.Name));
        game.Do(() => snapping.SnapTo(items[4]));
        game.Wait(1.5);
        Assert.Equal((880, "4"), (MathF.Round(area.Offset), snapping.Nearest!.Thing.Name));
        game.Drag(new(500, 360), new(640, 360), 5);
        game.Wait(2);
        Assert.Equal((220, "1"), (MathF.Round(area.Offset), snapping.Nearest!.Thing.Name));
    }

    [Fact]
    public void AButtonThatIsHeldCanHaveWords()
    {
        var isDone = false;
        var button = new TimedButton(completed: () => isDone = true, seconds: 1) { Text = "Forget all of it" }.At(Anchor.Middle);
        game.Add(new Canvas { button });
        game.Step();
        game.Game.Input.Press(button.ScreenPosition);
        game.Wait(1.2);
        Assert.True(isDone);
    }

    [Theory]
    [InlineData(TextAlign.Left, 0, 120)]
    [InlineData(TextAlign.Middle, 40, 160)]
    [InlineData(TextAlign.Right, 80, 200)]
    public void ALineIsAsLongAsItsWordsAndFollowsThem(TextAlign align, float left, float right)
    {
        var label = new Label("Hello") { Align = align };
        game.Add(new Canvas { label.With(new Underliner { LengthScale = 120 / 60f }) });
        // Letters of a size in which the word is 60 wide.
        label.FontSize *= 60 / label.PreferredWidth;
        label.Size = new Vector2(200, 40);
        game.Step();
        var line = label.Elements.Single();
        Assert.Equal(left, line.AnchorMin.X * 200 + line.OffsetMin.X, 3.5);
        Assert.Equal(right - left, line.Width, 2.5);
        Assert.Equal((1, 2), (line.OffsetMin.Y, line.OffsetMax.Y));
        label.Text = "Hello, hello";
        game.Step();
        Assert.True(line.Width > 200);
    }

    [Fact]
    public void CellsAreAsLargeAsTheirGridAllows()
    {
        var grid = new Grid(3, 15) { Padding = new(10, 0, 20, 0) }.With(new GridLayoutDynamic { AspectRatioFactor = 1.5f }).Sized(330, 300);
        for (var i = 0; i < 4; i++) grid.Add(new Image());
        game.Add(new Canvas { grid });
        game.Step();
        Assert.Equal(new Vector2(85, 127.5f), grid.CellSize);
        game.Step();
        Assert.Equal(85, grid.Elements.First().Width);
    }

    [Fact]
    public void LettersAreAsLargeAsTheLongestWordAllows()
    {
        Label[] labels = [new("Pawn"), new("Knighted"), new("Grasshoppe")];
        foreach (var label in labels) label.Size = new Vector2(200, 40);
        game.Add(new Canvas("Canvas").Holding(labels).With(new TextFontSizeUnifier(labels)));
        game.Step();
        Assert.All(labels, label => Assert.Equal(20, label.FontSize));
    }

    [Fact]
    public void AnElementStretchesWithWhatIsAboveIt()
    {
        var inner = new Image().Sized(64, 16).At(Anchor.TopLeft, 16, 8);
        var outer = new Group { inner }.Sized(128, 64);
        game.Add(new Canvas { outer });
        game.Step();
        game.Do(() => inner.AnchorsToCorners());
        Assert.Equal((new Vector2(0.125f, 0.625f), new Vector2(0.625f, 0.875f)), (inner.AnchorMin, inner.AnchorMax));
        Assert.Equal(new Vector2(64, 16), inner.Size);
        outer.Size = new Vector2(256, 64);
        Assert.Equal(new Vector2(128, 16), inner.Size);
    }

    [Fact]
    public void ABackgroundLeavesNoEdgeBareOnWideScreens()
    {
        var image = new Image("panel").Sized(100, 100).With(new StretchImageOnWideScreens());
        game.Add(new Canvas { image });
        game.Step();
        Assert.True(image.KeepsShape);
        game.Game.Display.Resize(2340, 1080);
        game.Step();
        Assert.Equal((false, 1560), (image.KeepsShape, image.Width));
    }

    [Fact]
    public void AThingIsGoneWhenItsTimeIsOver()
    {
        var ends = 0;
        var thing = game.Add(new Thing("Sparkle", new TimedAutodestroy(0.5) { OnDestroy = () => ends++ }));
        game.Wait(0.45);
        Assert.True(thing.IsAlive);
        game.Wait(0.15);
        Assert.Equal((false, 1), (thing.IsAlive, ends));
    }

    [Fact]
    public void StopwatchesGoOnFromWhatWasStoredAndRestWhileTheGameIsAway()
    {
        using var manager = new SmartTimerManager(game.Game);
        var timer = new SmartTimer(game.Game.Clock, "beach_1", 30);
        manager.Register(timer);
        Assert.Equal(0, timer.ElapsedTime);
        timer.Start();
        game.Step(20, 0.25);
        Assert.Equal(35, timer.ElapsedTime, 0.001);
        game.Game.SetPaused(true);
        game.Step(4, 0.25);
        game.Game.SetPaused(false);
        game.Step(8, 0.25);
        Assert.Equal(37, timer.ElapsedTime, 0.001);
        timer.Stop();
        Assert.Equal(0, timer.ElapsedTime);
        timer.Start();
        Assert.Equal(35, timer.ElapsedTime, 0.001);
    }

    [Fact]
    public void WhatPlaysCanBeBroughtToItsEnd()
    {
        var owner = game.Add(new TouchArea());
        var actions = new ActionManager(owner);
        var said = new List<string>();
        game.Do(() => actions.Add(() => owner.Thing.Move(new(4, 0), 1), () => owner.Thing.Position = new(4, 0)));
        game.Do(() => actions.Add(async () => await Seconds(0.2), () => said.Add("short")));
        game.Do(() => actions.Add(async () => await Seconds(5), () => said.Add("long")));
        game.Wait(0.5);
        Assert.Equal((2, "short"), (actions.Count, string.Join(" ", said)));
        game.Do(actions.ToTheEnd);
        Assert.Equal((0, "short long", new Vector2(4, 0)), (actions.Count, string.Join(" ", said), owner.Thing.Position));
        game.Wait(1);
        Assert.Equal(new(4, 0), owner.Thing.Position);
    }
}
