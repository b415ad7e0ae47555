using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>The hand gives a hint when the player does nothing for a while.</summary>
public sealed class IdleHintTests : IDisposable
{
    private readonly BeachPlayer child = new();

    private TestGame Game => child.Game;

    private Sprite Hand => Game.Game.Scenes.Active!.Find<TutoHand>()!.GameObject.Get<Sprite>();

    public void Dispose()
    {
        Game.ExpectNoFailures();
        child.Dispose();
    }

    [Fact]
    public void Hand_appears_after_eight_seconds_and_hides_on_tap()
    {
        // This move ends the first lesson.
        child.Walk("9,17");
        Game.Wait(7.3);
        Assert.Equal(0, Hand.Opacity);
        Game.Wait(1.2);
        Assert.Equal(1, Hand.Opacity);
        Game.SavePicture("hand-1");
        Game.Game.Input.Press(new Vector2(640, 100));
        Game.Wait(0.2);
        Assert.Equal(0, Hand.Opacity);
        Game.Game.Input.Release(new Vector2(640, 100));
        Game.Wait(7);
        Assert.Equal(0, Hand.Opacity);
    }

    /// <summary>A child holds the tablet with a thumb on the screen.</summary>
    [Fact]
    public void Hand_appears_although_finger_rests_on_screen()
    {
        child.Walk("9,17");
        Game.Game.Input.Press(new Vector2(4, 4), finger: 1);
        Game.Wait(8.5);
        Assert.Equal(1, Hand.Opacity);
    }

    /// <summary>A young child needs long to drag a piece from the bar. The hand must not cover it.</summary>
    [Fact]
    public void Hand_stays_hidden_while_piece_is_dragged()
    {
        child.Walk("9,17");
        var seat = Game.Game.Input.Find("k")!.Value;
        Game.Game.Input.Press(seat, finger: 1);
        Game.Game.Input.Move(seat - new Vector2(0, 200), finger: 1);
        Game.Wait(8.5);
        Assert.Equal(0, Hand.Opacity);
    }

    /// <summary>The celebration of a crown disables the hint until the player can go on.</summary>
    [Fact]
    public void Disabled_hint_is_hidden_and_starts_anew()
    {
        child.Walk("9,17");
        Game.Until(() => Hand.Opacity == 1, 10);
        var hint = child.Scene.Find<IdleHint>()!;
        Game.RunOnMainThread(() => hint.Enabled = false);
        Assert.Equal(0, Hand.Opacity);
        Game.RunOnMainThread(() => hint.Enabled = true);
        Game.Wait(7.5);
        Assert.Equal(0, Hand.Opacity);
    }

    /// <summary>The hint is enabled again during the first lesson, which moves the same hand.</summary>
    [Fact]
    public void Enabled_hint_leaves_hand_to_running_lesson()
    {
        var hint = child.Scene.Find<IdleHint>()!;
        Game.Until(() => Hand.Opacity == 1);
        var place = Hand.GameObject.WorldPosition;
        Game.RunOnMainThread(() => hint.Enabled = false);
        Game.RunOnMainThread(() => hint.Enabled = true);
        for (var frames = 0; frames < 600; frames++)
        {
            Game.Step();
            Assert.Equal(place, Hand.GameObject.WorldPosition);
        }
    }

    /// <summary>Many touchpads report a tap as a press and a release at the same moment.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void Hand_appears_sooner_after_repeated_taps_on_same_spot(int frames)
    {
        child.Walk("9,17");
        for (var touches = 0; touches < 3; touches++)
        {
            Game.Wait(1);
            Game.Game.Input.Press(new Vector2(640, 100));
            Game.Step(frames);
            Game.Game.Input.Release(new Vector2(640, 100));
        }
        Game.Wait(2.5);
        Assert.Equal(1, Hand.Opacity);
        Game.Tap(new Vector2(300, 400));
        Game.Wait(7);
        Assert.Equal(0, Hand.Opacity);
    }

    [Theory]
    [InlineData("8,16")]
    [InlineData("13,15")]
    [InlineData("26,11")]
    [InlineData("18,9")]
    [InlineData("10,2")]
    public void Hand_covers_neither_its_target_nor_king(string from)
    {
        child.PlacePieceAt(from);
        var place = Game.Game.Scenes.All<HintFinder>().Single().FindNextTouch()!.Value;
        Game.Until(() => Hand.Opacity == 1);
        // Wait until the hand has moved there.
        Game.Wait(0.65);
        Game.SavePicture("hand-" + from);
        using var with = Game.TakeSnapshot();
        Game.RunOnMainThread(() => Hand.Opacity = 0);
        using var without = Game.TakeSnapshot();
        foreach (var seen in new[] { place, child.PlayerPiece.GameObject.WorldPosition + new Vector2(0, 0.3f) })
        {
            var middle = Game.Game.Display.Camera!.ToScreen(seen);
            for (var x = -12; x <= 12; x += 4)
            {
                for (var y = -12; y <= 12; y += 4)
                    Assert.Equal(without[(int)middle.X + x, (int)middle.Y + y], with[(int)middle.X + x, (int)middle.Y + y]);
            }
        }
    }

