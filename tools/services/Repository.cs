namespace Pawnhollow.LocalServices;

/// <summary>Finds the root folder of the repository. Local data is stored there in "out", which git ignores.</summary>
internal static class Repository
{
    public static string Out { get; } = Path.Combine(Find(), "out");

    private static string Find()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, "Pawnhollow.slnx"))) folder = folder.Parent;
        return folder?.FullName ?? AppContext.BaseDirectory;
    }
}
