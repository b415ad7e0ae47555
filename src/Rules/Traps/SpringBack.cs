namespace Pawnhollow.Rules;

/// <summary>Throws a piece that stops here back to where it came from, as if it had never moved. One that only passes over isn't touched.</summary>
public sealed class SpringBack : BoardPieceInteractor, IThreat
{
    /// <summary>Whether it would toss a piece now.</summary>
    public bool IsTight { get; set; } = true;

    /// <summary>
    /// Whether it is tight and loose by turns. It changes each time the child's piece sets off from a cell that this one senses.
    /// </summary>
    public bool Alternates { get; init; }

    /// <summary>
    /// Decides whether it tosses a piece, when that depends on who comes, or from where. Without it, it tosses everybody while it is tight.
    /// </summary>
    public Func<Visit, bool>? Minds { get; init; }

    /// <summary>How high it tosses, in units.</summary>
    public float Height { get; init; } = 1.2f;

    /// <summary>How it brings a piece back to a cell, if not by tossing.</summary>
    public Func<BoardPiece, Cell, Task>? Return { get; set; }

    /// <summary>A piece has landed on it; it flies when all listeners are done.</summary>
    public event Func<BoardPiece, Task>? Struck;

    public bool Threatens(Visit visit, Board board) =>
        visit.Cell == BoardPiece?.Cell && (Minds?.Invoke(visit) ?? IsTight != TakesTurn(visit.From));

    /// <summary>With <see cref="Minds"/> it depends on the piece, so it is no trap for everybody.</summary>
    public override bool IsTrap => IsTight && Minds is null;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        await base.OnEnter(piece, board);
        if (board.Controller?.Switcher.PlayerMoves is not [.., var move] || move.Piece != piece || move.To != BoardPiece?.Cell) return;
        if (!(Minds?.Invoke(new Visit(piece.PieceName, move.From, move.To)) ?? IsTight)) return;
        await Struck.Raise(piece);
        await (Return?.Invoke(piece, move.From) ?? piece.TossBack(move.From, Height));
    }

    private bool TakesTurn(Cell from) => Alternates && BoardPiece?.Sensor?.IsInSensors(from) != false;
}
