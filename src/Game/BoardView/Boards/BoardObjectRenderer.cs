namespace Pawnhollow;

/// <summary>Draws something that stands on a board.</summary>
public class BoardObjectRenderer : Component
{
    /// <summary>The layer on which it is drawn.</summary>
    public BoardLayer? Layer { get; set; }

    public virtual float Alpha { get; set; } = 1;
}
