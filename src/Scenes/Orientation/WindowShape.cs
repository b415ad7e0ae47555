namespace Pawnhollow.Scenes;

/// <summary>A window can't be turned, but it can be wide or upright.</summary>
public sealed class WindowShape(Display display) : IDeviceScreen
{
    public void Turn(ScreenOrientation orientation, ScreenRotations allowed) => display.WantsPortrait = orientation switch
    {
        ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown => true,
        ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight => false,
        _ => null,
    };
}
