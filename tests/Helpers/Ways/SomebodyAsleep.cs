namespace Pawnhollow.Tests;

/// <summary>A sleepwalker, who is wherever the child's piece has last changed places with him.</summary>
public sealed class SomebodyAsleep : Inhabitant
{
    private readonly List<Cell> places;

    public SomebodyAsleep(BoardPiece piece) : base(piece) =>
        places = [piece.Cell, .. piece.Thing.FindAbove<Board>()!.Navigation.Where(cell => cell != piece.Cell)];

    public override Cell? CellIn(int state) => places[state];

    public override int Answer(Step step, int state)
    {
        var place = places[state];
        if (step.CarriedTo is not null || !Minds(step.To) || !IsInLine(place, step.To) || Minds(step.From) && IsInLine(place, step.From))
            return state;
        step.Carry(place);
        return places.IndexOf(step.To);
    }

    private static bool IsInLine(Cell one, Cell other) => one.X == other.X || one.Y == other.Y;
}
