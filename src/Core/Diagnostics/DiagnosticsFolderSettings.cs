namespace Pawnhollow.Core;

/// <summary>Which part of the data folder a report holds.</summary>
public sealed record DiagnosticsFolderSettings
{
    public string SourceFolder { get; init; } = "data";

    public string FileNameWithoutExtension { get; init; } = "DiagnosticsReport";

    /// <summary>What lies under these keys in a storage is left out: it would let others sign in as the user.</summary>
    public IReadOnlyList<string> SecretKeys { get; init; } = ["LoginAccess.Save"];
}
