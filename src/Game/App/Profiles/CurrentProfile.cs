using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Knows which child plays, and lets another one play.</summary>
public sealed class CurrentProfile(SceneSystem scenes, SceneList loaded, IProfileManager children, IProfileSessionManager sessions, DataFolder folder)
{
    /// <summary>Plays where no child has been chosen, and is in no list.</summary>
    private readonly IProfile fallback = new Sync.Profile(Sync.Profile.FallbackId, "Auto");

    public IProfile Profile => sessions.Current?.Profile ?? children.Current ?? fallback;

    /// <summary>Whether another child plays now, and has to leave before this one can.</summary>
    public bool IsOtherPlaying(IProfile child) => sessions.Current is { } session && !session.Profile.Equals(child);

    /// <summary>
    /// Lets the child come in from a scene in which no child plays. One that does not get there leaves again: else neither this child nor another
    /// one could try anew.
    /// </summary>
    /// <param name="way">Leads into the game.</param>
    public async Task Enter(SceneAsyncOperation way)
    {
        try
        {
            await way;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException && loaded.Find(nameof(ProfileContext)) is { } context
            && loaded.Active is { } active && !active.Services.HangsUnder(context.Services))
        {
            await Unload();
            throw;
        }
    }

    /// <summary>Brings a scene for another child.</summary>
    public SceneAsyncOperation SwitchTo(IProfile child, string scene) => Reopen(scene, () =>
    {
        children.Current = child;
        return Task.CompletedTask;
    });

    /// <summary>
    /// Brings a scene anew for the child who plays then. Behind the cover the child before leaves with all that it has: its file is safe before
    /// anything else happens, and its <see cref="ProfileContext"/> ends with every scene under it.
    /// </summary>
    /// <param name="scene">The name of the scene.</param>
    /// <param name="meanwhile">What is done while no child plays, if anything.</param>
    public SceneAsyncOperation Reopen(string scene, Func<Task>? meanwhile = null)
    {
        var operation = scenes.LoadScene(scene);
        operation.WhenCovered = async () =>
        {
            await Unload();
            if (meanwhile is not null) await meanwhile();
        };
        return operation;
    }

    /// <summary>Ends all that belongs to the child who plays. What it has is in its file then.</summary>
    internal async Task Unload()
    {
        scenes.UnloadScene(nameof(ProfileContext));
        await Work(folder.Flush);
    }
}
