namespace Pawnhollow.LocalServices;

/// <summary>The folder from which this program was built. What it keeps lies there under "out", which git leaves alone.</summary>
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
