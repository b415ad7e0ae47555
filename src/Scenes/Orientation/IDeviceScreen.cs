namespace Pawnhollow.Scenes;

/// <summary>Applies a screen orientation to the device or, on a desktop, to the shape of the window.</summary>
public interface IDeviceScreen
{
    void Turn(ScreenOrientation orientation, ScreenRotations allowed);
}
