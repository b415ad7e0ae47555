namespace Pawnhollow.Scenes;

/// <summary>Rotations of the device that the screen may follow.</summary>
[Flags]
public enum ScreenRotations
{
    None = 0,
    LandscapeLeft = 1,
    LandscapeRight = 2,
    Portrait = 4,
    PortraitUpsideDown = 8,
    All = LandscapeLeft | LandscapeRight | Portrait | PortraitUpsideDown,
}
