namespace Pawnhollow;

/// <summary>A fixed view, such as that of a battle. It counts as long as its object is active.</summary>
public class VirtualCamera : Component
{
    /// <summary>Half of the height that it shows, in units.</summary>
    public float OrthographicSize { get; set; } = 5;
}
