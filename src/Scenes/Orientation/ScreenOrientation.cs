namespace Pawnhollow.Scenes;

public enum ScreenOrientation
{
    /// <summary>Not specified: <see cref="ScreenOrientationSettings.DefaultOrientation"/> applies.</summary>
    Unknown = 0,
    Portrait = 1,
    PortraitUpsideDown = 2,
    LandscapeLeft = 3,
    LandscapeRight = 4,
    AutoRotation = 5,
}
