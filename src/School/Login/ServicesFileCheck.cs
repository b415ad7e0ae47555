using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>
/// Reports a missing services file as a fault if this data was used with one. An update may have replaced the folder of the program: then
/// the game must not pretend to be an offline game, in which nobody can log in again.
/// </summary>
public sealed class ServicesFileCheck(ServiceAddresses addresses, Preferences preferences, Log log) : IStartable
{
    private const string HadFileKey = "had-services-file";

    /// <summary>Returns the text key of the message for adults about a fault in the file. Its argument is the name of the file.</summary>
    public static string MessageOf(ServiceAddresses addresses) => addresses.IsMissing ? "MainMenu.ServicesFileMissing" : "MainMenu.ServicesMissing";

    public void Start()
    {
        if (addresses is { IsMissing: false, Fault: null }) preferences.Set(HadFileKey, "yes");
        if (!addresses.IsMissing || !preferences.Has(HadFileKey)) return;
        addresses.Fault = $"{Path.Combine(AppContext.BaseDirectory, ServiceAddresses.FileName)} does not exist. "
            + "A school without services needs the file too, with \"loginMode\": \"Offline\".";
        log.Error(addresses.Fault);
    }
}
