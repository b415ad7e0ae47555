namespace Pawnhollow.Scenes;

/// <summary>A screen that can be rotated.</summary>
public interface IDeviceScreen
{
    void Turn(ScreenOrientation orientation, ScreenRotations allowed);
}
