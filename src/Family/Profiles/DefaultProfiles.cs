namespace Pawnhollow.Family;

/// <summary>
/// Makes sure that there is always a profile that can play. If there is none, adds a placeholder, which disappears as soon as there is another
/// profile, unless somebody has played or named it.
/// </summary>
public sealed class DefaultProfiles(IProfileManager children, ISyncProfileManager sync, AccountProfiles profiles, ProfileCreator creator, Players players,
    UnnamedProfiles unnamed, FamilyLoginAccessController login, LaunchSettings settings, Game game, RoutineScope routineScope) : IStartable
{
    /// <summary>Whether nobody has played or named a profile here yet.</summary>
    public bool HasOnlyPlaceholders => children.All(IsPlaceholder);

    public void Start() => children.Added += added => _ = routineScope.Run(RemovePlaceholders);

    /// <summary>
    /// Returns the profile that plays from now on: the last player, else the first in the list, else a placeholder. First waits for the profiles of the
    /// account if this computer has none.
    /// </summary>
    public async Task<IProfile> EnsureActiveProfile()
    {
        await RemovePlaceholders();
        if (children.Count == 0 && login.LoggedIn)
        {
            var work = routineScope.Run(profiles.TrySynchronize);
            await Until(() => !work.IsRunning, settings.ChildTimeout);
        }
        if (children.Count == 0) children.Add(Create());
        return children.Current = players.Current!;
    }

    /// <summary>Creates a profile with the default name and a random avatar.</summary>
    /// <param name="id">Id of its save, if it has one already.</param>
    public Profile Create(string? id = null) => new(id ?? creator.NewLocalId, unnamed.DefaultName,
        new ProfileMetadata { EmoteId = Avatars.Choose(game.Random, children.Select(child => child.Family.EmoteId)) });

    private async Task RemovePlaceholders()
    {
        foreach (var child in children.Where(IsPlaceholder).ToArray())
        {
            try
            {
                // A parent may have named it while the file was read.
                if (await sync.HasProgress(child) || children.Count < 2 || !children.Contains(child) || !IsPlaceholder(child)) continue;
                await sync.DeleteHere(child);
            }
            catch (Exception exception) when (exception is ProfileStateSynchronizationException or IOException or UnauthorizedAccessException)
            {
                game.Log.Info($"{child} may be an unused placeholder, but it can't be deleted now: {exception.Message}");
            }
        }
    }

    /// <summary>A profile belongs to an account as soon as somebody begins to play with it, names it or chooses its avatar.</summary>
    private bool IsPlaceholder(IProfile child) => child.Account.Length == 0 && unnamed.IsUnused(child);
}
