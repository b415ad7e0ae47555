namespace Pawnhollow;

/// <summary>Something that the child can own.</summary>
public record Item(string Name)
{
    /// <summary>Makes the object that shows it on a board; an item without one can't lie there.</summary>
    public Func<Thing>? ItemTemplate { get; init; }
}
