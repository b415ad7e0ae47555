namespace Pawnhollow.Core;

/// <summary>Where analytics events go, and in which portions. Without a key or an address nothing is sent.</summary>
public sealed record AmplitudeWebSettings
{
    /// <summary>To whom the events belong. It can change until the first one is sent.</summary>
    public string ApiKey { get; set; } = "";

    /// <summary>The address that takes events, up to its path "/2/httpapi".</summary>
    public string Endpoint { get; init; } = "";

    /// <summary>In seconds.</summary>
    public int Timeout { get; init; } = 5;

    /// <summary>So many events pass between two uploads.</summary>
    public int MinEventPerBatch { get; init; } = 10;

    public int MaxEventPerBatch { get; init; } = 30;

    /// <summary>So many wait at most; the oldest ones are let go.</summary>
    public int MaxUnsentEventStorage { get; init; } = 100;

    public bool CanSend => ApiKey.Length > 0 && Endpoint.Length > 0;
}
