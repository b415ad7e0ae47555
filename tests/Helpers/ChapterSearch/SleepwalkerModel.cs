namespace Pawnhollow.Tests;

/// <summary>A sleepwalker, who is wherever the child's piece has last changed places with him.</summary>
public sealed class SleepwalkerModel : PieceModel
{
    private readonly List<Cell> places;

    public SleepwalkerModel(BoardPiece piece) : base(piece) =>
        places = [piece.Cell, .. piece.GameObject.FindAbove<Board>()!.Navigation.Where(cell => cell != piece.Cell)];

    public override Cell? CellIn(int state) => places[state];

    public override int Answer(SearchMove searchMove, int state)
    {
        var place = places[state];
        if (searchMove.CarriedTo is not null || !Minds(searchMove.To) || !IsInLine(place, searchMove.To) || Minds(searchMove.From) && IsInLine(place, searchMove.From))
            return state;
        searchMove.Carry(place);
        return places.IndexOf(searchMove.To);
    }

    private static bool IsInLine(Cell one, Cell other) => one.X == other.X || one.Y == other.Y;
}
