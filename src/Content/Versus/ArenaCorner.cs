namespace Pawnhollow.Content;

/// <summary>One side of an arena: a tall thing behind the player, and a row along the front, where a friend watches.</summary>
public sealed record ArenaCorner(Decoration Tall, Decoration Friend, Decoration First, Decoration? Second = null)
{
    public bool IsLeft => Tall.Place.X < 0;

    /// <summary>The same on the other side.</summary>
    public ArenaCorner Turned => new(Tall.Turned, Friend.Turned, First.Turned, Second?.Turned);
}
