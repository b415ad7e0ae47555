namespace Pawnhollow.Tests;

public sealed class InstalledAppsTests
{
    [Fact]
    public void InstalledApps_finds_app_by_its_url_scheme()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        File.WriteAllText(Path.Combine(folder, "mimeinfo.cache"), "[MIME Cache]\nx-scheme-handler/pawn=pawn.desktop;\nx-scheme-handler/gone=\n");
        var apps = new InstalledApps { Folders = [Path.Combine(folder, "missing"), folder] };
        if (OperatingSystem.IsLinux()) Assert.True(apps.IsAppInstalled("pawn"));
        Assert.All(["gone", "paw", "pawn=pawn", ""], scheme => Assert.False(apps.IsAppInstalled(scheme)));
        Directory.Delete(folder, true);
    }
}
