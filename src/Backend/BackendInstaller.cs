using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Binds the addresses of the external services and the analytics settings. If the file of addresses is missing or unreadable, the game is
/// offline.
/// </summary>
public sealed class BackendInstaller(string? addressesFile = null) : Installer<ServiceAddresses>
{
    [Inject] private readonly Log log = null!;

    protected override void InstallBindings(Container container)
    {
        var addresses = ReadAddresses();
        container.Bind(addresses);
        var analytics = container.Find<AmplitudeWebSettings>() ?? new AmplitudeWebSettings();
        container.Bind(analytics with { Endpoint = addresses.Analytics, ApiKey = addresses.AnalyticsKey });
    }

    private ServiceAddresses ReadAddresses()
    {
        var file = addressesFile ?? Path.Combine(AppContext.BaseDirectory, ServiceAddresses.FileName);
        if (addressesFile is null && !File.Exists(file)) return new ServiceAddresses { IsMissing = true };
        try
        {
            return ServiceAddresses.Read(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or UnreadableDataException)
        {
            log.Error(exception, $"The service addresses in {file} can't be read. The game is offline");
            return new ServiceAddresses { Fault = exception.Message };
        }
    }
}
