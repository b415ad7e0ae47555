using System.Net;

namespace Pawnhollow.Sync;

/// <summary>The way to a storage in the memory: it takes its time, and can go wrong like a real one.</summary>
public sealed class CloudNetworkStub
{
    /// <summary>How long each request takes, in seconds.</summary>
    public double Delay { get; set; } = 0.05;

    /// <summary>Whether no server answers.</summary>
    public bool NetworkError { get; set; }

    /// <summary>What is answered; each request fails with it unless it means success.</summary>
    public HttpStatusCode HttpStatusCode { get; set; } = HttpStatusCode.OK;

    /// <summary>Only one request fails, and the next one gets through.</summary>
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