    /// <summary>The pawn hides half of the cell in front of it. A tap on its head would only select it again.</summary>
    [Fact]
    public void Hand_in_battle_points_above_head_of_selected_piece()
    {
        using var meadow = ChapterTestData.Meadow.Open();
        meadow.PlacePieceAt("9,7");
        meadow.EnterBattle("9,6");
        var hand = meadow.Scene.Find<IdleHint>()!;
        meadow.Game.Until(() => hand.IsPointing, 20);
        meadow.Game.Wait(1.3);
        var fingertip = meadow.Scene.All<TutoHand>().Single(one => one.GameObject.Get<Sprite>().Opacity == 1).GameObject.WorldPosition;
        Assert.False(ChessUtils.IsOnHead(meadow.Battle!.Selected!.Cell, fingertip), $"The hand points at the head, at {fingertip}.");
        Assert.Equal(Cell.At(meadow.Scene.Find<HintFinder>()!.FindNextTouch()!.Value), Cell.At(fingertip));
    }

    /// <summary>
    /// The king can't go on there, so the hand points at the rook in the piece bar. There is no room for the hand below it.
    /// </summary>
    [Fact]
    public void Hand_is_fully_visible_when_pointing_at_piece_bar()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("8,9");
        Game.Wait(7.7);
        Game.SavePicture("hand-bar");
        Assert.Equal(1, Hand.Opacity);
        var wrist = Vector2.Transform(new Vector2(0, -1.8f), Matrix3x2.CreateRotation(Hand.GameObject.Rotation * MathF.PI / 180));
        var (place, view) = (Hand.GameObject.WorldPosition + wrist, Game.Game.Display.Camera!.View);
        Assert.True(view.Contains(place.X, place.Y), $"The wrist is at {place}, and {view} is seen.");
    }

    [Theory]
    [InlineData("Title", 0)]
    [InlineData("Title", 0, "language")]
    [InlineData("Versus", 0)]
    [InlineData("OpeningFilm", Opening.Timeout)]
    public void Hand_points_at_primary_button(string scene, double appears, string? tapped = null)
    {
        Game.Load(scene);
        if (tapped is not null) Game.Tap(tapped);
        ExpectHandAtPrimaryButton(tapped ?? scene, appears);
    }

    /// <summary>These sheets never close by themselves, and the game is paused behind them.</summary>
    [Theory]
    [InlineData("ending", Ending.Timeout)]
    [InlineData("crown", 0)]
    [InlineData("chapter-end", 0)]
    public void Hand_points_at_primary_button_of_sheet(string sheet, double appears)
    {
        var celebration = child.Scene.Find<CrownCelebration>()!;
        Game.RunOnMainThread(() =>
        {
            if (sheet == "ending") celebration.Finale = () => new CutsceneSheet(Ending.Play(), Ending.Timeout);
            if (sheet == "chapter-end") celebration.CelebrateEnd();
            else child.Inventory.AddItem(Game.Game.Content.Get<Item>("crown"), 1);
        });
        Game.Until(() => child.IsSheetOpen);
        ExpectHandAtPrimaryButton(sheet, appears);
    }

    /// <summary>On these screens, only a small button leads on. A new card even appears by itself.</summary>
    [Theory]
    [InlineData("New card")]
    [InlineData("Bag screen")]
    [InlineData("Shop screen")]
    [InlineData("Map")]
    public void Hand_shows_how_to_leave_screen(string name)
    {
        var screen = child.Scene.All<Sheet>(includeInactive: true).Single(sheet => sheet.GameObject.Name == name);
        Game.RunOnMainThread(() => _ = child.Scene.Services.Get<Screens>().Show(screen));
        ExpectHandAtPrimaryButton(name, 0);
    }

    /// <param name="picture">Name of the picture to save.</param>
    /// <param name="appears">Seconds until the button appears. Before that, no hand may invite the child to skip the film.</param>
    private void ExpectHandAtPrimaryButton(string picture, double appears)
    {
        Game.Wait(1);
        // A touch shows the button of a film early, in a corner.
        if (appears > 0) Game.Tap(new Vector2(640, 100));
        while (appears-- > 2)
        {
            Game.Wait(1);
            Assert.DoesNotContain(Game.Game.Scenes.All<IdleHint>(), hint => hint.IsPointing);
        }
        Game.Until(() => Game.Game.Scenes.All<IdleHint>().Any(hint => hint.IsPointing), 12);
        // Wait until the hand has moved there.
        Game.Wait(1.1);
        Game.SavePicture($"hand-{picture}");
        var hand = Game.Game.Scenes.All<TutoHand>().Single(hand => hand.GameObject.Get<Sprite>().Opacity == 1).GameObject;
        var button = Game.Game.Scenes.All<Control>().Single(control => control.IsInviting);
        Assert.InRange(Vector2.Distance(hand.WorldPosition, button.WorldCentre), 0, 0.3f);
    }
}
