namespace Pawnhollow.Scenes;

/// <summary>
/// Covers the screen and uncovers it again, so that something can happen out of sight. Both take real time, so they also play
/// while the game is paused.
/// </summary>
public interface ITransitioner : IDisposable
{
    /// <summary>Ends when the screen is covered.</summary>
    Task Intro(CancellationToken token = default);

    /// <summary>Ends when the screen is free again. Without an intro before it there is nothing to do.</summary>
    Task Outro(CancellationToken token = default);
}
