namespace Pawnhollow.Scenes;

/// <summary>Base class for transitioners that are components, usually next to a <see cref="TransitionScreen"/>.</summary>
public abstract class MonoTransitioner : Component, ITransitioner
{
    /// <summary>Timeout for painting the scene behind the cover, in seconds.</summary>
    private const double PaintTimeout = 2;

    public abstract Task Intro(CancellationToken token = default);

    public abstract Task Outro(CancellationToken token = default);

    /// <summary>
    /// Makes this canvas the display's cover, which stays animated while the next scene is loaded behind it. Call it when the canvas hides
    /// everything else.
    /// </summary>
    public void Hide() => Game.Display.Cover = GameObject.Find<Canvas>();

    /// <summary>
    /// Waits until the scene behind the cover is painted, but not longer than <see cref="PaintTimeout"/>, because some content needs new
    /// pictures in every frame. Then lets the display show the scene again. Call it before uncovering the screen.
    /// </summary>
    public async Task Reveal()
    {
        if (Game.Display.IsPaintingAhead) await Until(() => !Game.Display.IsPaintingAhead, PaintTimeout);
        Game.Display.Cover = null;
    }

    /// <summary>Releases resources that are not released with the object.</summary>
    public virtual void Dispose()
    {
    }
}
