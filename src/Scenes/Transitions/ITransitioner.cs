namespace Pawnhollow.Scenes;

/// <summary>
/// Covers the screen while something changes behind it, then uncovers it. Runs in real time, so it also works while the game is paused.
/// </summary>
public interface ITransitioner : IDisposable
{
    /// <summary>Covers the screen. Completes when it is covered.</summary>
    Task Intro(CancellationToken token = default);

    /// <summary>Uncovers the screen. Completes when the cover is gone; does nothing without a preceding intro.</summary>
    Task Outro(CancellationToken token = default);
}
