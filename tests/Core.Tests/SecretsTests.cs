/*
 * Checks that secrets such as logins survive a restart, stay unreadable without the user's key and
 * leave no trace once deleted. Each test has its own temporary folder, and Start opens a game on
 * it, so two calls one after the other act as a restart. CoreInstaller provides the Secrets
 * service in most tests, while one uses SecretCipher directly from many threads. What reached the
 * disk is checked by reading the files and their permissions.
 */
using System.Runtime.Versioning;
using System.Text;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class SecretsTests : IDisposable
{
    /// <summary>
    /// Long enough that finding it in a file by chance is ruled out, so a plain text search shows
    /// whether it leaked.
    /// </summary>
    private const string Token = "eyJhbGciOiJSUzI1NiJ9";

    /// <summary>
    /// xUnit creates the class anew for each test, so no two tests share files or keys. Dispose
    /// deletes the folder with everything in it.
    /// </summary>
    private readonly string path = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(path, true);

    [Fact]
    public void Secret_survives_restart_until_deleted_without_trace()
    {
        // The block ends before the next game starts, so the value can only come from disk. The
        // second Set shows that a new value replaces the old one.
        using (var game = Start())
        {
            Assert.Null(Secrets(game).Find("login/school"));
            Secrets(game).Set("login/school", "first");
            Secrets(game).Set("login/school", Token);
        }
        using (var game = Start())
        {
            Assert.Equal(Token, Secrets(game).Find("login/school"));
            Secrets(game).Delete("login/school");
            Assert.Null(Secrets(game).Find("login/school"));
        }
        // Called after the game has closed, so whatever it writes on closing, logs included, is
        // searched too.
        AssertGone();
    }

    [Fact]
    public void Unreadable_secret_counts_as_missing_and_can_be_set_again()
    {
        Directory.CreateDirectory(Path.Combine(path, "secrets"));
        // Gives the file a length of 1 << 30 bytes, which is 1 GiB, without writing them one by
        // one. It must exist before the game starts, and Find has to answer null and report the
        // path instead of throwing.
        using (var large = File.Create(Path.Combine(path, "secrets", "token"))) large.SetLength(1 << 30);
        using var game = Start();
        Assert.Null(Secrets(game).Find("token"));
        Assert.Contains("secrets/token", Assert.Single(game.Failures));
        Secrets(game).Set("token", Token);
        Assert.Equal(Token, Secrets(game).Find("token"));
    }

    /// <summary>
    /// A copy of the data folder, for example on a USB stick, must not contain a usable login.
    /// </summary>
    [Fact]
    public void Secret_cannot_be_read_without_key_of_its_user()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, the system keeps the key of each user, not a file.");
        var file = Path.Combine(path, "secrets", "token");
        using (var game = Start()) Secrets(game).Set("token", Token);
        Assert.DoesNotContain(Token, Encoding.UTF8.GetString(File.ReadAllBytes(file)));
        // The counterpart to the stranger below: with the same key folder, a restart still finds
        // the token.
        using (var game = Start()) Assert.Equal(Token, Secrets(game).Find("token"));
        // Shares the data folder but has a key folder of its own, like a copy on another computer.
        // The existing secret then counts as missing, and a new one can take its place.
        using var stranger = new Game(new GameSettings
        {
            DataFolder = path,
            KeyFolder = Path.Combine(path, "keys"),
            Installers = [game => new CoreInstaller().Install(game.Services)],
        });
        Assert.Null(stranger.Services.Get<Secrets>().Find("token"));
        stranger.Services.Get<Secrets>().Set("token", "anew");
        Assert.Equal("anew", stranger.Services.Get<Secrets>().Find("token"));
    }

    /// <summary>
    /// All games of a user share a key, even if their first starts happen at the same time. Otherwise one of them would lose its login.
    /// </summary>
    [Fact]
    public void SecretCiphers_created_at_once_share_one_key()
    {
        for (var round = 0; round < 20; round++)
        {
            // Each round needs a new key folder. With a shared one, the key would exist after the
            // first round and there would be no race left to test.
            using var game = new Game(new GameSettings { DataFolder = path, KeyFolder = Path.Combine(path, $"keys-{round}") });
            var ciphers = Enumerable.Range(0, 8).Select(_ => new SecretCipher(game)).ToArray();
            var encrypted = new byte[ciphers.Length][];
            // Holds the threads back until all eight have arrived, so that they call Encrypt as
            // close together as possible. Its count must equal the number of threads, or they
            // would wait forever.
            using var start = new Barrier(ciphers.Length);
            Thread[] threads = [.. ciphers.Select((one, index) => new Thread(() =>
            {
                start.SignalAndWait();
                // Each thread writes only its own element, so no lock is needed, and the array is
                // read only after all of them have been joined.
                encrypted[index] = one.Encrypt("token", Token);
            }))];
            foreach (var thread in threads) thread.Start();
            foreach (var thread in threads) thread.Join();
            // The first cipher must read what all eight have written, which works only if they
            // agreed on one key.
            Assert.All(encrypted, bytes => Assert.Equal(Token, ciphers[0].Decrypt("token", bytes)));
        }
    }

    [Fact]
    [UnsupportedOSPlatform("windows")]
    public void Data_files_are_readable_only_by_their_owner()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, the permissions of the user's folder protect the files.");
        // Two levels that do not exist yet, so the game has to create them with the right
        // permissions itself.
        var folder = Path.Combine(path, "new", "data folder");
        using (var game = new TestGame(folder, game => new CoreInstaller().Install(game.Services)))
        {
            Secrets(game).Set("token", Token);
            game.Game.Data.Write("data/profile.json", "{}"u8);
            game.Game.Preferences.Set("language", "fi");
            game.Game.Log.Info("Hello");
        }
        var others = UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;
        var all = Directory.GetFileSystemEntries(folder, "*", SearchOption.AllDirectories);
        // Makes sure that the log is among the files, as the loop below would say nothing about a
        // file that is missing.
        Assert.Contains(all, file => file.EndsWith("debugger.log", StringComparison.Ordinal));
        // The folder itself is not part of its own listing and is therefore appended. The result
        // of & is zero only if none of the four bits is set.
        foreach (var file in all.Append(folder)) Assert.Equal(default, File.GetUnixFileMode(file) & others);
    }

    private static Secrets Secrets(TestGame game) => game.Game.Services.Get<Secrets>();

    private TestGame Start() => new(path, game => new CoreInstaller().Install(game.Services));

    private void AssertGone() => Assert.All(Directory.GetFiles(path, "*", SearchOption.AllDirectories),
        file => Assert.DoesNotContain(Token, Encoding.UTF8.GetString(File.ReadAllBytes(file))));
}
