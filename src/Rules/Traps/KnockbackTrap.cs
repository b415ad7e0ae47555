namespace Pawnhollow.Rules;

/// <summary>
/// Throws a piece of the player back to where it came from if its move ends here, so that the move does not count. Ignores all other pieces.
/// </summary>
public sealed class KnockbackTrap : BoardPieceInteractor, IThreat
{
    /// <summary>Height of the throw, in units.</summary>
    public const float Height = 1.2f;

    /// <summary>Whether it throws pieces back now. A <see cref="Condition"/> takes precedence.</summary>
    public bool IsArmed { get; set; } = true;

    /// <summary>
    /// Whether another component toggles <see cref="IsArmed"/> each time the player's piece starts a move on a cell that this one senses.
    /// <see cref="Threatens"/> then predicts the new state.
    /// </summary>
    public bool Alternates { get; init; }

    /// <summary>
    /// Decides whether a piece is thrown back, if that depends on the piece or on where it comes from. If null,
    /// <see cref="IsArmed"/> decides.
    /// </summary>
    public Func<PieceArrival, bool>? Condition { get; init; }

    /// <summary>Brings a piece back to a cell. If null, the trap throws it.</summary>
    public Func<BoardPiece, Cell, Task>? Return { get; set; }

    /// <summary>Raised when a piece has landed on the trap. The throw begins when all handlers have finished.</summary>
    public event Func<BoardPiece, Task>? Triggered;

    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        pieceArrival.To == BoardPiece?.Cell && (Condition?.Invoke(pieceArrival) ?? IsArmed != WillToggle(pieceArrival.From));

    /// <summary>Whether it throws back every piece now. Always false with a <see cref="Condition"/>, which lets some pieces stay.</summary>
    public override bool IsTrap => IsArmed && Condition is null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move] || move.Piece != piece || move.To != BoardPiece?.Cell) return;
        if (!(Condition?.Invoke(new PieceArrival(piece.PieceName, move.From, move.To)) ?? IsArmed)) return;
        await Triggered.Raise(piece);
        await (Return?.Invoke(piece, move.From) ?? piece.KnockBack(move.From, Height));
    }

    private bool WillToggle(Cell from) => Alternates && BoardPiece?.Sensor?.IsInSensors(from) != false;
}
