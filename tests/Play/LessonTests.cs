using System.Numerics;

namespace Pawnhollow.Tests;

/// <summary>Lessons, shown by the hand, start when the player needs them and end once they are learnt.</summary>
public sealed class LessonTests
{
    [Fact]
    public void First_lesson_is_shown_until_king_has_moved()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            var lessons = child.Scene.Find<TutorialManager>()!;
            var (hand, finder) = (Hand(child), child.Scene.Find<HintFinder>()!);
            Assert.IsType<TutorialMovePiece>(lessons.CurrentTuto);
            child.Game.Wait(0.8);
            Assert.Equal(0, hand.Opacity);
            child.Game.Wait(1.5);
            child.Game.SavePicture("lesson-first-step");
            Assert.Equal(1, hand.Opacity);
            // The lesson points at the same cell as an idle hint would.
            Assert.InRange(Vector2.Distance(hand.GameObject.WorldPosition, finder.FindNextTouch()!.Value), 0, 0.5f);
            child.Tap("8,15");
            child.Game.Until(() => lessons.CurrentTuto is null, 2);
            child.Game.Wait(0.2);
            Assert.Equal(0, hand.Opacity);
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder))
        {
            child.Game.Wait(2);
            Assert.Null(child.Scene.Find<TutorialManager>()!.CurrentTuto);
        }
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The lesson starts again if the player leaves its cell and comes back. While it runs, the arrow to the next goal is hidden.
    /// </summary>
    [Fact]
    public void Lesson_points_at_rook_in_bar_where_rook_is_needed()
    {
        using var child = new BeachPlayer();
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("10,9");
        child.Game.Tap("help");
        var lessons = child.Scene.Find<TutorialManager>()!;
        child.Game.Wait(1);
        child.Walk("9,9");
        Assert.IsType<TutorialRookBeach>(lessons.CurrentTuto);
        var rook = child.Scene.Find<ChessPieceMenuView>()!.GetChessPieceView("r")!;
        // The camera still moves to this board. The hand must not stay behind and point at the king's slot.
        for (var i = 0; i < 10; i++)
        {
            child.Game.Wait(0.1);
            Assert.InRange(Vector2.Distance(Hand(child).GameObject.WorldPosition, rook.Face), 0, 0.26f);
        }
        child.Game.SavePicture("lesson-rook-1");
        Assert.Empty(child.Scene.Find<BeaconSystem>()!.Beacons);
        child.Walk("10,9");
        Assert.Null(lessons.CurrentTuto);
        Assert.Equal(0, Hand(child).Opacity);
        child.Walk("9,9");
        child.Game.Wait(4.2);
        child.Game.SavePicture("lesson-rook-2");
        child.SwitchPiece("r");
        Assert.Null(lessons.CurrentTuto);
        child.Game.Wait(0.6);
        Assert.Single(child.Scene.Find<BeaconSystem>()!.Beacons);
        // Back again, to a place where the king is needed.
        child.Walk("5,9 5,6 2,6 2,5 2,4");
        Assert.IsType<TutorialKingBeach>(lessons.CurrentTuto);
        child.Game.Wait(10);
        child.Game.SavePicture("lesson-king");
        child.SwitchPiece("k");
        Assert.NotNull(lessons.CurrentTuto);
        child.Game.Wait(0.6);
        Assert.Single(child.Scene.Find<BeaconSystem>()!.Beacons);
        child.Game.Until(() => child.Scene.Find<IdleHint>()!.IsPointing, 9);
        child.Walk("3,3");
        Assert.Null(lessons.CurrentTuto);
        child.Game.ExpectNoFailures();
    }

    /// <summary>A quick player arrives while the freed rook is still flying into the piece bar.</summary>
    [Fact]
    public void Rook_lesson_starts_for_quick_player_too()
    {
        using var child = new BeachPlayer();
        foreach (var board in BeachPlayer.Boards.Take(5)) board(child);
        Assert.IsType<TutorialRookBeach>(child.Scene.Find<TutorialManager>()!.CurrentTuto);
        child.Game.Wait(1.5);
        child.Game.SavePicture("lesson-rook-quick");
        child.Game.ExpectNoFailures();
    }

    /// <summary>On top of the bag or the map, the hand would point at the wrong thing.</summary>
    [Theory]
    [InlineData("bag")]
    [InlineData("map")]
    public void Lesson_hand_is_hidden_while_bag_or_map_is_open(string button)
    {
        using var child = new BeachPlayer();
        var place = Hand(child).GameObject.FindAbove<Canvas>()!;
        child.Game.Until(() => Hand(child).Opacity == 1);
        child.Game.Tap(button);
        child.Game.Wait(1);
        Assert.Equal(0, place.Opacity);
        child.Game.Press(Key.Escape);
        child.Game.Wait(1);
        Assert.Equal(1, place.Opacity);
        child.Game.ExpectNoFailures();
    }

    /// <summary>The player stands where the rook is needed, and has not learnt to switch yet.</summary>
    [Fact]
    public void Unfinished_lesson_continues_after_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("rook"), 1));
            child.PlacePieceAt("10,9");
            child.Walk("9,9");
            Assert.IsType<TutorialRookBeach>(child.Scene.Find<TutorialManager>()!.CurrentTuto);
        }
        using (var child = new BeachPlayer(folder))
        {
            child.Game.Wait(0.5);
            Assert.IsType<TutorialRookBeach>(child.Scene.Find<TutorialManager>()!.CurrentTuto);
            var rook = child.Scene.Find<ChessPieceMenuView>()!.GetChessPieceView("r")!;
            Assert.InRange(Vector2.Distance(Hand(child).GameObject.WorldPosition, rook.Face), 0, 0.5f);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Switching to the king completes the lesson, even if the game ends before the next step.</summary>
    [Fact]
    public void Lesson_completed_just_before_exit_is_not_repeated()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("rook"), 1));
            child.PlacePieceAt("2,6");
            child.SwitchPiece("r");
            child.Walk("2,5 2,4");
            Assert.IsType<TutorialKingBeach>(child.Scene.Find<TutorialManager>()!.CurrentTuto);
            child.SwitchPiece("k");
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder)) Assert.True(child.Scene.Find<TutorialKingBeach>()!.IsComplete);
        Directory.Delete(folder, true);
    }

    private static Sprite Hand(ChapterDriver child) => child.Scene.Find<TutoHand>()!.GameObject.Get<Sprite>();
}
