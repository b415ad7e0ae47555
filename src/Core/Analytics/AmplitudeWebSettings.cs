namespace Pawnhollow.Core;

/// <summary>Address, key and batch sizes of the analytics service. Without a key or an address nothing is sent.</summary>
public sealed record AmplitudeWebSettings
{
    /// <summary>Identifies the project at the service. Can be set until the first upload.</summary>
    public string ApiKey { get; set; } = "";

    /// <summary>The full address for events, including the path "/2/httpapi".</summary>
    public string Endpoint { get; init; } = "";

    /// <summary>In seconds.</summary>
    public int Timeout { get; init; } = 5;

    /// <summary>Number of new events that start an upload.</summary>
    public int MinEventPerBatch { get; init; } = 10;

    public int MaxEventPerBatch { get; init; } = 30;

    /// <summary>Maximum number of stored events. The oldest ones are dropped.</summary>
    public int MaxUnsentEventStorage { get; init; } = 100;

    public bool CanSend => ApiKey.Length > 0 && Endpoint.Length > 0;
}
