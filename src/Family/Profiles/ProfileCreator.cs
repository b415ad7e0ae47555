namespace Pawnhollow.Family;

/// <summary>
/// Creates profiles, and makes sure that there is always one that can play. Without an account, or while no server answers, it creates a
/// local one. That joins the account later with its progress.
/// </summary>
public sealed class ProfileCreator(IProfileManager children, ISyncProfileManager sync, FamilyProfileEditor editor, ExistingProfileFinder existingProfileFinder,
    NewProfileFactory newProfileFactory, DefaultProfiles defaultProfiles, RoutineScope routineScope, Log log, LaunchSettings settings)
{
    /// <summary>
    /// Adds a profile to the account, or uses the one that an earlier request has added. Throws if that fails. Avatar and birthday are sent
    /// in the background.
    /// </summary>
    /// <param name="wasAsked">
    /// Whether the account was asked for this profile before. Then the child may have played on another computer, and keeps the avatar from
    /// there.
    /// </param>
    public async Task<IProfile> CreateProfile(
        string nickname, string face, IReadOnlyList<int>? birthday = null, bool wasAsked = false, CancellationToken token = default)
    {
        var unplayed = await existingProfileFinder.FindUnused(nickname);
        var played = unplayed is null && wasAsked ? existingProfileFinder.FindByName(nickname) : null;
        var child = unplayed ?? played ?? await sync.SynchronizedCreate(nickname, token);
        // Keep avatar and birthday of a profile that was played or edited before.
        var known = played is null && child.Find<ProfileEditTime>() is null ? new ProfileMetadata() : child.Family;
        // The account has the profile, so the parent need not wait for the rest.
        _ = routineScope.Run(() => editor.SaveDetails(child, new ProfileMetadata
        {
            EmoteId = known.EmoteId.Length > 0 ? known.EmoteId : face,
            Birthday = known.Birthday.Count > 0 ? known.Birthday : birthday ?? [],
        }));
        return child;
    }

    /// <summary>
    /// Returns the profile that plays from now on: the last player, else the first in the list, else a new one with a random avatar.
    /// </summary>
    public async Task<IProfile> EnsureActiveProfile()
    {
        await defaultProfiles.RemoveAllUnused();
        var child = children.Current ?? children.FirstOrDefault() ?? await CreateWithTimeout() ?? defaultProfiles.AddPlaceholder();
        children.Current = child;
        return child;
    }

    private async Task<IProfile?> CreateWithTimeout()
    {
        using var cancellation = new CancellationTokenSource();
        var work = routineScope.Run(async () =>
        {
            try
            {
                // Fetch the profiles first, because the account may have some that this computer does not know yet.
                await existingProfileFinder.RefreshProfiles(isAwaited: false, cancellation.Token);
                return children.FirstOrDefault() ?? await CreateProfile(newProfileFactory.Name, newProfileFactory.RandomAvatar, token: cancellation.Token);
            }
            catch (Exception exception) when (IsServiceFailure(exception))
            {
                log.Info($"Could not create the first profile in the account: {exception.Message}");
                // The profile may have been added all the same, if only the last step has failed.
                return children.FirstOrDefault();
            }
        });
        await Until(() => !work.IsRunning, settings.ChildTimeout);
        cancellation.Cancel();
        try
        {
            return await work;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // The error is in the log already. The first child can play all the same.
            return children.FirstOrDefault();
        }
    }

    private static bool IsServiceFailure(Exception exception) =>
        exception is ServiceException or ProfileException or OperationCanceledException;
}
