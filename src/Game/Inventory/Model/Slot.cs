namespace Pawnhollow;

/// <summary>
/// A position in the grid of an inventory layer, counted from the upper left. Also used as an offset and as the size of a layer.
/// </summary>
public readonly record struct Slot([property: Stored("x")] int X, [property: Stored("y")] int Y)
{
    /// <summary>Result of a search that found no slot.</summary>
    public static readonly Slot NotFound = new(-1, -1);

    public static Slot operator +(Slot a, Slot b) => new(a.X + b.X, a.Y + b.Y);

    public override string ToString() => $"({X}, {Y})";
}
