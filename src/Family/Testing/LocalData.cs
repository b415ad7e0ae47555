using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Lets a tester begin as on a new computer: without account, children and settings. What is in an account stays there.</summary>
public sealed class LocalData(Game game, CurrentProfile current, IProfileManager children, LeftChildren left, ProfileFiles files, FamilyLoginAccessController login,
    IProfileLanguage language, Preferences preferences, DataFolder folder, Routines routines)
{
    /// <summary>Fetched once, to be there without a connection.</summary>
    private const string Fetched = "remoteFiles";

    /// <summary>Clears all behind a cover, where no child plays. The game begins anew afterwards.</summary>
    public void ClearAndRestart() => _ = routines.Run(async () =>
    {
        if (login.LoggedIn) await login.Logout(forceLogout: true);
        await current.ComeBack(nameof(FamilyIntro), () =>
        {
            game.Log.Info("===> All that this computer knows of the family is deleted.");
            foreach (var child in children.ToArray())
            {
                files.Delete(child);
                children.Remove(child);
            }
            foreach (var child in left.All)
            {
                files.Delete(child);
                left.Forget(child);
            }
            foreach (var name in folder.Names(Fetched).ToArray()) folder.Delete(name);
            language.CultureName = "";
            preferences.DeleteAll();
            return Task.CompletedTask;
        });
    });
}
