using Pawnhollow.ChessEngine;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A match shows each check, and says why it has ended.</summary>
public sealed class MatchEndTests
{
    private const string Mate = "6k1/5ppp/8/8/8/8/8/R6K w - - 0 1";

    /// <summary>Two players sit side by side or opposite each other. Then everything is upside down for black.</summary>
    [Theory]
    [InlineData(1280, 720, true, "6k1/5pp1/8/6N1/8/8/8/K6Q w - - 0 1", "h1h7", "g8f8")]
    [InlineData(1280, 720, false, "6k1/5pp1/8/6N1/8/8/8/K6Q w - - 0 1", "h1h7", "g8f8")]
    [InlineData(720, 1280, false, "rnbqkbnr/ppppp1pp/5p2/8/4P3/8/PPPP1PPP/RNBQKBNR w KQkq - 0 1", "d1h5", "g7g6")]
    [InlineData(720, 1280, true, "k7/8/8/8/8/6p1/8/7K b - - 0 1", "g3g2", "h1g1")]
    [InlineData(1280, 720, true, "4k3/8/8/8/8/8/r3P3/4K3 b - - 0 1", "a2a1", "e1f2")]
    public void Check_is_shown_until_next_move(int width, int height, bool isSideBySide, string position, string check, string answer)
    {
        using var player = new MatchPlayer(width, height);
        player.Begin();
        player.Settings.IsPlayersOnSameSide = isSideBySide;
        player.BeginFrom(position);
        player.Move(check);
        player.UntilTurn();
        player.Game.Wait(0.5);
        var king = player.View.Pieces.Single(piece => piece.Body.Mood == Mood.Check);
        // In each of these positions only one piece can answer. It is marked, too.
        Assert.Equal([king.Body.Cell, player.View.CellOf(BoardHelper.SquareIndexFromName(answer))], MarkedCells(player));

        var scene = player.Game.Game.Scenes.Active!;
        var paper = scene.Find<ChessPieceBubble>()!.GameObject.Child("Paper")!.Get<Sprite>().WorldBounds;
        Assert.True(paper.Left >= 0 && paper.Right <= 8 && player.Game.Game.Display.Camera!.View.Contains(paper), $"{paper} is not completely visible.");
        var (place, up) = (king.GameObject.WorldPosition, player.View.IsUpsideDown ? -1 : 1);
        var face = SKRect.Create(place.X - 0.35f, place.Y + (up > 0 ? 0 : -0.8f), 0.7f, 0.8f);
        Assert.False(paper.IntersectsWith(face), $"{paper} covers the king at {place}.");

        player.Move(answer);
        player.UntilTurn();
        Assert.Empty(MarkedCells(player));
        Assert.Null(scene.Find<ChessPieceBubble>());
    }

    /// <summary>Without a pause, the weakest rival would move before the player has read the bubble.</summary>
    [Fact]
    public void Rival_in_check_answers_after_player_has_seen_it()
    {
        using var player = new MatchPlayer();
        player.Begin("rival-pawn");
        player.BeginFrom("6k1/5pp1/8/6N1/8/8/8/K6Q w - - 0 1");
        player.Move("h1h7");
        player.Game.Until(() => player.Game.Game.Scenes.Active!.Find<ChessPieceBubble>() is not null);
        player.Game.Wait(0.9);
        Assert.Single(player.Match.Board!.AllGameMoves);
        Assert.Single(MarkedCells(player));
        player.UntilTurn();
        Assert.Equal(2, player.Match.Board.AllGameMoves.Count);
    }

    /// <summary>A tap within 1.6 seconds after the last move does not close the final position: it was meant for the board.</summary>
    [Theory]
    [InlineData(true, 2.2, 4.5)]
    [InlineData(false, 5.5, 9)]
    public void Checkmate_stays_visible_until_tap_or_timeout(bool isTapped, double visibleFor, double endsWithin)
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.BeginFrom(Mate);
        player.Move("a1a8");
        player.Game.Until(() => player.Match.Result is not null);
        var start = player.Game.Game.Clock.Time;
        player.Game.Wait(0.5);
        if (isTapped) player.Game.Tap(new Cell(3, 3));
        player.Game.Wait(visibleFor - 0.5);
        player.ExpectBoardShowsPosition();
        Assert.Equal(player.View.PieceOn(56), Assert.Single(player.View.Pieces, piece => piece.IsChosen));
        Assert.Equal([player.View.PieceOn(62)!.Body.Cell], MarkedCells(player));
        if (isTapped) player.Game.Tap(new Cell(3, 3));
        player.Game.Until(() => player.Game.Game.Scenes.Active!.All<Label>().Any(label => label.Text == "Checkmate!"));
        Assert.InRange(player.Game.Game.Clock.Time - start, visibleFor, endsWithin);
    }

    [Theory]
    [InlineData("7k/8/6K1/8/8/8/5Q2/8 w - - 0 1", "f2f7", "No piece can move, but the king is safe.")]
    [InlineData("6k1/8/8/8/8/8/8/K6R w - - 0 1", "h1h2 g8g7 h2h1 g7g8 h1h2 g8g7 h2h1 g7g8", "The pieces stood the same way three times.")]
    [InlineData("8/8/8/8/8/5k2/6n1/5K1B w - - 0 1", "h1g2", "There are too few pieces left to win.")]
    [InlineData("7k/8/6K1/8/8/8/5Q2/8 w - - 99 80", "f2f6", "50 moves: no piece taken, no pawn moved.")]
    public void Draw_says_why(string position, string moves, string reason)
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.BeginFrom(position);
        player.Move(moves.Split(' '));
        player.Game.Until(() => player.Game.Game.Input.Find("retry") is not null);
        Assert.Contains(player.Game.Game.Scenes.Active!.All<Label>(), label => label.Text == reason);
    }

    [Fact]
    public void Setup_screen_plays_soft_music_that_ends_with_start()
    {
        using var player = new MatchPlayer();
        Assert.InRange(Volume(), 0.1f, 0.3f);
        player.Begin();
        Assert.Equal(0, Volume());
        player.Game.Tap("menu");
        player.Game.Wait(0.6);
        player.Game.Tap("choose");
        player.Game.Wait(0.6);
        player.Game.Tap("choose");
        player.Game.Wait(2);
        Assert.InRange(Volume(), 0.1f, 0.3f);

        float Volume() => player.Game.PlayedSounds.Where(sound => sound is { Sound.Name: "music/title", HasEnded: false }).Sum(sound => sound.Volume);
    }

    private static IEnumerable<Cell> MarkedCells(MatchPlayer player) =>
        player.Game.Game.Scenes.Active!.Find<CheckHighlightController>()!.GameObject.AllBelow<BoardSpriteRenderer>()
            .Select(marker => Cell.At(marker.GameObject.WorldPosition));
}
