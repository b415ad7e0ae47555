/*
 * Plays matches through MultiplayerController with scripted players and compares the events it
 * raises. The constructor subscribes to the events and turns each one into a word in one shared
 * list, so the order of the words is the order of the events. Begin adds two Scripted players and
 * starts the match on the main thread; the tests then let game time pass and read the list. A
 * player whose script has run out keeps the match waiting.
 */
using Pawnhollow.ChessEngine;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A match without rendering, between players with scripted moves.</summary>
public sealed class MatchTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly MultiplayerController match;
    private readonly List<string> events = [];

    public MatchTests()
    {
        match = game.Add(new MultiplayerController());
        match.MatchStarted += _ => Note("start");
        match.MoveMade += played => Note(played.Move.ToString());
        match.PlayerSwitched += board => Note(board.IsWhiteToMove ? "white" : "black");
        match.MatchEnded += winner => Note($"end {winner}");
        match.MatchCanceled += _ => events.Add("cancel");
        match.MatchFailed += () => events.Add("failed");
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// A move that ends the match is followed by no switch of player, so "black" is missing there
    /// and White's second move h8h7 is never played. In the positions with 99 half-moves on the
    /// clock the next move makes 100: a1a2 is a draw, but a1a8 is mate and White wins.
    /// </summary>
    [Theory]
    [InlineData("e7e8=q h8h7", "7k/4P3/6K1/8/8/8/8/8 w - - 0 1", "start e7e8=q end White")]
    [InlineData("f7f6", "7k/5Q2/8/6K1/8/8/8/8 w - - 0 1", "start f7f6 black h8h7 white")]
    // Checkmate takes precedence over the fifty-move rule.
    [InlineData("a1a8", "7k/8/6K1/8/8/8/8/R7 w - - 99 80", "start a1a8 end White")]
    [InlineData("a1a2", "7k/8/6K1/8/8/8/8/R7 w - - 99 80", "start a1a2 end Draw")]
    // Two kings alone are a draw by insufficient material.
    [InlineData("a1b1", "7k/8/8/8/8/8/8/Kr6 w - - 0 1", "start a1b1 end Draw")]
    // A player without a legal move is not asked for one.
    [InlineData("", "7k/5Q2/6K1/8/8/8/8/8 b - - 0 1", "start end Draw")]
    public void Match_ends_by_chess_rules(string whiteMoves, string fen, string expected)
    {
        // Black gets the same script in each case, but is asked for the move just where f7f6 gives
        // check without mate.
        Begin(fen, whiteMoves, "h8h7");
        game.Wait(0.5);
        Assert.Equal(expected, string.Join(' ', events));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Stopped_match_is_cancelled_without_winner()
    {
        Begin(FenUtility.StartPosition, "e2e4", "");
        game.Wait(0.5);
        // Black has an empty script, so the match is stopped while it waits for a move.
        game.RunOnMainThread(match.StopMatch);
        game.Wait(0.5);
        Assert.Equal("start e2e4 black cancel", string.Join(' ', events));
        Begin(FenUtility.StartPosition, "", "");
        game.RunOnMainThread(() => match.ForceMatchEnd(Winner.Black));
        game.Wait(0.1);
        Assert.Equal("end Black", events[^1]);
        // No move was played, yet White is now to move and in check: a forced win for Black leaves
        // a board on which the loser is attacked.
        Assert.Equal((true, true), (match.Board!.IsWhiteToMove, match.Board.IsInCheck()));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Match_waits_while_clock_is_paused()
    {
        using (game.Game.Clock.Pause())
        {
            Begin(FenUtility.StartPosition, "e2e4", "");
            game.Wait(0.5);
            Assert.Equal(["start"], events);
        }
        game.Wait(0.5);
        Assert.Contains("e2e4", events);
    }

    [Fact]
    public void Paused_match_waits_with_move()
    {
        // Pausing inside the start event takes effect before White's first move is played. A pause
        // after Begin could come too late.
        match.MatchStarted += _ => match.Pause(true);
        Begin(FenUtility.StartPosition, "e2e4", "");
        game.Wait(0.5);
        Assert.Equal(["start"], events);
        game.RunOnMainThread(() => _ = match.Pause(false));
        game.Wait(0.5);
        Assert.Contains("e2e4", events);
    }

    [Fact]
    public void Match_fails_and_logs_position_when_player_throws()
    {
        // "oops" is no move name, so the player's Move throws. The match then reports a failure
        // instead of an end, and the log names the position by its FEN.
        Begin(FenUtility.StartPosition, "oops", "");
        game.Wait(0.1);
        Assert.Equal(["start", "failed"], events);
        Assert.Contains(game.Failures, line => line.Contains("The match at rnbqkbnr"));
    }

    /// <summary>Otherwise the old match would continue beside the new one.</summary>
    [Theory]
    [InlineData(false, "start cancel")]
    [InlineData(true, "start cancel start e2e4 black")]
    public void Match_ends_when_its_start_event_stops_or_replaces_it(bool isReplaced, string expected)
    {
        // The replacing match raises MatchStarted as well. Without this flag each start would
        // begin yet another match.
        var isFirst = true;
        match.MatchStarted += _ =>
        {
            if (isFirst)
            {
                isFirst = false;
                if (isReplaced) Begin(FenUtility.StartPosition, "e2e4", "");
                else match.StopMatch();
            }
            return Task.CompletedTask;
        };
        Begin(FenUtility.StartPosition, "d2d4", "");
        game.Wait(0.5);
        // The first match's d2d4 must not appear in either case, and a match is still being played
        // just when it was replaced.
        Assert.Equal((expected, isReplaced), (string.Join(' ', events), match.IsPlaying));
        game.ExpectNoFailures();
    }

    private void Begin(string fen, string whiteMoves, string blackMoves)
    {
        var (white, black) = (game.Add(new Scripted(whiteMoves)), game.Add(new Scripted(blackMoves)));
        game.RunOnMainThread(() => match.StartGame(white, black, fen));
    }

    /// <summary>
    /// Returns a finished task because MatchStarted takes handlers that return one, and noting a
    /// word must not delay the match.
    /// </summary>
    private Task Note(string what)
    {
        events.Add(what);
        return Task.CompletedTask;
    }

    /// <summary>Plays the given moves, then never answers.</summary>
    private sealed class Scripted(string moves) : PlayerController
    {
        /// <summary>
        /// Removing empty entries turns "" into an empty queue. Otherwise it would hold one empty
        /// move name, and the player would fail instead of waiting.
        /// </summary>
        private readonly Queue<string> left = new(moves.Split(' ', StringSplitOptions.RemoveEmptyEntries));

        public override async Task<Move> Move(ChessEngine.Board board)
        {
            // The wait never ends, so the next line is reached just with a move from the queue.
            if (!left.TryDequeue(out var move)) await Until(() => false);
            return MoveUtility.MoveFromName(move!, board);
        }
    }
}
