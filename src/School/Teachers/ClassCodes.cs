using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Shows the code of a class. The school may have changed it, but a teacher does not wait long for that. Of a class that is gone there is none.
/// </summary>
public sealed class ClassCodes(IGroupService groups, LoginToken login, UserTypeManager userTypes, Screens screens, WaitIndicator indicator, TimeProvider calendar, Log log)
{
    /// <summary>After so many seconds the code that is known here has to do.</summary>
    private const double Timeout = 3;

    /// <param name="classes">Those of the child. Of several the teacher chooses one.</param>
    public async Task Show(IReadOnlyList<GroupInfo> classes)
    {
        var chosen = classes.Count == 1 ? classes[0] : await screens.Ask(new ClassChoice(classes) { HasCross = true });
        if (chosen is null) return;
        string? gone = null;
        await indicator.Run(async _ => (chosen, gone) = await Refresh(chosen));
        if (gone is null) await screens.Show(new ClassCodeDialog(chosen));
        else await screens.Ask(new Question(gone, chosen.Name) { Characters = ["queen", "pawn"] });
    }

    /// <summary>What to say of a class that the school no longer shows; null for all other failures. Pupils are never shown any.</summary>
    private string? FindWhyGone(Exception failure) => ServiceFaults.Of(failure) != ServiceFault.Refused || userTypes.UserType == UserType.Student ? null
        : failure is BackendException { StatusCode: HttpStatusCode.Forbidden } ? "Pebblecap.StatusMenu.ClassNotYours" : "Pebblecap.StatusMenu.ClassGone";

    private async Task<(GroupInfo Class, string? Gone)> Refresh(GroupInfo known)
    {
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), calendar);
        try
        {
            return (await login.Ask(() => groups.GetGroupInfo(known.Id, end.Token), end.Token), null);
        }
        catch (Exception exception) when (exception is ServiceException || end.IsCancellationRequested)
        {
            log.Info($"The school does not tell the code of a class: {exception.Message}");
            return (known, FindWhyGone(exception));
        }
    }
}
