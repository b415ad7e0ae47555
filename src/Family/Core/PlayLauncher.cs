using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Makes sure that there is a profile that can play, and starts the game with it.</summary>
public sealed class PlayLauncher(WaitIndicator indicator, IProfileManager children, CurrentProfile current, StoryLauncher story,
    DefaultProfiles defaultProfiles, ProfileDialogs dialogs, StartReport report, Log log)
{
    /// <summary>Begins the story, or continues it where the child has left it.</summary>
    public async Task Enter()
    {
        report.Begin();
        await EnsureActiveProfile();
        await current.Enter(story.Enter());
    }

    /// <summary>Starts the game with a certain profile, also in place of one that plays now.</summary>
    public Task Enter(string id)
    {
        if (children.Get(id) is not { } child) return Enter();
        report.Begin();
        defaultProfiles.Chosen = child;
        if (current.IsOtherPlaying(child)) return current.Enter(story.ChangeTo(child));
        children.Current = child;
        return current.Enter(story.Enter());
    }

    /// <summary>Selects the profile that plays, and creates one if there is none. If that fails, a parent is asked to add one.</summary>
    public async Task EnsureActiveProfile()
    {
        try
        {
            if (!await indicator.RunToEnd(defaultProfiles.EnsureActiveProfile))
                throw new OperationCanceledException("The user stopped waiting for a profile that can play.");
        }
        catch (Exception exception) when (children.Count == 0 && exception is not OperationCanceledException)
        {
            log.Error(exception, "Could not find or create a profile, so a parent is asked to add one");
            await dialogs.Add("Onboarding next clicked", mayBeSkipped: true);
            // The parent may have closed the form. Make sure that the child can play all the same.
            if (children.Count == 0) await defaultProfiles.EnsureActiveProfile();
        }
    }
}
