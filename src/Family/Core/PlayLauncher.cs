using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Makes sure that there is a profile that can play, and starts the game with it.</summary>
public sealed class PlayLauncher(WaitIndicator indicator, IProfileManager children, Players players, ISyncProfileManager sync, CurrentProfile current,
    StoryLauncher story, SceneSystem scenes, DefaultProfiles defaultProfiles, StartReport report)
{
    /// <summary>Begins the story, or continues it where the child has left it. If it is unknown which child plays, shows the profiles instead.</summary>
    public async Task Enter()
    {
        await EnsureActiveProfile();
        if (players.MustChoose())
        {
            await scenes.LoadScene(nameof(WhoPlays));
            return;
        }
        report.Begin();
        await Start(children.Current, story.Enter());
    }

    /// <summary>Starts the game with a certain profile, also in place of one that plays now. If it is gone, shows the others.</summary>
    public async Task Enter(string id)
    {
        if (children.Get(id) is not { } child)
        {
            await scenes.LoadScene(nameof(WhoPlays));
            return;
        }
        report.Begin();
        players.Confirm();
        if (current.IsOtherPlaying(child))
        {
            await Start(child, story.ChangeTo(child));
            return;
        }
        children.Current = child;
        await Start(child, story.Enter());
    }

    private Task Start(IProfile? child, SceneAsyncOperation load) => sync.KeepDuring(child, () => current.Enter(load));

    /// <summary>Selects the profile that plays, and creates one if there is none.</summary>
    public async Task EnsureActiveProfile()
    {
        if (!await indicator.RunToEnd(defaultProfiles.EnsureActiveProfile))
            throw new OperationCanceledException("The user stopped waiting for a profile that can play.");
    }
}
