using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Shows the code of a class. The school may have changed it, but a teacher does not wait long for that.</summary>
public sealed class ClassCodes(IGroupService groups, LoginToken login, Screens screens, WaitingSign waiting, TimeProvider calendar, Log log)
{
    /// <summary>After so many seconds the code that is known here has to do.</summary>
    private const double Patience = 3;

    /// <param name="classes">Those of the child. Of several the teacher chooses one.</param>
    public async Task Show(IReadOnlyList<GroupInfo> classes)
    {
        var chosen = classes.Count == 1 ? classes[0] : await screens.Ask(new ClassChoice(classes) { HasCross = true });
        if (chosen is null) return;
        await waiting.For(async _ => chosen = await Refresh(chosen));
        await screens.Show(new ClassCodeDialog(chosen));
    }

    private async Task<GroupInfo> Refresh(GroupInfo known)
    {
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Patience), calendar);
        try
        {
            return await login.Ask(() => groups.GetGroupInfo(known.Id, end.Token), end.Token);
        }
        catch (Exception exception) when (exception is ServiceException || end.IsCancellationRequested)
        {
            log.Info($"The code of a class is the one that is known here: {exception.Message}");
            return known;
        }
    }
}
