namespace Pawnhollow.Framework;

/// <summary>Takes part when the view on its object comes or goes, by a fade, a movement, or with other views.</summary>
public interface IViewHandler
{
    /// <summary>Who is switched off when the view starts never takes part.</summary>
    bool Enabled { get; }

    /// <summary>Plays its part, from wherever things stand now. It is stopped when the view changes its mind.</summary>
    Task SetVisibleAnimation(bool visible);
}
