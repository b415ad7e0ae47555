using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>A family whose settings file with the service addresses has got a mistake.</summary>
public sealed class SettingsFileTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Family_keeps_children_and_login_after_mistake_in_settings()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.EditServiceAddresses(text => text.Replace("\"qa\"", "\"production\"", StringComparison.Ordinal));
        device.Restart();
        device.LogIn("Eva Lind");
        device.ExpireLogin();
        foreach (var (old, changed) in new[] { ("\"family\"", "\"families\""), ("\"families\"", "\"family\"") })
        {
            device.EditServiceAddresses(text => text.Replace(old, changed, StringComparison.Ordinal));
            device.Restart();
            device.WaitForScene("IslandsOverview");
            Assert.Equal(("parent-eva", "child-nora child-emil"), (device.Login.CurrentUserId, string.Join(' ', device.Children.Select(child => child.Id))));
        }
        device.Game.ExpectNoFailures();
    }

    /// <summary>The publisher adds services to the game later. Then an update lacks the file with their addresses.</summary>
    [Fact]
    public void Children_stay_when_game_gets_or_loses_services()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.EditServiceAddresses(text => text.Replace("\"qa\"", "\"production\"", StringComparison.Ordinal));
        device.LacksServiceAddresses = true;
        device.Restart();
        device.PlayFirstSession(crowns: 3);
        foreach (var hasServices in new[] { true, false })
        {
            device.LacksServiceAddresses = !hasServices;
            device.Restart();
            device.WaitForScene("Title");
            Assert.Equal((hasServices, 3), (device.Services.Get<BackendSettings>().HasAccounts, device.Progress.Status.Crowns));
        }
    }

    /// <summary>"No internet" would send the parent to the wrong place.</summary>
    [Fact]
    public void Login_names_settings_file_with_mistake()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.EditServiceAddresses(text => text.Replace("\"family\"", "\"families\"", StringComparison.Ordinal));
        device.Restart();
        device.WaitUntilLoaded();
        device.Tap("login");
        device.PassGate();
        device.WaitFor("Pebblecap.Ok");
        Assert.Contains(device.Game.Game.Scenes.All<Label>(), label => label.Text.Contains("services.json", StringComparison.Ordinal));
    }
}
