namespace Pawnhollow.Scenes;

/// <summary>Names a scene in settings, and hands one on to the scene that is loaded next.</summary>
public sealed record SceneField(string? SceneName = null)
{
    public bool IsSet => !string.IsNullOrEmpty(SceneName);

    /// <summary>The scene itself, when it is loaded.</summary>
    public Scene? Find(SceneList scenes) => IsSet ? scenes.Find(SceneName!) : null;

    public override string ToString() => SceneName ?? "";
}
