using System.Net;

namespace Pawnhollow.Backend;

/// <summary>Lets services in memory take their time, and fail, as if they were far away.</summary>
public sealed class NetworkStub
{
    /// <summary>In seconds, which also pass while the game rests: a screen that covers it may wait for the answer.</summary>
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
