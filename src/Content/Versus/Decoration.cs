namespace Pawnhollow.Content;

/// <summary>An object or a creature beside the board of a match.</summary>
public sealed record Decoration(string Name, ArenaPosition Place)
{
    public Decoration(string name, float x, float y, float size = 1) : this(name, new ArenaPosition(x, y, size))
    {
    }

    /// <summary>The clip that a creature plays now and then. Null for an object.</summary>
    public string? IdleClip { get; init; }

    /// <summary>The clip that it plays at the end of a match.</summary>
    public string? CelebrationClip { get; init; }

    /// <summary>The sheet of the landscape that contains the drawing. Null if it has a file of its own.</summary>
    public string? Sheet { get; init; }

    public bool IsMirrored { get; init; }

    /// <summary>The same decoration, mirrored to the other side of the board.</summary>
    public Decoration Mirrored => this with { Place = -Place, IsMirrored = !IsMirrored };
}
