namespace Pawnhollow.Scenes;

/// <summary>How a device is held. The numbers are those of settings.</summary>
public enum ScreenOrientation
{
    /// <summary>Nothing is said about it: the picture may turn in every way.</summary>
    Unknown = 0,
    Portrait = 1,
    PortraitUpsideDown = 2,
    LandscapeLeft = 3,
    LandscapeRight = 4,
    AutoRotation = 5,
}
