using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Imports pupils of a teacher's classes to this device, with their data from the cloud.</summary>
public sealed class PupilImport(IProfileManager children, ISyncProfileManager sync, LoginAccessController login, PupilRoster pupils, Game game)
{
    private const int MaxParallelImports = 8;

    /// <summary>
    /// Imports pupils; if one fails, the others continue. Returns the distinct text keys of the errors. After a cancellation, the pupils that
    /// have arrived stay.
    /// </summary>
    /// <param name="wanted">The pupils, in the order in which they are fetched.</param>
    /// <param name="arrived">Receives the number of pupils that have arrived, starting with 0.</param>
    public async Task<IReadOnlyCollection<string>> Import(IReadOnlyCollection<UserStudentInfo> wanted, Action<int> arrived, CancellationToken token)
    {
        var (waiting, errors, count, user) = (new Queue<UserStudentInfo>(wanted), new HashSet<string>(), 0, login.CurrentUser?.Id ?? "");
        List<IProfile> others = [.. children];
        arrived(count);
        children.MakeRoomFor(children.Count + wanted.Count);
        await All(Enumerable.Range(0, MaxParallelImports).Select(_ => ImportRemaining()).ToArray());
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
