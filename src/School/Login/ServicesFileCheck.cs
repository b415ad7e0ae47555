using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Reports a missing services file as a fault if this data was used with one. An update may have replaced the folder of the program: then
/// the game must not pretend to be an offline game, in which nobody can log in again.
/// </summary>
public sealed class ServicesFileCheck(ServiceAddresses addresses, Preferences preferences, LoginAccessController login, IProfileManager children,
    ProfileArchive archive, Log log) : IStartable
{
    private const string HadFileKey = "had-services-file";

    /// <summary>Data of version 0.1.0 lacks the key. Then a login or a pupil proves that there was a file.</summary>
    private bool HadFile => preferences.Has(HadFileKey) || login.LoggedIn || children.Concat(archive.All).Any(child => child.IsOnline);

    /// <summary>Returns the text key of the message for adults about a fault in the file. Its argument is the name of the file.</summary>
    public static string MessageOf(ServiceAddresses addresses) => addresses.IsMissing ? "MainMenu.ServicesFileMissing" : "MainMenu.ServicesMissing";

    public void Start()
    {
        if (addresses is { IsMissing: false, Fault: null }) preferences.Set(HadFileKey, "yes");
        if (!addresses.IsMissing || !HadFile) return;
        addresses.Fault = $"{Path.Combine(AppContext.BaseDirectory, ServiceAddresses.FileName)} does not exist. "
            + "A school without services needs the file too, with \"loginMode\": \"Offline\".";
        log.Error(addresses.Fault);
    }
}
