using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Tells when a circle on the ground comes into the view of the main camera and when it leaves it.</summary>
public sealed class VisibilityWatcher : IDisposable
{
    private readonly Display display;
    private bool reported;
    private bool isOver;

    internal VisibilityWatcher(Display display, Vector2 centre, float radius)
    {
        this.display = display;
        Centre = centre;
        Radius = radius;
    }

    public Vector2 Centre { get; }

    public float Radius { get; }

    /// <summary>Whether the camera sees it now.</summary>
    public bool InView => display.Camera?.Sees(Centre, Radius) ?? false;

    /// <summary>After the picture of a frame. It counts as out of view until this has said otherwise.</summary>
    public event Action<bool>? Changed;

    public void Dispose()
    {
        isOver = true;
        display.Forget(this);
    }

    internal void Look()
    {
        if (isOver || InView == reported) return;
        reported = !reported;
        Changed.Raise(reported);
    }
}
