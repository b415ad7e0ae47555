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
