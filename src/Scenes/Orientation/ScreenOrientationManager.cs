namespace Pawnhollow.Scenes;

/// <summary>Applies the screen orientation of the scene that was loaded last; after an unload, that of the active scene.</summary>
public sealed class ScreenOrientationManager(SceneList scenes, IDeviceScreen screen, ScreenOrientationSettings settings)
    : IStartable, IDisposable
{
    private ScreenOrientation last;

    /// <summary>
    /// Returns the allowed rotations for an orientation. <see cref="ScreenOrientation.LandscapeLeft"/> also allows landscape right, and
    /// <see cref="ScreenOrientation.PortraitUpsideDown"/> also portrait, but not the other way round.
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
        scenes.SceneLoaded += ApplyOrientation;
        scenes.SceneUnloaded += OnSceneUnloaded;
        ApplyOrientation(scenes.Active);
    }

    public void Dispose()
    {
        scenes.SceneLoaded -= ApplyOrientation;
        scenes.SceneUnloaded -= OnSceneUnloaded;
    }

    private void OnSceneUnloaded(Scene unloaded) => ApplyOrientation(scenes.Active);

    private void ApplyOrientation(Scene? scene)
    {
        if (scene is null or { IsContext: true }) return;
        var orientation = settings.Of(scene.Name);
        if (orientation == last) return;
        last = orientation;
        screen.Turn(orientation, RotationsOf(orientation));
    }
}
