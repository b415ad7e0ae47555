using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Lets a tester begin as on a new computer: without account, children and settings. What is in an account stays there.</summary>
public sealed class LocalData(Game game, CurrentProfile current, IProfileManager children, ProfileArchive archive, ProfileFiles files, FamilyLoginAccessController login,
    IProfileLanguage language, Preferences preferences, DataFolder folder, RoutineScope routineScope)
{
    /// <summary>Fetched once, to be there without a connection.</summary>
    private const string Fetched = "remoteFiles";

    /// <summary>Clears all behind a cover, where no child plays. The game begins anew afterwards.</summary>
    public void ClearAndRestart() => _ = routineScope.Run(async () =>
    {
        if (login.LoggedIn) await login.Logout(forceLogout: true);
        await current.Reopen(nameof(FamilyIntro), () =>
        {
            game.Log.Info("===> All that this computer knows of the family is deleted.");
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
            foreach (var name in folder.Names(Fetched).ToArray()) folder.Delete(name);
            language.CultureName = "";
            preferences.DeleteAll();
            return Task.CompletedTask;
        });
    });
}
