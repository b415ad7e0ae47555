using System.Net;

namespace Pawnhollow.Backend;

/// <summary>Simulates the delay and the failures of a network for in-memory services.</summary>
public sealed class NetworkStub
{
    /// <summary>Delay of each response in seconds of real time: a sheet that pauses the game may wait for it.</summary>
    public double Delay { get; set; } = 0.5;

    public bool InternalError { get; set; }

    public bool NetworkError { get; set; }

    public async Task Pass(CancellationToken token = default)
    {
        if (Delay > 0) await RealSeconds(Delay, token);
        if (InternalError) throw new BackendException(HttpStatusCode.InternalServerError, "Emulated internal server error");
        if (NetworkError) throw new BackendNetworkException("Emulated network error");
    }
}
