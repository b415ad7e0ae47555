namespace Pawnhollow.Scenes;

/// <summary>The ways in which the picture may turn along with the device.</summary>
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
