using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Server environments of the family services, and how testers select one.</summary>
public sealed class ServerEnvironmentTests
{
    private static readonly ServiceAddresses Addresses = new()
    {
        Family = new FamilyAddresses
        {
            Domain = "family.test",
            DomainFormat = "{0}.trial.test",
            Login = new OAuthSettings { AuthorizationEndpoint = "https://login.family.test/authorize", ClientId = "chess" },
            Users = "https://family.test/users",
            Children = "https://family.test/children",
            Storage = "https://cloud.test",
            Storages = new Dictionary<string, string> { ["stage"] = "https://stage.cloud.test" },
            Files = "https://files.family.test/",
            Configuration = "https://config.family.test",
            Configurations = new Dictionary<string, string> { ["QA"] = "https://config.test/qa" },
        },
    };

    [Theory]
    [InlineData("qa",
        "https://login.qa.trial.test/authorize https://qa.trial.test/users https://family.test/children https://cloud.test https://files.family.test/")]
    [InlineData("2",
        "https://login.stage.trial.test/authorize https://stage.trial.test/users https://family.test/children https://stage.cloud.test https://files.stage.trial.test/")]
    [InlineData("stub",
        "https://login.family.test/authorize https://family.test/users https://family.test/children https://cloud.test https://files.family.test/")]
    [InlineData("nowhere",
        "https://login.family.test/authorize https://family.test/users https://family.test/children https://cloud.test https://files.family.test/")]
    public void Test_domain_in_link_selects_service_addresses(string wish, string found)
    {
        var there = Read("--tester", $"pawnhollow://play?testDomain={wish}");
        Assert.Equal(found, string.Join(' ', there.Addresses.Login.AuthorizationEndpoint, there.Addresses.Users, there.Addresses.Children,
            there.Addresses.Storage, there.Addresses.Files));
        Assert.Equal(wish == "stub", there.IsOffline);
        Assert.Equal(BackendEnvironment.Production, Read($"pawnhollow://play?testDomain={wish}").BackendEnvironment);
    }

    [Fact]
    public void SplitToolEnv_falls_back_to_production()
    {
        var settings = Read();
        settings.SplitToolEnv = SplitToolEnv.QA;
        Assert.Equal("https://config.test/qa", settings.Addresses.Configuration);
        settings.SplitToolEnv = SplitToolEnv.Development;
        Assert.Equal((SplitToolEnv.Production, "https://config.family.test"), (settings.SplitToolEnv, settings.Addresses.Configuration));
    }

    private static BackendSettings Read(params string[] arguments)
    {
        using var game = new TestGame(null, arguments, [game => new CoreInstaller().Install(game.Services)]);
        var link = new LaunchLink(game.Game);
        return new BackendSettings(Addresses, link, new TestSettings(game.Game.Preferences, link), game.Game.Log, new LaunchSettings());
    }
}
