using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Leads through whole matches of chess: asks the side whose turn it is for its move, plays it, and tells everybody. A match is one
/// routine, with all that is shown of it, so whatever ends it leaves nothing behind.
/// </summary>
public sealed class MultiplayerController : Component
{
    private readonly MoveGenerator rules = new();
    private Routine? match;

    /// <summary>A match begins from this position. Play waits until all who listen are done.</summary>
    public event Func<ChessEngine.Board, Task>? MatchStarted;

    /// <summary>A move was played. The next one waits until everybody has shown it.</summary>
    public event Func<PlayedMove, Task>? MoveMade;

    /// <summary>After a move that did not end the match: the other side is to move, as soon as all who listen are done.</summary>
    public event Func<ChessEngine.Board, Task>? PlayerSwitched;

    /// <summary>The side that is to move in this position can do so from now on.</summary>
    public event Action<ChessEngine.Board>? TurnBegan;

    public event Func<Winner, Task>? MatchEnded;

    /// <summary>The match that has come to this position is given up, or put away after its end.</summary>
    public event Action<ChessEngine.Board>? MatchCanceled;

    /// <summary>Something went wrong, and the match can't go on. The log knows what.</summary>
    public event Action? MatchFailed;

    /// <summary>The position of the match, or of the one that has just ended; none otherwise.</summary>
    public ChessEngine.Board? Board { get; private set; }

    /// <summary>Who moves next, or thinks just now.</summary>
    public PlayerController? CurrentPlayer { get; private set; }

    /// <summary>Whether a match runs that has not ended.</summary>
    public bool IsPlaying => match is { IsRunning: true } && Result is null;

    /// <summary>Whether a move is being shown, or anything else for which play waits.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>How the match has ended; null while it goes on.</summary>
    public Winner? Result { get; private set; }

    /// <summary>Begins a match in place of the one that is played.</summary>
    /// <param name="white">Who plays with the pieces that begin.</param>
    /// <param name="black">Who plays with the others.</param>
    /// <param name="state">The position as a FEN. One that can't be read throws, and the old match goes on.</param>
    public void StartGame(PlayerController white, PlayerController black, string state = FenUtility.StartPosition)
    {
        var board = new ChessEngine.Board();
        board.LoadPosition(state);
        StopMatch();
        Board = board;
        match = Run(() => Play(board, white, black));
    }

    /// <summary>Gives up the match, or puts away the one that has ended.</summary>
    public void StopMatch()
    {
        match?.Stop();
        match = null;
        CurrentPlayer.IfAlive()?.Reset();
        CurrentPlayer = null;
        IsMoving = false;
        Result = null;
        if (Board is not { } board) return;
        Board = null;
        MatchCanceled.Raise(board);
    }

    /// <summary>For testers: ends the match as if it had been played to this end.</summary>
    public void ForceMatchEnd(Winner winner)
    {
        if (!IsPlaying || Board is not { } board) return;
        match!.Stop();
        var player = CurrentPlayer.IfAlive();
        player?.Reset();
        match = Run(async () =>
        {
            // A rival thinks on the same board, and clears it first.
            if (player is not null) await Until(player.StopThinking());
            board.ForceEndState(isInCheck: winner != Winner.Nobody, winner == Winner.Nobody ? board.IsWhiteToMove : winner == Winner.Black);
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
            GameResult result;
            while ((result = rules.GetResult(board)) == GameResult.Running)
            {
                CurrentPlayer = board.IsWhiteToMove ? white : black;
                if (board.AllGameMoves.Count > 0) await PlayerSwitched.Raise(board);
                IsMoving = false;
                TurnBegan.Raise(board);
                var move = await CurrentPlayer.Move(board);
                // Under an open menu nothing moves, though a rival may have thought on.
                if (Game.Clock.IsPaused) await Until(() => !Game.Clock.IsPaused);
                IsMoving = true;
                board.MakeMove(move, inSearch: false);
                await MoveMade.Raise(new PlayedMove(board, move));
                await Frame();
            }
            await End(result != GameResult.Checkmate ? Winner.Nobody
                : board.IsWhiteToMove ? Winner.Black : Winner.White);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The match at {FenUtility.CurrentFen(board)}");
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
