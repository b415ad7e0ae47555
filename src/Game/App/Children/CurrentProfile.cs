using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Knows which child plays, and lets another one play.</summary>
public sealed class CurrentProfile(SceneSystem scenes, IProfileManager children, IProfileSessionManager sessions, DataFolder folder)
{
    /// <summary>Where nobody has been chosen, somebody plays who is in no list.</summary>
    private readonly IProfile fallback = new Sync.Profile(Sync.Profile.FallbackId, "Auto");

    public IProfile Profile => sessions.Current?.Profile ?? children.Current ?? fallback;

    /// <summary>
    /// Brings a scene for another child. Behind the cover the one before leaves with all that it has: its file is safe before anybody
    /// else is named, and its <see cref="ProfileContext"/> ends with every scene under it.
    /// </summary>
    public SceneAsyncOperation ChangeTo(IProfile child, string scene)
    {
        var operation = scenes.LoadScene(scene);
        operation.WhenCovered = async () =>
        {
            scenes.UnloadScene(nameof(ProfileContext));
            await Work(folder.Flush);
            children.Current = child;
        };
        return operation;
    }
}
