using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Shows the code of a class. Fetches it first, since the school may have changed it, but falls back to the last known code after a short
/// wait. If the class no longer exists, says so.
/// </summary>
public sealed class ClassCodes(IProfileManager children, IGroupService groups, LoginToken login, UserTypeManager userTypes, Screens screens,
    WaitIndicator indicator, TimeProvider calendar, Log log)
{
    /// <summary>Seconds to wait for the current code.</summary>
    private const double Timeout = 3;

    /// <param name="classes">Classes of the profile. If there are several, the teacher selects one.</param>
    public async Task Show(IReadOnlyList<GroupInfo> classes)
    {
        var chosen = classes.Count == 1 ? classes[0] : await screens.Ask(new ClassChoice(classes) { HasCloseButton = true });
        if (chosen is null) return;
        string? goneMessage = null;
        await indicator.Run(async _ => (chosen, goneMessage) = await Refresh(chosen));
        if (goneMessage is null) await screens.Show(new ClassCodeDialog(chosen));
        else await screens.Ask(new Question(goneMessage, chosen.Name) { Characters = ["queen", "pawn"] });
    }

    /// <summary>
    /// Returns the text key of the message that the class is gone or belongs to other teachers, or null for other errors. Always null for
    /// pupils: the school refuses them any request for a single class, even their own.
    /// </summary>
    private string? FindMissingClassText(Exception failure) =>
        ServiceFaults.Of(failure) != ServiceFault.Refused || userTypes.UserType == UserType.Student ? null
        : failure is BackendException { StatusCode: HttpStatusCode.Forbidden } ? "Pebblecap.StatusMenu.ClassNotYours" : "Pebblecap.StatusMenu.ClassGone";

    private async Task<(GroupInfo Class, string? Gone)> Refresh(GroupInfo known)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), calendar);
        try
        {
            var current = await login.Ask(() => groups.GetGroupInfo(known.Id, timeout.Token), timeout.Token);
            Store(current);
            return (current, null);
        }
        catch (Exception exception) when (exception is ServiceException || timeout.IsCancellationRequested)
        {
            log.Info($"Fetching the class code failed: {exception.Message}");
            return (known, FindMissingClassText(exception));
        }
    }

    /// <summary>Stores a new code in the pupils of the class, so that it is known without a connection.</summary>
    private void Store(GroupInfo current)
    {
        foreach (var child in children.Where(child => child.Groups.Any(group => group.Id == current.Id && group.Code != current.Code)).ToArray())
        {
            child.Groups = [.. child.Groups.Select(group => group.Id == current.Id ? current with { Profiles = [] } : group)];
            children.Update(child);
        }
    }
}
