namespace Pawnhollow.Framework;

/// <summary>Adds its own to the coming and going of the view on its object: a fade, a movement, other views.</summary>
public interface IViewHandler
{
    /// <summary>Who is switched off when the view starts never takes part.</summary>
    bool Enabled { get; }

    /// <summary>Does it, from wherever things stand now. It is stopped when the view changes its mind.</summary>
    Task SetVisibleAnimation(bool visible);
}
