using System.Net;

namespace Pawnhollow.Sync;

/// <summary>Simulates the network between the game and an in-memory storage, with delays and errors.</summary>
public sealed class CloudNetworkStub
{
    /// <summary>Duration of each request, in seconds.</summary>
    public double Delay { get; set; } = 0.05;

    /// <summary>Whether requests fail as if there were no connection.</summary>
    public bool NetworkError { get; set; }

    /// <summary>The status of the responses. Requests fail with any status that is not 2xx.</summary>
    public HttpStatusCode HttpStatusCode { get; set; } = HttpStatusCode.OK;

    /// <summary>Whether only the next request fails, and later ones succeed.</summary>
    public bool SingleError { get; set; }

    internal async Task Pass(CancellationToken token)
    {
        if (NetworkError)
        {
            NetworkError = !SingleError;
            throw new CloudStorageNetworkException("Simulated network error");
        }
        if ((int)HttpStatusCode is < 200 or > 299)
        {
            var status = HttpStatusCode;
            if (SingleError) HttpStatusCode = HttpStatusCode.OK;
            throw new CloudStorageBackendException(status, $"{status}");
        }
        await RealSeconds(Delay, token);
    }
}
