using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// Carries a piece that stops on it to the other end of its track, unless another piece is there. On the way, the piece picks up the items
/// on the cells.
/// </summary>
[Stored("Sledge")]
public sealed class Sledge : BoardPieceInteractor, ITransporter, ISaveCallbackReceiver
{
    private const double RideTime = 0.9;

    /// <summary>Height of the rider, in units.</summary>
    private const float SeatHeight = 0.16f;

    /// <summary>Number of different notes that the cells play when the sledge passes.</summary>
    private const int Notes = 4;

    [Self] private readonly BoardPiece sledge = null!;
    [Child] private readonly Puppet puppet = null!;

    /// <summary>Both ends of the track: where the sledge is at first, and the other one.</summary>
    public required (Cell Start, Cell End) Track { get; init; }

    /// <summary>Whether the sledge is at the other end.</summary>
    [Stored("isAtEnd")] public bool IsAtEnd { get; private set; }

    /// <summary>Whether it has carried the last piece that stopped on it.</summary>
    private bool hasRidden;

    private Cell OtherEnd => IsAtEnd ? Track.Start : Track.End;

    public Cell? Carry(PieceArrival pieceArrival, Board board) =>
        pieceArrival.To == sledge.Cell && board.Controller?.Switcher.CurrentPiece?.HasRoom(OtherEnd) != false ? OtherEnd : null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        hasRidden = false;
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move] || move.Piece != piece || move.To != sledge.Cell) return;
        if (!piece.HasRoom(OtherEnd)) return;
        await Ride(piece, board, sledge.Cell, OtherEnd);
        (IsAtEnd, hasRidden) = (!IsAtEnd, true);
    }

    /// <summary>Returns the sledge to where it was before it carried the piece.</summary>
    public override void Undo()
    {
        if (!hasRidden) return;
        (IsAtEnd, hasRidden) = (!IsAtEnd, false);
        sledge.Cell = IsAtEnd ? Track.End : Track.Start;
        _ = Run(() => GameObject.MoveInWorld(sledge.Cell.Centre, RideTime, Ease.QuadInOut));
    }

    public void OnAfterLoad()
    {
        sledge.Cell = IsAtEnd ? Track.End : Track.Start;
        sledge.UpdatePositionFromCell();
    }

    private async Task Ride(BoardPiece piece, Board board, Cell from, Cell to)
    {
        var cells = BoardPieceInteractorManager.CellsBetween(from, to);
        var length = cells.Count;
        var body = piece.GameObject.Descendant("Body");
        var feet = body?.Position ?? default;
        piece.Animator?.LookAt(to.Centre);
        puppet.LooksLeft = to.X < from.X;
        piece.Mood = Mood.Happy;
        Game.Sounds.PlayAt(from.Centre, "slide");
        await Tween(RideTime, Ease.QuadInOut, t =>
        {
            GameObject.WorldPosition = piece.GameObject.WorldPosition = Vector2.Lerp(from.Centre, to.Centre, t);
            if (body is not null) body.Position = feet + new Vector2(0, SeatHeight * MathF.Min(1, 4 * MathF.Min(t, 1 - t)));
            while (length - cells.Count + 0.5f < t * length && cells.TryDequeue(out var cell)) Pass(piece, board, cell, length - cells.Count);
        });
        piece.Mood = Mood.Calm;
        (piece.Cell, sledge.Cell) = (to, to);
        piece.UpdatePositionFromCell();
        sledge.UpdatePositionFromCell();
    }

    /// <summary>Plays a note and lets the piece pick up what is on this cell, as if it had walked there.</summary>
    private void Pass(BoardPiece piece, Board board, Cell cell, int number)
    {
        Game.Sounds.PlayAt(cell.Centre, $"bip-{(number - 1) % Notes + 1}");
        foreach (var item in board.GetPieces(cell).Select(one => one.GameObject.Find<BoardPieceItem>()).OfType<BoardPieceItem>().ToArray())
            _ = piece.Run(() => item.OnEnter(piece, board));
    }
}
