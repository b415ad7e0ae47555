namespace Pawnhollow.Content;

/// <summary>One side of an arena: a tall object behind the player, and a row in front with a creature that watches.</summary>
public sealed record ArenaCorner(Decoration Tall, Decoration Creature, Decoration First, Decoration? Second = null)
{
    public bool IsLeft => Tall.Place.X < 0;

    /// <summary>The same corner, mirrored to the other side.</summary>
    public ArenaCorner Mirrored => new(Tall.Mirrored, Creature.Mirrored, First.Mirrored, Second?.Mirrored);
}
