using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Makes sure that there is a child who can play, and lets it in.</summary>
public sealed class PlayLauncher(WaitIndicator indicator, IProfileManager children, CurrentProfile current, StoryLauncher story, ProfileCreator creator,
    ProfileDialogs dialogs, StartReport report, Log log)
{
    /// <summary>The story begins, or goes on where the child was.</summary>
    public async Task Enter()
    {
        report.Begin();
        await FindWhoPlays();
        await current.Enter(story.Enter());
    }

    /// <summary>The same for a certain child, also in place of one who plays now.</summary>
    public Task Enter(string id)
    {
        if (children.Get(id) is not { } child) return Enter();
        if (current.IsOtherPlaying(child))
        {
            report.Begin();
            return current.Enter(story.ChangeTo(child));
        }
        children.Current = child;
        return Enter();
    }

    /// <summary>Makes a child when there is none. Where that fails, a parent is asked for one.</summary>
    public async Task FindWhoPlays()
    {
        try
        {
            if (!await indicator.RunToEnd(creator.FindWhoPlays)) throw new OperationCanceledException("Nobody waits any more for a child who could play.");
        }
        catch (Exception exception) when (children.Count == 0 && exception is not OperationCanceledException)
        {
            log.Error(exception, "Nobody could be found who plays, so a parent is asked");
            await dialogs.Add("Onboarding next clicked", mayBeSkipped: true);
            // The child for which a parent has not waited joins it later.
            if (children.Count == 0) await creator.FindWhoPlays();
        }
    }
}
