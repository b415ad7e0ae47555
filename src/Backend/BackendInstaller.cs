using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Binds what the services outside need. Without the file of their addresses, or with one that can't be read, the game is offline.</summary>
public sealed class BackendInstaller(string? addressesFile = null) : Installer<ServiceAddresses>
{
    [Inject] private readonly Log log = null!;

    protected override void InstallBindings(Container container)
    {
        var addresses = ReadAddresses();
        container.Bind(addresses);
        container.Bind(new AmplitudeWebSettings { Endpoint = addresses.Analytics, ApiKey = addresses.AnalyticsKey });
    }

    private ServiceAddresses ReadAddresses()
    {
        var file = addressesFile ?? Path.Combine(AppContext.BaseDirectory, ServiceAddresses.FileName);
        if (addressesFile is null && !File.Exists(file)) return new ServiceAddresses();
        try
        {
            return ServiceAddresses.Read(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or UnreadableDataException)
        {
            log.Error(exception, $"The addresses of the services in {file}, without which the game is offline");
            return new ServiceAddresses { Fault = exception.Message };
        }
    }
}
