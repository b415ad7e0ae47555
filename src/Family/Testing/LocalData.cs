using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Resets the game for testers: signs out and deletes all profiles and settings. Data in the account is kept.</summary>
public sealed class LocalData(Game game, CurrentProfile current, IProfileManager children, ProfileArchive archive, ProfileFiles files,
    FamilyLoginAccessController login, LoginStore store, LaunchLink link, IProfileLanguage language, Preferences preferences, DataFolder folder,
    RoutineScope routineScope, LaunchSettings settings)
{
    /// <summary>Folder of downloaded files, cached for use without a connection.</summary>
    private const string DownloadFolder = "remoteFiles";

    /// <summary>Deletes everything behind a cover, while no profile is active, then starts again with the intro.</summary>
    public void ClearAndRestart() => _ = routineScope.Run(async () =>
    {
        if (login.LoggedIn) await login.Logout(forceLogout: true);
        await current.Reopen(nameof(FamilyIntro), () =>
        {
            game.Log.Info("===> Deleting all data of the family on this computer");
            foreach (var child in children.ToArray())
            {
                files.Delete(child);
                children.Remove(child);
            }
            foreach (var child in archive.All)
            {
                files.Delete(child);
                archive.Forget(child);
            }
            foreach (var name in folder.Names(DownloadFolder).ToArray()) folder.Delete(name);
            language.CultureName = "";
            preferences.DeleteAll();
            store.Clear();
            link.Clear();
            return settings.ClearDataCommand?.Execute() ?? Task.CompletedTask;
        });
    });
}
