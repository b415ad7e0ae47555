namespace Pawnhollow.Tests;

/// <summary>Model of a sleepwalker, which changes places with the player's piece. The state is the index of its cell.</summary>
public sealed class SleepwalkerModel : PieceModel
{
    private readonly List<Cell> places;

    public SleepwalkerModel(BoardPiece piece) : base(piece) =>
        places = [piece.Cell, .. piece.GameObject.FindAbove<Board>()!.Navigation.Where(cell => cell != piece.Cell)];

    public override Cell? CellIn(int state) => places[state];

    public override int React(SearchMove searchMove, int state)
    {
        var place = places[state];
        if (searchMove.CarriedTo is not null || !Senses(searchMove.To) || !IsInLine(place, searchMove.To)
            || Senses(searchMove.From) && IsInLine(place, searchMove.From))
            return state;
        searchMove.Carry(place);
        return places.IndexOf(searchMove.To);
    }

    private static bool IsInLine(Cell one, Cell other) => one.X == other.X || one.Y == other.Y;
}
