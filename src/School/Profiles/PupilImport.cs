using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Brings pupils of a teacher's classes to this device, with all that they have elsewhere.</summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, IProfileService users, ComingAndGoing pupils, Game game)
{
    /// <summary>So many are on their way at the same time.</summary>
    private const int Together = 8;

    /// <summary>
    /// Whatever happens to one pupil, the others still come. The answer names by their keys the troubles that there were, each once. From the
    /// first who is here the others follow, whether their teacher waits for them or not.
    /// </summary>
    /// <param name="pupils">In the order in which they set out.</param>
    /// <param name="arrived">Hears how many are here.</param>
    /// <param name="attempt">In which their teacher waits.</param>
    public async Task<IReadOnlyList<string>> Bring(IReadOnlyList<UserStudentInfo> pupils, Action<int> arrived, Attempt attempt)
    {
        var (waiting, troubles, count) = (new Queue<UserStudentInfo>(pupils), new HashSet<string>(), 0);
        arrived(count);
        await All(Enumerable.Range(0, Together).Select(_ => BringOneByOne()).ToArray());
        return [.. troubles];

        async Task BringOneByOne()
        {
            while (waiting.TryDequeue(out var pupil))
            {
                if (children.Get(pupil.Id) is null && await Add(pupil, attempt) is { } trouble)
                {
                    troubles.Add(trouble);
                    continue;
                }
                attempt.Commit("late-pupils");
                if (!attempt.IsGivenUp) arrived(++count);
            }
        }
    }

    /// <summary>The key of what stood in the way; null when nothing did.</summary>
    private async Task<string?> Add(UserStudentInfo pupil, CancellationToken token)
    {
        var profile = pupils.Take(pupil.Id, pupil.UserName, users.Account);
        profile.GiveFace(game.Random);
        try
        {
            await sync.SynchronizedAdd(profile, token);
            // Who has signed in before without choosing a face has none in the cloud either.
            if (profile.GiveFace(game.Random)) await sync.SynchronizedUpdate(profile, token);
            return null;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException && !token.IsCancellationRequested)
        {
            game.Log.Info($"The pupil {pupil.Id} could not be brought in: {exception.GetBaseException().Message}");
            return LoginQuestions.MessageOf(exception);
        }
    }
}
