namespace Pawnhollow.Scenes;

/// <summary>Screen orientation of each scene.</summary>
public sealed record ScreenOrientationSettings
{
    public ScreenOrientation DefaultOrientation { get; init; } = ScreenOrientation.AutoRotation;

    /// <summary>The orientation of each scene. If a scene has several entries, the first one counts.</summary>
    public IReadOnlyList<(string Scene, ScreenOrientation Orientation)> SceneOrientations { get; init; } = [];

    public ScreenOrientation Of(string scene)
    {
        var found = SceneOrientations.FirstOrDefault(entry => entry.Scene == scene).Orientation;
        return found == ScreenOrientation.Unknown ? DefaultOrientation : found;
    }
}
