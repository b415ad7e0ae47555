namespace Pawnhollow.Shelf;

/// <summary>Addresses of a storage in each environment, and its access token.</summary>
[Stored("CloudStorageConfig")]
public sealed class CloudStorageConfig
{
    [Stored("authToken")] public string AuthToken { get; set; } = "";

    [Stored("stagingPhase")] public StagingPhase StagingPhase { get; set; }

    [Stored("localUri")] public string LocalUri { get; set; } = "";

    [Stored("developmentUri")] public string DevelopmentUri { get; set; } = "";

    [Stored("productionUri")] public string ProductionUri { get; set; } = "";

    /// <summary>The address for the selected environment.</summary>
    public string Uri => GetUri(StagingPhase);

    public string GetUri(StagingPhase phase) => phase switch
    {
        StagingPhase.Production => ProductionUri,
        StagingPhase.Development => DevelopmentUri,
        _ => LocalUri,
    };
}
