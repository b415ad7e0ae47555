namespace Pawnhollow;

/// <summary>A place in a layer of the inventory, counted from the upper left; also the way between two, or the size of a layer.</summary>
public readonly record struct Slot([property: Stored("x")] int X, [property: Stored("y")] int Y)
{
    /// <summary>The answer of a search that found no place.</summary>
    public static readonly Slot NotFound = new(-1, -1);

    public static Slot operator +(Slot a, Slot b) => new(a.X + b.X, a.Y + b.Y);

    public override string ToString() => $"({X}, {Y})";
}
