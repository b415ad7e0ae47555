using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Brings pupils of a teacher's classes to this device, with all that they have elsewhere.</summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, LeftChildren left, LocaleManager locales, Game game)
{
    /// <summary>Whatever happens to one pupil, the others still come. The answer names by their keys the troubles that there were, each once.</summary>
    public async Task<IReadOnlyList<string>> Bring(IEnumerable<UserStudentInfo> pupils)
    {
        var troubles = new List<string>();
        foreach (var pupil in pupils)
        {
            if (children.Get(pupil.Id) is not null) continue;
            if (await Add(pupil) is { } trouble && !troubles.Contains(trouble)) troubles.Add(trouble);
        }
        return troubles;
    }

    /// <summary>The key of what stood in the way; null when nothing did.</summary>
    private async Task<string?> Add(UserStudentInfo pupil)
    {
        var profile = left.Find(pupil.Id) ?? new Profile(pupil.Id, pupil.UserName);
        var language = locales.CurrentLocaleUI.CultureName;
        profile.Complete(game.Random, language);
        try
        {
            await sync.SynchronizedAdd(profile);
            // Who has signed in before without choosing a face has none in the cloud either.
            if (profile.Complete(game.Random, language)) await sync.SynchronizedUpdate(profile);
            return null;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            game.Log.Info($"The pupil {pupil.Id} could not be brought in: {exception.GetBaseException().Message}");
            return LoginQuestions.MessageOf(exception);
        }
    }
}
