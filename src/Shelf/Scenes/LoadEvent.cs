namespace Pawnhollow.Shelf;

/// <summary>When a <see cref="SceneContextMonoLoader"/> begins by itself.</summary>
public enum LoadEvent
{
    None = 0,
    Created = 1,
    FirstFrame = 2,

    /// <summary>The child presses Escape, or the back key of the device.</summary>
    Escape = 3,
}
