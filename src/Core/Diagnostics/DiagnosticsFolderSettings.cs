namespace Pawnhollow.Core;

/// <summary>Selects the part of the data folder that a problem report contains.</summary>
public sealed record DiagnosticsFolderSettings
{
    public string SourceFolder { get; init; } = "data";

    public string FileNameWithoutExtension { get; init; } = "DiagnosticsReport";

    /// <summary>Storage keys that are left out: with their values, others could sign in as the user.</summary>
    public static IReadOnlyList<string> SecretKeys { get; } = ["LoginAccess.Save"];
}
