namespace Pawnhollow.Scenes;

/// <summary>Switches a desktop window between portrait and landscape shape, because it can't be rotated.</summary>
public sealed class WindowShape(Display display) : IDeviceScreen
{
    public void Turn(ScreenOrientation orientation, ScreenRotations allowed) => display.WantsPortrait = orientation switch
    {
        ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown => true,
        ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight => false,
        _ => null,
    };
}
