namespace Pawnhollow.Scenes;

/// <summary>Name of a scene in settings. <see cref="SceneSystem.BindSubScene"/> passes one to the scene that is loaded next.</summary>
public sealed record SceneField(string? SceneName = null)
{
    public bool IsSet => !string.IsNullOrEmpty(SceneName);

    /// <summary>Returns the scene, or null if it is not loaded.</summary>
    public Scene? Find(SceneList scenes) => IsSet ? scenes.Find(SceneName!) : null;

    public override string ToString() => SceneName ?? "";
}
