namespace Pawnhollow.Rules;

/// <summary>Throws a piece that stops here back to where it came from, as if it had never moved. One that only passes over isn't touched.</summary>
public sealed class KnockbackTrap : BoardPieceInteractor, IThreat
{
    /// <summary>Whether it would toss a piece now.</summary>
    public bool IsArmed { get; set; } = true;

    /// <summary>
    /// Whether it is tight and loose by turns. It changes each time the child's piece sets off from a cell that this one senses.
    /// </summary>
    public bool Alternates { get; init; }

    /// <summary>
    /// Decides whether it tosses a piece, when that depends on who comes, or from where. Without it, it tosses everybody while it is tight.
    /// </summary>
    public Func<PieceArrival, bool>? Condition { get; init; }

    /// <summary>How high it tosses, in units.</summary>
    public float Height { get; init; } = 1.2f;

    /// <summary>How it brings a piece back to a cell, if not by tossing.</summary>
    public Func<BoardPiece, Cell, Task>? Return { get; set; }

    /// <summary>A piece has landed on it; it flies when all listeners are done.</summary>
    public event Func<BoardPiece, Task>? Triggered;

    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        pieceArrival.To == BoardPiece?.Cell && (Condition?.Invoke(pieceArrival) ?? IsArmed != TakesTurn(pieceArrival.From));

    /// <summary>With <see cref="Condition"/> it depends on the piece, so it is no trap for everybody.</summary>
    public override bool IsTrap => IsArmed && Condition is null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move] || move.Piece != piece || move.To != BoardPiece?.Cell) return;
        if (!(Condition?.Invoke(new PieceArrival(piece.PieceName, move.From, move.To)) ?? IsArmed)) return;
        await Triggered.Raise(piece);
        await (Return?.Invoke(piece, move.From) ?? piece.KnockBack(move.From, Height));
    }

    private bool TakesTurn(Cell from) => Alternates && BoardPiece?.Sensor?.IsInSensors(from) != false;
}
