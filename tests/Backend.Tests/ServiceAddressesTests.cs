/*
 * Checks how ServiceAddresses goes into a JSON file and comes back, and what a game does with a
 * good or a broken one. Each test case runs in its own instance with its own temporary file, which
 * the test fills before it reads it. Tests of parsing call ServiceAddresses.Read directly. Those
 * that also look at the logged failures go through Start, which installs the services into a
 * TestGame and lets the test fetch the addresses from there.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class ServiceAddressesTests : IDisposable
{
    /// <summary>
    /// GetTempFileName also creates the file, with no content, so the path is reserved for this
    /// test case until Dispose deletes it.
    /// </summary>
    private readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    [Fact]
    public void ServiceAddresses_file_is_read_as_it_was_written()
    {
        new ServiceAddresses
        {
            // Releases is left out on purpose of the comparison below: an address that was never
            // set must come back as an empty string, not as null.
            Diagnostics = "https://reports.test",
            School = new SchoolAddresses
            {
                Login = new OAuthSettings
                {
                    ClientId = "chess",
                    Scope = ["public", "device_sso"],
                    AdditionalAuthorizationParameters = { ["locale"] = "nb" }
                },
            },
        }.Write(file);
        // The addresses are fetched from the services of a started game, so the test covers the
        // whole way from Write through BackendInstaller.
        using var game = Start(file);
        var addresses = game.Game.Services.Get<ServiceAddresses>();
        Assert.Equal(("https://reports.test", ""), (addresses.Diagnostics, addresses.Releases));
        Assert.Equal(["public", "device_sso"], addresses.School.Login.Scope);
        Assert.Equal("nb", addresses.School.Login.AdditionalAuthorizationParameters["locale"]);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Redirect_address_can_be_given_in_two_parts()
    {
        // The parameters are given here as a list of pairs, in which a key can occur twice. The
        // later pair wins: "da" and then "nb" for locale leave a single entry, "nb".
        File.WriteAllText(file, """
            {"school":{"login":{"customUriScheme":"pawnhollow","redirectPath":"oauth/callback",
            "additionalAuthorizationParameters":[{"key":"locale","value":"da"},{"key":"locale","value":"nb"}]}}}
            """);
        var addresses = ServiceAddresses.Read(file);
        Assert.Equal("pawnhollow://oauth/callback", addresses.School.Login.RedirectUri);
        Assert.Equal([new("locale", "nb")], addresses.School.Login.AdditionalAuthorizationParameters);
        // The joined address must survive another round through the file, in whatever form Write
        // stores it.
        addresses.Write(file);
        Assert.Equal("pawnhollow://oauth/callback", ServiceAddresses.Read(file).School.Login.RedirectUri);
    }

    [Fact]
    public void Empty_redirect_address_means_default()
    {
        File.WriteAllText(file, """{"school":{"login":{"redirectUri":""}}}""");
        // The expected value comes from a new OAuthSettings rather than from a literal, so the
        // test stays valid if the default changes.
        Assert.Equal(new OAuthSettings().RedirectUri, ServiceAddresses.Read(file).School.Login.RedirectUri);
    }

    /// <summary>Requests append a path to each address, so all need the same ending.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("/")]
    public void Address_is_accepted_with_or_without_slash_at_end(string end)
    {
        const string Address = "https://services.test/game";
        // Replace puts the address under test in place of every question mark. The login mode is
        // Offline because the file names a school host without login endpoints, which is refused
        // in a file that sets no mode.
        File.WriteAllText(file, """
            {"releases":"?","feedback":"?","dataDump":"?",
            "school":{"loginMode":"Offline","host":"?","storage":"?"},
            "family":{"domainFormat":"{0}","users":"?","children":"?","storage":"?","storages":{"qa":"?"},"files":"?"}}
            """.Replace("?", Address + end));
        var all = ServiceAddresses.Read(file);
        var (school, family) = (all.School, all.Family);
        Assert.All([all.Releases, all.Feedback, all.DataDump, school.Host, school.Storage, family.Users, family.Children, family.Storage,
            family.ForEnvironment("qa").Storage], address => Assert.Equal(Address, address));
        // Files is the exception: it ends with one slash in both cases, added if the file has none
        // and not doubled if it has one.
        Assert.Equal($"{Address}/", family.Files);
    }

    /// <summary>The name is compared with that of the active environment. If they differ, the game sends its analytics to the test project.</summary>
    [Fact]
    public void Environment_may_have_capital_letters()
    {
        File.WriteAllText(file, """
            {"family":{"environment":"Production","domain":"play.test","domainFormat":"{0}.play.test","account":"https://play.test/me"}}
            """);
        Assert.Equal("https://play.test/me", ServiceAddresses.Read(file).Family.ForEnvironment("production").Account);
    }

    [Theory]
    [InlineData("{", "ServiceAddresses")]
    [InlineData("", "empty")]
    [InlineData("{}}", "ServiceAddresses")]
    [InlineData("""{"school":{"login":{"tokenEndpoint":"http://school.test/token"}}}""", "school.login.tokenEndpoint")]
    [InlineData("""{"school":{"login":{"redirectUri":"127.0.0.1:12345"}}}""", "school.login.redirectUri")]
    [InlineData("""{"family":{"login":{"redirectUri":"/callback"}}}""", "family.login.redirectUri")]
    [InlineData("""{"school":{"logins":{}}}""", "school.logins is unknown")]
    [InlineData("""{"school":{"host":"school.test"}}""", "school.host")]
    [InlineData("""{"school":{"host":"https://school.test "}}""", "school.host")]
    [InlineData("""{"family":{"storages":{"qa":"/cloud"}}}""", "family.storages.qa")]
    [InlineData("""{"school":{"loginMode":"TeachersOnly"}}""", "Full, TeacherOnly, Offline")]
    [InlineData("""{"family":{"environment":"prod"}}""", "production, experimental")]
    [InlineData("""{"school":{"host":"https://school.test"}}""", "school.login.authorizationEndpoint and school.login.tokenEndpoint")]
    [InlineData("""{"school":{"login":{"authorizationEndpoint":"https://a","tokenEndpoint":"https://a"},"host":"https://a"}}""", "school.storage")]
    [InlineData("""{"school":{"teacherCodes":[471100]}}""", "one to five digits")]
    public void Invalid_ServiceAddresses_file_means_offline_and_is_logged(string text, string why)
    {
        File.WriteAllText(file, text);
        // A broken file must not keep the game from starting, so an exception here would fail the
        // test as well.
        using var game = Start(file);
        var addresses = game.Game.Services.Get<ServiceAddresses>();
        Assert.False(addresses.School.Login.IsOnline);
        Assert.Contains(why, addresses.Fault);
        // One single failure is expected, and it has to name both the reason and the file, so that
        // the reader of the log knows what to correct.
        var failure = Assert.Single(game.Failures);
        Assert.Contains(why, failure);
        Assert.Contains(file, failure);
    }

    /// <summary>Administrators copy this sample. Without a page for the logout, a teacher would stay signed in in the browser.</summary>
    [Fact]
    public void README_has_complete_sample_for_school()
    {
        // Tests run in the build output, so this climbs from there to the folder with the
        // solution. The loop has no other end, so the output must lie below that folder.
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Pawnhollow.slnx"))) folder = folder.Parent!;
        // Takes what stands between the first "```json" and the next "```". The sample for schools
        // must therefore remain the first JSON block of the README.
        File.WriteAllText(file, File.ReadAllText(Path.Combine(folder.FullName, "README.md")).Split("```json")[1].Split("```")[0]);
        var school = ServiceAddresses.Read(file).School;
        Assert.True(school.Login.IsOnline);
        Assert.All([school.Login.SessionDestructionEndpoint, school.AppCatalog], Assert.NotEmpty);
    }

    /// <summary>
    /// The callback sets up the services of the new game, first the core and then the backend with
    /// the path of the file. The caller owns the game and has to dispose of it.
    /// </summary>
    private static TestGame Start(string file) => new(game =>
    {
        new CoreInstaller().Install(game.Services);
        new BackendInstaller(file).Install(game.Services);
    });
}
