namespace Pawnhollow.Scenes;

/// <summary>A transitioner that is part of a screen, mostly of a <see cref="TransitionScreen"/>.</summary>
public abstract class MonoTransitioner : Component, ITransitioner
{
    public abstract Task Intro(CancellationToken token = default);

    public abstract Task Outro(CancellationToken token = default);

    /// <summary>To be called when it hides all else, and when it begins to rise again.</summary>
    public void Hides(bool all) => Game.Display.Cover = all ? Thing.Find<Canvas>() : null;

    /// <summary>Lets go of what would not end with its object.</summary>
    public virtual void Dispose()
    {
    }
}
