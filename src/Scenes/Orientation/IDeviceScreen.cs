namespace Pawnhollow.Scenes;

/// <summary>A screen that can be held in several ways.</summary>
public interface IDeviceScreen
{
    void Turn(ScreenOrientation orientation, ScreenRotations allowed);
}
