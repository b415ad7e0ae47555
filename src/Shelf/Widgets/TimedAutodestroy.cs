namespace Pawnhollow.Shelf;

/// <summary>Destroys its object some seconds after its first frame.</summary>
public sealed class TimedAutodestroy(double duration) : Component
{
    private double startTime;

    /// <summary>Called when the component is destroyed, for any reason.</summary>
    public Action? OnDestroy { get; init; }

    protected override void OnStarted() => startTime = Game.Clock.Time;

    protected override void Update()
    {
        if (Game.Clock.Time > startTime + duration) GameObject.DestroyNow();
    }

    protected override void OnDestroyed() => OnDestroy?.Invoke();
}
