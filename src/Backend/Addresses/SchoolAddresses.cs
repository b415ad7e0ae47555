namespace Pawnhollow.Backend;

/// <summary>The services that a school uses. None of the addresses ends with a slash.</summary>
public sealed class SchoolAddresses
{
    [Stored("login")] public OAuthSettings Login { get; init; } = new();

    /// <summary>Knows teachers, pupils and classes, and has the pages on which a teacher looks after them.</summary>
    [Stored("host")] public string Host { get; init; } = "";

    /// <summary>Answers whenever there is a connection at all.</summary>
    [Stored("ping")] public string Ping { get; init; } = "";

    /// <summary>Keeps what the pupils have reached.</summary>
    [Stored("storage")] public string Storage { get; init; } = "";

    /// <summary>Which kind of storage that is: 1 in older schools, where files travel inside JSON, else 2.</summary>
    [Stored("storageVersion")] public int StorageVersion { get; init; } = 2;

    /// <summary>Who can sign in: "Full" for everybody, "TeacherOnly" for those who look after the pupils, "Offline" for nobody.</summary>
    [Stored("loginMode")] public string LoginMode { get; init; } = "Full";

    /// <summary>Whether teachers may add children who are known on their computer only. They are never in the cloud.</summary>
    [Stored("localProfilesEnabled")] public bool LocalProfilesEnabled { get; init; }

    /// <summary>The codes that open the teacher's tools on a pupil's screen, one after the other. The last one begins again with the first.</summary>
    [Stored("teacherCodes")] public IReadOnlyList<int> TeacherCodes { get; init; } = [];

    [Stored("terms")] public string Terms { get; init; } = "";

    [Stored("privacy")] public string Privacy { get; init; } = "";

    /// <summary>Where a newer game is found.</summary>
    [Stored("appCatalog")] public string AppCatalog { get; init; } = "";

    /// <summary>The page that explains the game to teachers.</summary>
    [Stored("teacherGuide")] public string TeacherGuide { get; init; } = "";
}
