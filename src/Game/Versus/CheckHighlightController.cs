using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// Shows a check as in a battle until the next move: a marker below the king, a speech bubble at the attacker, and the pieces that can
/// answer it. Also shows why a match ended with a checkmate or a stalemate.
/// </summary>
public sealed class CheckHighlightController : Component
{
    /// <summary>Seconds before a rival in check begins to think. Some answer at once, and the player would not see the check.</summary>
    private const double ReactionTime = 1;

    private readonly MoveGenerator rules = new();

    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly MatchMarkers tiles = null!;

    [Self] private readonly BoardCellHighlighter markers = null!;
    [Self] private readonly BattleAnnouncer announcer = null!;
    [Self] private readonly BattlePieceSelector selector = null!;
    [Parent] private readonly Rules.Board field = null!;

    /// <summary>The position whose check is shown, or null.</summary>
    private ChessEngine.Board? shown;

    /// <summary>
    /// After a checkmate, marks the king and enlarges its attackers until <see cref="Clear"/>. After a stalemate, the king says that no piece
    /// can move.
    /// </summary>
    public void ShowEnd(ChessEngine.Board board, GameResult ending)
    {
        Clear();
        // No other result highlights a king. Don't look for one: testers can end a match before its pieces appear.
        if (ending is not (GameResult.Checkmate or GameResult.Stalemate)) return;
        var king = FindKing(board);
        if (ending == GameResult.Stalemate) _ = announcer.ShowStaleMate(king.Body, king.IsWhite);
        if (ending != GameResult.Checkmate) return;
        markers.HighlightCell(king.Body.Cell, tiles.Take);
        var attackers = FindAttackers(board);
        foreach (var attacker in attackers) attacker.IsChosen = true;
        _ = announcer.ShowCheck(king.Body, attackers[0].Body, isMate: true, king.IsWhite);
    }

    public void Clear()
    {
        shown = null;
        markers.Clear();
        selector.ClearAll();
        announcer.HideBubble();
    }

    protected override void OnCreated()
    {
        controller.PlayerSwitched += board =>
        {
            if (controller.CurrentPlayer is not AIPlayerController || !board.IsInCheck()) return Task.CompletedTask;
            ShowCheck(board);
            return Seconds(ReactionTime).AsTask();
        };
        // Between two players, a band that announces the next one covers the board until now.
        controller.TurnBegan += board =>
        {
            if (shown is null && board.IsInCheck()) ShowCheck(board);
        };
        controller.MoveMade += _ =>
        {
            Clear();
            return Task.CompletedTask;
        };
        view.Cleared += Clear;
        view.Rotated += () =>
        {
            if (shown is { } board) ShowCheck(board);
        };
    }

    private void ShowCheck(ChessEngine.Board board)
    {
        Clear();
        shown = board;
        var king = FindKing(board);
        markers.HighlightCell(king.Body.Cell, tiles.Take);
        _ = announcer.ShowCheck(king.Body, FindAttackers(board)[0].Body, isMate: false, king.IsWhite);
        if (controller.CurrentPlayer is not HumanPlayerController) return;
        foreach (var move in rules.GenerateMoves(board)) selector.DisplaySelection(view.PieceOn(move.StartSquare)!.Body, field);
    }

    private MultiplayerChessPiece FindKing(ChessEngine.Board board) =>
        view.Pieces.First(piece => piece.PieceType == (Piece.King | board.MoveColour));

    /// <summary>The pieces that give check.</summary>
    private MultiplayerChessPiece[] FindAttackers(ChessEngine.Board board)
    {
        rules.GenerateMoves(board);
        return [.. view.Pieces.Where(piece => BitBoardUtility.ContainsSquare(rules.Checkers(), piece.Square))];
    }
}
