namespace Pawnhollow;

/// <summary>The names of the files in the data folder that hold progress.</summary>
public static class StorageUtility
{
    /// <summary>What belongs to the whole app, whoever plays.</summary>
    public const string AppId = "app";

    /// <summary>Whose progress is kept while nobody has chosen a profile.</summary>
    public const string FallbackProfileId = "auto";

    public static string GetAppSavePath() => "data/app.json";

    /// <summary>Ids come from outside, so whatever could lead elsewhere is written in another way.</summary>
    public static string GetProfileSavePath(string profileId) => $"data/profile_{Uri.EscapeDataString(profileId)}.json";
}
