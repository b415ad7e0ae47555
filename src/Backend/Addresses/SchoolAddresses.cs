namespace Pawnhollow.Backend;

/// <summary>Addresses of the services for schools. None ends with a slash.</summary>
public sealed class SchoolAddresses
{
    [Stored("login")] public OAuthSettings Login { get; init; } = new();

    /// <summary>Address of the user service for teachers, pupils and classes, and of the web pages for managing them.</summary>
    [Stored("host")] public string Host { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Address that the game requests before a login to test whether there is a connection. By default the <see cref="Host"/>.</summary>
    [Stored("ping")] public string Ping { get => field.Length > 0 ? field : Host; init; } = "";

    /// <summary>Address of the cloud storage for the pupils' progress.</summary>
    [Stored("storage")] public string Storage { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>API version of the storage: 1 for older schools, where files are embedded in JSON, otherwise 2.</summary>
    [Stored("storageVersion")] public int StorageVersion { get; init; } = 2;

    /// <summary>Who can sign in: "Full" for everybody, "TeacherOnly" for teachers, "Offline" for nobody.</summary>
    [Stored("loginMode")] public string LoginMode { get; init; } = "Full";

    /// <summary>Whether teachers may add profiles that exist only on their computer and are never uploaded.</summary>
    [Stored("localProfilesEnabled")] public bool LocalProfilesEnabled { get; init; }

    /// <summary>
    /// Codes that open the teacher's tools on a pupil's screen. Using a later code disables the earlier ones; after the last one the list
    /// starts again.
    /// </summary>
    [Stored("teacherCodes")] public IReadOnlyList<int> TeacherCodes { get; init; } = [];

    [Stored("terms")] public string Terms { get; init; } = "";

    [Stored("privacy")] public string Privacy { get; init; } = "";

    /// <summary>Page with the latest version of the game.</summary>
    [Stored("appCatalog")] public string AppCatalog { get; init; } = "";

    [Stored("teacherGuide")] public string TeacherGuide { get; init; } = "";
}
