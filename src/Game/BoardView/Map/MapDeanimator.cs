namespace Pawnhollow;

/// <summary>Lets everything on its object and below it rest while the map is open, also what came there later.</summary>
public sealed class MapDeanimator : Component
{
    [Inject(Optional = true)] private readonly MapView? map = null;

    private readonly List<Animator> animators = [];
    private readonly List<Particles> particles = [];

    /// <summary>Wakes only what it has put to rest.</summary>
    public void Deanimate(bool rest)
    {
        foreach (var animator in animators.Where(animator => animator.IsAlive)) animator.Enabled = true;
        foreach (var one in particles.Where(one => one.IsAlive)) one.Play();
        animators.Clear();
        particles.Clear();
        if (!rest) return;
        animators.AddRange(Thing.AllBelow<Animator>().Where(animator => animator.Enabled));
        foreach (var animator in animators) animator.Enabled = false;
        particles.AddRange(Thing.AllBelow<Particles>().Where(one => one.IsPlaying));
        foreach (var one in particles) one.Pause();
    }

    protected override void SwitchedOn() => map?.Register(this);

    protected override void SwitchedOff() => map.Alive()?.Unregister(this);
}
