using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Knows which child plays, and lets another one play.</summary>
public sealed class CurrentProfile(SceneSystem scenes)
{
    public string Id { get; private set; } = StorageUtility.FallbackProfileId;

    /// <summary>
    /// Brings a scene for another child. Behind the cover the one before leaves with all that it has: its file is written, and its
    /// <see cref="ProfileContext"/> ends with every scene under it.
    /// </summary>
    public SceneAsyncOperation ChangeTo(string id, string scene)
    {
        var operation = scenes.LoadScene(scene);
        operation.WhenCovered = () =>
        {
            scenes.UnloadScene(nameof(ProfileContext));
            Id = id;
            return Task.CompletedTask;
        };
        return operation;
    }
}
