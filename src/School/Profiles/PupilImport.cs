using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Imports pupils of a teacher's classes to this device, with their data from the cloud.</summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, LoginAccessController login, PupilRoster pupils, Game game)
{
    private const int MaxParallelImports = 8;

    /// <summary>Imports pupils. Retries those that failed as long as others arrive, because a weak network loses requests.</summary>
    /// <param name="wanted">The pupils, in the order in which they are fetched.</param>
    /// <param name="arrived">Receives the number of pupils that have arrived, starting with 0.</param>
    /// <param name="token">Cancels the import. Pupils that have arrived stay.</param>
    /// <returns>The distinct text keys of the errors for the pupils that are still missing.</returns>
    public async Task<IReadOnlyCollection<string>> Import(IReadOnlyCollection<UserStudentInfo> wanted, Action<int> arrived, CancellationToken token)
    {
        var (waiting, errors, count, user) = (new Queue<UserStudentInfo>(), new HashSet<string>(), 0, login.CurrentUser?.Id ?? "");
        var (missing, others, before) = (wanted.ToList(), new List<IProfile>(), 0);
        arrived(count);
        children.MakeRoomFor(children.Count + wanted.Count);
        do
        {
            errors.Clear();
            (waiting, missing, others, before) = (new(missing), [], [.. children], count);
            await All(Enumerable.Range(0, MaxParallelImports).Select(_ => ImportRemaining()).ToArray());
        }
        while (missing.Count > 0 && count > before);
        return errors;

        async Task ImportRemaining()
        {
            while (waiting.TryDequeue(out var pupil))
            {
                try
                {
                    if (children.Get(pupil.Id) is null) await Add(pupil, user, others, token);
                    arrived(++count);
                }
                catch (Exception exception) when (exception is not OperationCanceledException)
                {
                    game.Log.Info($"The pupil {pupil.Id} could not be imported: {exception.GetBaseException().Message}");
                    missing.Add(pupil);
                    errors.Add(LoginDialogs.MessageOf(exception));
                }
            }
        }
    }

    /// <param name="others">The pupils who are here or on their way, with their avatars.</param>
    private async Task Add(UserStudentInfo pupil, string user, List<IProfile> others, CancellationToken token)
    {
        var profile = pupils.Claim(pupil.Id, pupil.UserName, user);
        profile.EnsureAvatar(game.Random, others);
        others.Add(profile);
        await sync.SynchronizedAdd(profile, token);
        // The sync may have removed the avatar: a pupil that signed in elsewhere without choosing one has none in the cloud.
        if (profile.EnsureAvatar(game.Random, others)) await sync.SynchronizedUpdate(profile, token);
    }
}
