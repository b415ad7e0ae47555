using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Dialogs in which adults add, change, reset and delete profiles, including the error messages.</summary>
public sealed class ProfileDialogs(
    Screens screens, DefaultProfiles defaultProfiles, ProfileCreator creator, FamilyProfileEditor editor, AccountProfiles profiles, ProgressReset reset,
    AccountOverview overview, ProfileFiles files, UnnamedProfiles unnamed, FamilyLoginAccessController login, ISyncProfileManager sync,
    InternetGate internet, ParentGate gate, WaitIndicator indicator, RoutineScope routineScope, Log log, IAnalytics analytics)
{
    /// <summary>Maximum time to wait for the crowns of a child before the question whether to reset or delete it, in seconds.</summary>
    private const double MaxFetchTime = 3;

    /// <summary>Text key of the question before deleting a profile that belongs to no parent's account. It may be a copy of one that does.</summary>
    private const string DeleteLocalText = "are-you-sure-you-want-to-delete-this-user-profile";

    /// <summary>Text key of the question before resetting a profile that no other computer has.</summary>
    private const string ResetLocalText = "are-you-sure-you-want-to-reset-0-progress-for-1-this-action-cannot-be-undone";

    /// <summary>Text key of the line for a profile that leaves this computer with progress that its account has not received.</summary>
    private const string UnsentText = "Pebblecap.Profiles.Delete.Warn.DeleteNonSync";

    /// <summary>Lets a parent add a profile. Returns null if none was added. After an error the form stays open with its input.</summary>
    /// <param name="from">Name of the current screen, for analytics.</param>
    /// <param name="mayBeSkipped">Whether a family in which nobody has played yet can leave out the form.</param>
    public async Task<IProfile?> Add(string from, bool mayBeSkipped = false)
    {
        // A parent may just have added the same child on another computer.
        profiles.RefreshInBackground();
        var question = new NewProfileSheet(overview.Names, Create)
        {
            Account = login.HasNamedAccount ? login.AccountName : null,
            Skip = mayBeSkipped && defaultProfiles.HasOnlyPlaceholders ? SkipForm : null,
        };
        if (await screens.Ask(question) is not { } child) return null;
        analytics.LogEvent("Add Child Profile", new Dictionary<string, object> { ["app_name"] = Tracking.AppName, ["position"] = from });
        return child;
    }

    /// <summary>Lets a parent change the name and age of a child.</summary>
    public async Task Change(IProfile child)
    {
        if (await ExplainForeign(child)) return;
        var (name, age) = (child.Nickname, editor.AgeOf(child));
        var dialog = new ProfileDetailsDialog(child, age, overview.GetOtherNames(child))
        {
            // The crowns tell several unnamed profiles apart.
            MoreParagraphs = unnamed.HasDefaultName(child) && files.HasSave(child) ? [DescribeCrowns(child, files.CrownsOf(child))] : [],
        };
        if (await screens.Ask(dialog) is not { } input) return;
        // Change only what the parent has edited: the account may have sent newer details while the dialog was open.
        if (input.Name == name) input = input with { Name = child.Nickname };
        if (input.Age == age) input = input with { Age = editor.AgeOf(child) };
        var failure = await Try(() => editor.Change(child, input));
        if (failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
    }

    public async Task ConfirmReset(IProfile child)
    {
        if (!await gate.Renew()) return;
        if (await ExplainForeign(child)) return;
        var crowns = await FetchCrowns(child);
        Exception? failure = null;
        var name = NameValidator.Shorten(child.Nickname);
        var question = new Question(MayBeElsewhere(child) ? "ProgressReset.Everywhere" : ResetLocalText, Tracking.AppName, name)
        {
            Title = "reset-progress",
            MoreParagraphs = [DescribeCrowns(child, crowns), .. DescribeAccount(child)],
            Face = child.Family.EmoteId,
            FaceName = overview.NameOf(child),
            Yes = "reset-progress",
            No = "cancel",
            IsDestructive = true,
            Work = async pendingOperation => failure = await Try(() => reset.Reset(child, pendingOperation)),
        };
        if (!await screens.Ask(question)) return;
        if (failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
        else await screens.Ask(new Question("0-progress-in-1-has-been-reset", name,
            Tracking.AppName)
        { Title = "reset-progress", Face = child.Family.EmoteId });
    }

    public async Task Delete(IProfile child)
    {
        if (!await gate.Renew()) return;
        var crowns = await FetchCrowns(child);
        Exception? failure = null;
        var isForeign = overview.IsForeign(child);
        (string, string)[] unsent = isForeign && await sync.HasUnsentProgress(child) ? [(UnsentText, NameValidator.Shorten(child.Nickname))] : [];
        var question = new Question(isForeign ? "ProfileDeletion.OnlyHere"
            : MayBeElsewhere(child) ? "ProfileDeletion.Everywhere" : DeleteLocalText)
        {
            Title = isForeign ? "ProfileDeletion.OnlyHere.Title" : "confirm-deletion",
            MoreParagraphs = [crowns == 0 && !files.HasSave(child) && child.IsConfirmed ? ("Profile.NoCrowns", "") : DescribeCrowns(child, crowns),
                .. DescribeAccount(child), .. unsent],
            Face = child.Family.EmoteId,
            FaceName = overview.NameOf(child),
            Yes = isForeign ? "ProfileDeletion.OnlyHere.Yes" : "delete-profile",
            No = "cancel",
            IsDestructive = true,
            // If the login has ended since the question appeared, the account would keep the child.
            Work = async pendingOperation => failure = await Try(() => overview.IsForeign(child) == isForeign ? editor.Delete(child, pendingOperation)
                : throw new LoginAccessException($"The login has changed since the question whether to delete {child}."), pendingOperation),
        };
        if (await screens.Ask(question) && failure is not null) await screens.Ask(ErrorDialogs.Explain(failure));
    }

    /// <summary>
    /// Returns whether a profile belongs to another parent's account. If so, first explains that it can only be changed after a login to that account,
    /// which may have more crowns.
    /// </summary>
    private async Task<bool> ExplainForeign(IProfile child)
    {
        if (!overview.IsForeign(child)) return false;
        await screens.Ask(new Question("Profile.NeedsLogin") { Face = child.Family.EmoteId, FaceName = overview.NameOf(child) });
        return true;
    }

    /// <summary>
    /// Returns the crowns of a child, also those that it has found on another computer since the last sync. Null if the cloud does not answer in time:
    /// with an old number, the profile could look unused.
    /// </summary>
    private async Task<int?> FetchCrowns(IProfile child)
    {
        var work = routineScope.Run(() => sync.TrySynchronize(child));
        await indicator.RunToEnd(() => Until(() => !work.IsRunning, MaxFetchTime));
        return work.IsRunning ? null : editor.FindCrowns(child);
    }

    /// <summary>Returns whether other computers may have the profile. An anonymous account is only used on this one.</summary>
    private static bool MayBeElsewhere(IProfile child) => child.IsConfirmed && child.HasParent;

    /// <summary>Tells a parent which of two similar profiles this is.</summary>
    private (string, string) DescribeCrowns(IProfile child, int? crowns) => crowns switch
    {
        null => files.CrownsOf(child) is > 0 and var known ? ("Profile.CrownsAtLeast", $"{known}") : ("Profile.CrownsUnknown", ""),
        // The first crown takes an evening.
        0 when files.HasSave(child) => ("Profile.Begun", ""),
        _ => ("Profile.Crowns", $"{crowns}"),
    };

    /// <summary>Names the account that loses the child or its progress, too. It may be that of a visitor who has forgotten to log out.</summary>
    private (string, string)[] DescribeAccount(IProfile child) =>
        login.HasNamedAccount && child.Account == login.CurrentUserId ? [("Profile.OfAccount", login.AccountName)] : [];

    /// <summary>
    /// Returns the placeholder, so that a child can play without a name. Returns null if the account has brought its profiles meanwhile, because the
    /// parent has to choose among them.
    /// </summary>
    private async Task<IProfile?> SkipForm()
    {
        IProfile? child = null;
        if (!await indicator.RunToEnd(async () => child = await defaultProfiles.EnsureActiveProfile()) || !defaultProfiles.HasOnlyPlaceholders) return null;
        analytics.LogEvent("Click Onboarding Skip Button", new Dictionary<string, object> { ["app_name"] = Tracking.AppName });
        return child;
    }

    /// <summary>Adds a profile. Returns null after an error, which it explains.</summary>
    private async Task<IProfile?> Create(ProfileInput input)
    {
        // The account may have listed the child since the form was opened.
        if (NameValidator.ProblemOf(input.Name, overview.Names) is { } problem)
        {
            await screens.Ask(new Question(problem, input.Name) { MoreParagraphs = [("choose-a-uniques-name-to-continue-with-this-profile", "")] });
            return null;
        }
        var child = creator.Add(input);
        if (!internet.IsInternetReachable()) await screens.Ask(new Question("NewProfile.Offline", input.Name) { Title = "not_connected_to_internet" });
        return child;
    }

    /// <summary>Returns the exception, unless the adult has stopped waiting: then <see cref="PendingOperation"/> has to tell the next one.</summary>
    private async Task<Exception?> Try(Func<Task> work, PendingOperation? pendingOperation = null)
    {
        try
        {
            await work();
            return null;
        }
        catch (Exception exception) when (exception is not OperationCanceledException && pendingOperation is not { IsAbandoned: true })
        {
            log.Info($"Adding, changing or deleting a profile failed: {exception.Message} {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
