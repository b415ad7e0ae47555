namespace Pawnhollow.Family;

/// <summary>
/// Makes children, and makes sure that there is always one who can play. Without an account, or when no server answers, it lives on this
/// computer alone; it joins the account later, with all that it has found.
/// </summary>
public sealed class ProfileCreator(IProfileManager children, ISyncProfileManager sync, FamilyProfileEditor editor, ExistingProfileFinder existingProfileFinder, NewProfileFactory newProfileFactory,
    DefaultProfiles defaultProfiles, RoutineScope routineScope, Log log, LaunchSettings settings)
{
    /// <summary>Adds a child to the account. It fails when that does not work; the rest is sent when it can be.</summary>
    /// <param name="nickname">What it is called.</param>
    /// <param name="face">The name of its face.</param>
    /// <param name="birthday">If that is known.</param>
    /// <param name="wasAsked">Whether the account was asked for this child before. Then it may have played on another computer, and keeps its face from there.</param>
    /// <param name="token">Gives up.</param>
    public async Task<IProfile> CreateProfile(
        string nickname, string face, IReadOnlyList<int>? birthday = null, bool wasAsked = false, CancellationToken token = default)
    {
        var twin = await existingProfileFinder.FindUnused(nickname);
        var player = twin is null && wasAsked ? existingProfileFinder.FindByName(nickname) : null;
        var child = twin ?? player ?? await sync.SynchronizedCreate(nickname, token);
        // The list may have brought it before, and a parent has given it another face since.
        var known = player is null && child.Find<ProfileEditTime>() is null ? new ProfileMetadata() : child.Family;
        // The account has it. The parent need not wait for the rest.
        _ = routineScope.Run(() => editor.SaveDetails(child, new ProfileMetadata
        {
            EmoteId = known.EmoteId.Length > 0 ? known.EmoteId : face,
            Birthday = known.Birthday.Count > 0 ? known.Birthday : birthday ?? [],
        }));
        return child;
    }

    /// <summary>
    /// Finds the child who plays from now on: the one who played last, or the first one there is, or a new one with a face by chance.
    /// </summary>
    public async Task<IProfile> FindWhoPlays()
    {
        await defaultProfiles.RemoveAllUnused();
        var child = children.Current ?? children.FirstOrDefault() ?? await CreateInTime() ?? defaultProfiles.AddPlaceholder();
        children.Current = child;
        return child;
    }

    private async Task<IProfile?> CreateInTime()
    {
        using var end = new CancellationTokenSource();
        var work = routineScope.Run(async () =>
        {
            try
            {
                // The account may have children who are not known here yet.
                await existingProfileFinder.RefreshProfiles(isAwaited: false, end.Token);
                return children.FirstOrDefault() ?? await CreateProfile(newProfileFactory.Name, newProfileFactory.AnyFace, token: end.Token);
            }
            catch (Exception exception) when (IsNoAnswer(exception))
            {
                log.Info($"The first child begins without the server: {exception.Message}");
                // It may have been added all the same, when only the last step has failed.
                return children.FirstOrDefault();
            }
        });
        await Until(() => !work.IsRunning, settings.ChildTimeout);
        end.Cancel();
        try
        {
            return await work;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // The log knows it already. The first child begins all the same.
            return children.FirstOrDefault();
        }
    }

    private static bool IsNoAnswer(Exception exception) =>
        exception is ServiceException or ProfileException or OperationCanceledException;
}
