namespace Pawnhollow.Content;

/// <summary>A thing or a friend beside the board of a match.</summary>
public sealed record Decoration(string Name, ArenaPosition Place)
{
    public Decoration(string name, float x, float y, float size = 1) : this(name, new ArenaPosition(x, y, size))
    {
    }

    /// <summary>The clip of what a creature does when it has a moment; none for a thing.</summary>
    public string? IdleClip { get; init; }

    /// <summary>The clip with which it joins in at the end of a match.</summary>
    public string? Joy { get; init; }

    /// <summary>The sheet of the landscape on which it is drawn; none for one with a drawing of its own.</summary>
    public string? Sheet { get; init; }

    public bool IsMirrored { get; init; }

    /// <summary>The same on the other side of the board.</summary>
    public Decoration Turned => this with { Place = -Place, IsMirrored = !IsMirrored };
}
