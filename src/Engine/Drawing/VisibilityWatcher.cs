using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Watches when a circle on the ground comes into view of the main camera and when it leaves it.</summary>
public sealed class VisibilityWatcher : IDisposable
{
    private readonly Display display;
    private bool wasInView;
    private bool isDisposed;

    internal VisibilityWatcher(Display display, Vector2 centre, float radius)
    {
        this.display = display;
        Centre = centre;
        Radius = radius;
    }

    public Vector2 Centre { get; }

    public float Radius { get; }

    /// <summary>Whether the watched circle is in view now.</summary>
    public bool InView => display.Camera?.Sees(Centre, Radius) ?? false;

    /// <summary>Raised after a frame was drawn, with true if the circle has come into view. At first it counts as out of view.</summary>
    public event Action<bool>? Changed;

    public void Dispose()
    {
        isDisposed = true;
        display.Forget(this);
    }

    internal void Update()
    {
        if (isDisposed || InView == wasInView) return;
        wasInView = !wasInView;
        Changed.Raise(wasInView);
    }
}
