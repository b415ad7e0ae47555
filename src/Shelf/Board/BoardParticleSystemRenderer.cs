namespace Pawnhollow.Shelf;

/// <summary>
/// Renders a board object made of particles, such as a spring or fireflies. Pauses or stops them while they are out of view.
/// </summary>
public sealed class BoardParticleSystemRenderer : BoardObjectRenderer
{
    private VisibilityWatcher? watcher;

    /// <summary>Radius of the particles around the start position of the object, in units. 0 disables culling.</summary>
    public float CullingRadius { get; init; }

    /// <summary>Whether the particles restart each time they come into view. Otherwise they continue where they were paused.</summary>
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
