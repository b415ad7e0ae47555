namespace Pawnhollow.Scenes;

/// <summary>Turns the screen as the scene wants it that came last, and back when that goes.</summary>
public sealed class ScreenOrientationManager(SceneList scenes, IDeviceScreen screen, ScreenOrientationSettings settings)
    : IStartable, IDisposable
{
    private ScreenOrientation last;

    /// <summary>
    /// In which ways the picture may turn in a scene with this setting. A scene for <see cref="ScreenOrientation.LandscapeLeft"/> may also
    /// be turned to the right, but not the other way round.
    /// </summary>
    public static ScreenRotations RotationsOf(ScreenOrientation orientation) => orientation switch
    {
        ScreenOrientation.Unknown or ScreenOrientation.AutoRotation => ScreenRotations.All,
        ScreenOrientation.Portrait => ScreenRotations.Portrait,
        ScreenOrientation.PortraitUpsideDown => ScreenRotations.Portrait | ScreenRotations.PortraitUpsideDown,
        ScreenOrientation.LandscapeLeft => ScreenRotations.LandscapeLeft | ScreenRotations.LandscapeRight,
        ScreenOrientation.LandscapeRight => ScreenRotations.LandscapeRight,
        _ => ScreenRotations.None,
    };

    public void Start()
    {
        scenes.SceneLoaded += Follow;
        scenes.SceneUnloaded += Return;
        Follow(scenes.Active);
    }

    public void Dispose()
    {
        scenes.SceneLoaded -= Follow;
        scenes.SceneUnloaded -= Return;
    }

    private void Return(Scene gone) => Follow(scenes.Active);

    private void Follow(Scene? scene)
    {
        if (scene is null or { IsContext: true }) return;
        var wanted = settings.Of(scene.Name);
        if (wanted == last) return;
        last = wanted;
        screen.Turn(wanted, RotationsOf(wanted));
    }
}
