namespace Pawnhollow.Rules;

/// <summary>Throws a piece that stops here back to where it came from, as if it had never moved. One that only passes over isn't touched.</summary>
public sealed class SpringBack : BoardPieceInteractor, IThreat
{
    /// <summary>Whether it would toss a piece now.</summary>
    public bool IsTight { get; set; } = true;

    /// <summary>Whether it gets tight and loose in turns, as a piece sets off that its own notices.</summary>
    public bool Alternates { get; init; }

    /// <summary>Whom it tosses, when that depends on who comes and whence.</summary>
    public Func<Visit, bool>? Minds { get; init; }

    /// <summary>How high it tosses, in units.</summary>
    public float Height { get; init; } = 1.2f;

    /// <summary>How it brings a piece back to a cell, if not by tossing.</summary>
    public Func<BoardPiece, Cell, Task>? Return { get; set; }

    /// <summary>A piece has landed on it; it flies when all listeners are done.</summary>
    public event Func<BoardPiece, Task>? Struck;

    public bool Threatens(Visit visit, Board board) =>
        visit.Cell == BoardPiece?.Cell && (Minds?.Invoke(visit) ?? IsTight != TakesTurn(visit.From));

    /// <summary>Those who mind whence a piece comes can't say.</summary>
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
