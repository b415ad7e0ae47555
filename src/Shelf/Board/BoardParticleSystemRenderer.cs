namespace Pawnhollow.Shelf;

/// <summary>An object of a board that is made of particles, such as a spring or fireflies. They rest out of view.</summary>
public sealed class BoardParticleSystemRenderer : BoardObjectRenderer
{
    private VisibilityWatcher? watcher;

    /// <summary>How far they fly from where the object stands at first, in units; 0 lets them never rest.</summary>
    public float CullingRadius { get; init; }

    /// <summary>Whether they begin anew each time they are seen. Otherwise they go on where they were.</summary>
    public bool CullingStop { get; init; } = true;

    protected override void OnStarted()
    {
        if (CullingRadius <= 0) return;
        watcher = Game.Display.Watch(GameObject.WorldPosition, CullingRadius);
        watcher.Changed += SetCullingState;
        SetCullingState(watcher.InView);
    }

    protected override void OnDestroyed() => watcher?.Dispose();

    private void SetCullingState(bool visible)
    {
        foreach (var particles in Visuals.OfType<Particles>())
        {
            if (visible) particles.Play();
            else if (CullingStop) particles.Stop();
            else particles.Pause();
        }
    }
}
