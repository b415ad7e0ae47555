namespace Pawnhollow.Scenes;

/// <summary>A transitioner that is part of a screen, mostly of a <see cref="TransitionScreen"/>.</summary>
public abstract class MonoTransitioner : Component, ITransitioner
{
    /// <summary>The longest wait for what is painted behind it, in seconds.</summary>
    private const double LongestPainting = 2;

    public abstract Task Intro(CancellationToken token = default);

    public abstract Task Outro(CancellationToken token = default);

    /// <summary>Makes its canvas the cover of the display. To be called when it hides all else.</summary>
    public void Hide() => Game.Display.Cover = GameObject.Find<Canvas>();

    /// <summary>
    /// Waits until all that lies behind has been painted, and lets the display show it again. To be awaited before the screen is uncovered.
    /// Something new that comes in each frame does not hold it up.
    /// </summary>
    public async Task Reveal()
    {
        if (Game.Display.IsPaintingAhead) await Until(() => !Game.Display.IsPaintingAhead, LongestPainting);
        Game.Display.Cover = null;
    }

    /// <summary>Lets go of what would not end with its object.</summary>
    public virtual void Dispose()
    {
    }
}
