namespace Pawnhollow.Scenes;

/// <summary>How the device is held in each scene.</summary>
public sealed record ScreenOrientationSettings
{
    public ScreenOrientation DefaultOrientation { get; init; } = ScreenOrientation.AutoRotation;

    /// <summary>Of two entries for a scene the first one counts.</summary>
    public IReadOnlyList<(string Scene, ScreenOrientation Orientation)> SceneOrientations { get; init; } = [];

    public ScreenOrientation Of(string scene)
    {
        var found = SceneOrientations.FirstOrDefault(entry => entry.Scene == scene).Orientation;
        return found == ScreenOrientation.Unknown ? DefaultOrientation : found;
    }
}
