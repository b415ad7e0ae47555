using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Runs a chess match: asks the player to move, makes the move and notifies all listeners. A match with all its animations is one routine,
/// so stopping it leaves nothing behind.
/// </summary>
public sealed class MultiplayerController : Component
{
    private readonly MoveGenerator rules = new();
    private Routine? match;

    /// <summary>Raised when a match begins. The match waits for all handlers.</summary>
    public event Func<ChessEngine.Board, Task>? MatchStarted;

    /// <summary>Raised after each move. The match waits until all handlers have shown it.</summary>
    public event Func<PlayedMove, Task>? MoveMade;

    /// <summary>Raised when the turn changes and the match is not over. The match waits for all handlers.</summary>
    public event Func<ChessEngine.Board, Task>? PlayerSwitched;

    /// <summary>Raised when the side to move can make its move.</summary>
    public event Action<ChessEngine.Board>? TurnBegan;

    public event Func<Winner, Task>? MatchEnded;

    /// <summary>Raised when a match is stopped, or closed after its end, with its last position.</summary>
    public event Action<ChessEngine.Board>? MatchCanceled;

    /// <summary>Raised when <see cref="IsPaused"/> has changed, with the new value.</summary>
    public event Func<bool, Task>? MatchPaused;

    /// <summary>Raised when the match was stopped by an error, which has been logged.</summary>
    public event Action? MatchFailed;

    /// <summary>The position of the current match, also after its end until it is closed; otherwise null.</summary>
    public ChessEngine.Board? Board { get; private set; }

    /// <summary>The player whose turn it is.</summary>
    public PlayerController? CurrentPlayer { get; private set; }

    /// <summary>Whether a match is running and has no result yet.</summary>
    public bool IsPlaying => match is { IsRunning: true } && Result is null;

    /// <summary>Whether the match is waiting for an animation or another handler.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>Whether <see cref="Pause"/> has paused the match. Menus pause the whole game instead.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>The result, or null while the match is running.</summary>
    public Winner? Result { get; private set; }

    /// <summary>Why the match ended. <see cref="GameResult.Running"/> before that, and if a tester ended it.</summary>
    public GameResult Ending { get; private set; }

    /// <summary>Starts a match and stops the current one.</summary>
    /// <param name="white">The player of the white pieces.</param>
    /// <param name="black">The player of the black pieces.</param>
    /// <param name="state">The start position as a FEN. If it is invalid, this throws and the current match continues.</param>
    public void StartGame(PlayerController white, PlayerController black, string state = FenUtility.StartPosition)
    {
        var board = new ChessEngine.Board();
        board.LoadPosition(state);
        StopMatch();
        Board = board;
        var started = Run(() => Play(board, white, black));
        // A handler of the start event may already have stopped or replaced this match.
        if (Board == board) match = started;
        else started.Stop();
    }

    /// <summary>
    /// Pauses or resumes the match, and waits for all handlers. During a pause, taps on the board are ignored, and the computer opponent waits
    /// with its move.
    /// </summary>
    public async Task Pause(bool pause)
    {
        if (IsPaused == pause) return;
        IsPaused = pause;
        await MatchPaused.Raise(pause);
    }

    /// <summary>Stops the match, or closes it after its end.</summary>
    public void StopMatch()
    {
        _ = Pause(false);
        match?.Stop();
        match = null;
        CurrentPlayer.IfAlive()?.Reset();
        CurrentPlayer = null;
        IsMoving = false;
        Result = null;
        Ending = GameResult.Running;
        if (Board is not { } board) return;
        Board = null;
        MatchCanceled.Raise(board);
    }

    /// <summary>For testing: ends the match with the given result.</summary>
    public void ForceMatchEnd(Winner winner)
    {
        if (!IsPlaying || Board is not { } board) return;
        match!.Stop();
        var player = CurrentPlayer.IfAlive();
        player?.Reset();
        match = Run(async () =>
        {
            // The computer opponent searches on the same board, so wait until it has stopped and undone its trial moves.
            if (player is not null) await Until(player.StopSearch());
            board.ForceEndState(isInCheck: winner != Winner.Draw, winner == Winner.Draw ? board.IsWhiteToMove : winner == Winner.Black);
            await End(winner);
        });
    }

    private async Task Play(ChessEngine.Board board, PlayerController white, PlayerController black)
    {
        try
        {
            IsMoving = true;
            white.Initialize(board, Piece.White);
            black.Initialize(board, Piece.Black);
            await MatchStarted.Raise(board);
            if (Board != board) return;
            while ((Ending = rules.GetResult(board)) == GameResult.Running)
            {
                CurrentPlayer = board.IsWhiteToMove ? white : black;
                if (board.AllGameMoves.Count > 0) await PlayerSwitched.Raise(board);
                IsMoving = false;
                TurnBegan.Raise(board);
                var move = await CurrentPlayer.Move(board);
                // The computer opponent may finish its search during a pause. Wait with the move.
                if (IsPaused || Game.Clock.IsPaused) await Until(() => !IsPaused && !Game.Clock.IsPaused);
                IsMoving = true;
                board.MakeMove(move, inSearch: false);
                await MoveMade.Raise(new PlayedMove(board, move));
                await Frame();
            }
            await End(Ending != GameResult.Checkmate ? Winner.Draw
                : board.IsWhiteToMove ? Winner.Black : Winner.White);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The match at {FenUtility.CurrentFen(board)} failed and was stopped");
            MatchFailed.Raise();
        }
    }

    private async Task End(Winner winner)
    {
        Result = winner;
        CurrentPlayer = null;
        await MatchEnded.Raise(winner);
    }
}
