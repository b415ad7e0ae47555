using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>What grown-ups are asked before something happens to a child, and what they hear when it did not work.</summary>
public sealed class ProfileDialogs(
    Screens screens, ProfileCreator creator, PendingProfiles profiles, FamilyProfileEditor editor, ProgressReset reset, IProfileManager children, AccountCheck check,
    TimeProvider calendar, WaitIndicator indicator, Log log, IAnalytics analytics)
{
    /// <summary>What is asked before a child is deleted that no other computer knows.</summary>
    private const string OnlyHere = "are-you-sure-you-want-to-delete-this-user-profile";

    /// <summary>Lets a parent add a child. None when no child was added; what was written stays until it is clear.</summary>
    /// <param name="from">Where that was, for analytics.</param>
    /// <param name="mayBeSkipped">Whether the family can also play without all that.</param>
    public async Task<IProfile?> Add(string from, bool mayBeSkipped = false)
    {
        if (!mayBeSkipped && !await check.CanChange()) return null;
        NewProfileSheet? question = null;
        question = new NewProfileSheet(GetOtherNames(null), input => Make(input, () => question!.Close())) { Skip = mayBeSkipped ? SkipAll : null };
        if (await screens.Ask(question) is not { } child) return null;
        analytics.LogEvent("Add Child Profile", new Dictionary<string, object> { ["app_name"] = Tracking.AppName, ["position"] = from });
        return child;
    }

    /// <summary>Lets a parent change what a child is called and how old it is.</summary>
    public async Task Change(IProfile child)
    {
        if (await screens.Ask(new ProfileDetailsDialog(child, child.AgeOn(calendar.Today), GetOtherNames(child))) is not { } input) return;
        profiles.Change(child, input);
        await editor.Change(child, input);
    }

    public async Task BeginAnew(IProfile child)
    {
        Exception? failure = null;
        var name = NameValidator.Shorten(child.Nickname);
        var question = new Question("are-you-sure-you-want-to-reset-0-progress-for-1-this-action-cannot-be-undone", Tracking.AppName, name)
        {
            Title = "reset-progress",
            Face = child.Family.EmoteId,
            FaceName = child.Nickname,
            Yes = "reset-progress",
            No = "cancel",
            IsDestructive = true,
            Work = async pendingOperation => failure = await Try(() => reset.Make(child, pendingOperation)),
        };
        if (!await screens.Ask(question)) return;
        if (failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
        else await screens.Ask(new Question("0-progress-in-1-has-been-reset", name, Tracking.AppName) { Title = "reset-progress", Face = child.Family.EmoteId });
    }

    public async Task Delete(IProfile child)
    {
        if (editor.IsForeign(child))
        {
            await screens.Ask(new Question("delete-child-login") { Face = child.Family.EmoteId, FaceName = child.Nickname });
            return;
        }
        Exception? failure = null;
        // The account has it for all games.
        var question = AskToDelete(child.Account.Length > 0 ? "delete-child-everywhere" : OnlyHere, child.Nickname, child.Family.EmoteId, async pendingOperation =>
        {
            profiles.Forget(child);
            failure = await Try(() => editor.Delete(child, pendingOperation));
        });
        if (await screens.Ask(question) && failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
    }

    /// <summary>Lets a parent change his mind about a child that is still on its way.</summary>
    public async Task Forget(PendingProfile profile)
    {
        if (await screens.Ask(AskToDelete(OnlyHere, profile.Name, profile.Face))) profiles.Forget(profile);
    }

    private static Question AskToDelete(string message, string name, string face, Func<PendingOperation, Task>? work = null) => new(message)
    {
        Title = "confirm-deletion",
        Face = face,
        FaceName = name,
        Yes = "delete-profile",
        No = "cancel",
        IsDestructive = true,
        Work = work,
    };

    /// <summary>The names of all others, also of those who are on their way: two with one name would be taken for the same child.</summary>
    private string[] GetOtherNames(IProfile? child) =>
        [.. children.Where(other => !other.Equals(child)).Select(other => other.Nickname), .. profiles.All.Select(other => other.Name)];

    private async Task<IProfile?> SkipAll()
    {
        IProfile? child = null;
        if (!await indicator.Run(async _ => child = await creator.FindWhoPlays())) return null;
        analytics.LogEvent("Click Onboarding Skip Button", new Dictionary<string, object> { ["app_name"] = Tracking.AppName });
        return child;
    }

    /// <summary>None when it did not work, or when the parent has given up waiting.</summary>
    /// <param name="input">What the child is like.</param>
    /// <param name="leave">The parent does not wait for a child that is about to come.</param>
    private async Task<IProfile?> Make(ProfileInput input, Action leave)
    {
        (IProfile? made, PendingOperation? begun) = (null, null);
        var failure = await Try(() => indicator.Run(async pendingOperation => made = await profiles.Add(input, begun = pendingOperation)));
        if (failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
        else if (made is null && begun is { IsCommitted: true }) leave();
        return made;
    }

    private async Task<Exception?> Try(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Info($"A parent could not change a child: {exception.Message} {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
