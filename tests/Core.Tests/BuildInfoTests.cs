/*
 * Checks how the game learns about its own build and launch, and what depends on it. Start makes a
 * game whose assets folder is the temporary folder, so a test controls the build facts by writing
 * BuildEnv.json there before a BuildEnv is created or refreshed. Launch links are passed in as
 * command line arguments.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class BuildInfoTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void BuildEnv_reads_build_file_and_rejects_unknown_keys()
    {
        // The number and the bool must come out as the strings 1.5 and True. A key whose value is
        // null is known and gives null, whereas a missing key such as colour throws. The suffix
        // -DEV counts in capitals too.
        File.WriteAllText(Path.Combine(folder, "BuildEnv.json"), """{"BUILD_VERSION":1.5,"BUILD_PRODUCT_ID":"Pawnhollow-DEV","flag":true,"none":null}""");
        using var game = Start();
        var build = new BuildEnv(game);
        Assert.Equal(("1.5", "True", null, null, true),
            (build.BuildVersion, build.GetPref("flag"), build.GetPref("none"), build.BundleId, build.IsDevelopment));
        Assert.Throws<KeyNotFoundException>(() => build.GetPref("colour"));
        // After a refresh from an unreadable file the old version must be gone, not kept.
        File.WriteAllText(Path.Combine(folder, "BuildEnv.json"), "[1");
        build.Refresh();
        Assert.Null(build.BuildVersion);
    }

    /// <summary>
    /// Names match regardless of case but only as a whole, so xref does not answer for ref. An
    /// empty value still counts as present. The link must be an argument of its own, not part of an
    /// option.
    /// </summary>
    [Theory]
    [InlineData("pawn://open?Referrer=Quiz&x=1", "referrer", "Quiz")]
    [InlineData("pawn://open?xref=a&ref=b", "ref", "b")]
    [InlineData("pawn://open?ref=", "ref", "")]
    [InlineData("pawn://open?xref=a", "ref", null)]
    [InlineData("--full-screen", "ref", null)]
    [InlineData("--start=pawn://open?ref=b", "ref", null)]
    public void AppInfo_finds_parameter_of_launch_link(string link, string name, string? expected)
    {
        using var game = Start("--sound", link);
        var app = new AppInfo(new BuildEnv(game), game);
        Assert.Equal(expected, app.ExtractLaunchParameter(name));
        Assert.Equal(expected is not null, app.IsLaunchParameterPresent(name));
    }

    [Theory]
    [InlineData("pawnhollow-dev", true)]
    [InlineData("pawnhollow", false)]
    public void CrashNotification_shows_errors_in_development_build_only(string product, bool expected)
    {
        File.WriteAllText(Path.Combine(folder, "BuildEnv.json"), $$"""{"BUILD_PRODUCT_ID":"{{product}}"}""");
        using var game = Start();
        game.InMainThread(() =>
        {
            game.Services.Bind<BuildEnv>();
            game.Scenes.PersistentScene.Add(new GameObject("Sign", new CrashNotification()));
        });
        game.Step(0.1);
        // An error logged without an exception must not light the sign.
        game.Log.Error("not this one");
        Assert.False(IsLit());
        game.Log.Error(new IOException("no"), "Somewhere");
        // The sign appears with the next step, not at the moment of logging.
        Assert.False(IsLit());
        game.Step(0.1);
        Assert.Equal(expected, IsLit());
        // Ten steps of 0.1 make one second, after which the sign must be gone.
        for (var i = 0; i < 10; i++) game.Step(0.1);
        Assert.False(IsLit());

        bool IsLit()
        {
            using var picture = game.Display.Snapshot();
            // Samples one pixel where the sign is drawn; a strong red means that it is lit.
            return picture[1220, 680].Red > 100;
        }
    }

    private Game Start(params string[] arguments) =>
        new(new GameSettings { DataFolder = Path.Combine(folder, "data"), AssetsFolder = folder, Arguments = arguments });
}
