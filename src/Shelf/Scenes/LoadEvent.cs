namespace Pawnhollow.Shelf;

/// <summary>When a <see cref="SceneContextMonoLoader"/> loads its scene automatically.</summary>
public enum LoadEvent
{
    None = 0,
    Created = 1,
    FirstFrame = 2,

    /// <summary>On the Escape key or the back button of the device.</summary>
    Escape = 3,
}
