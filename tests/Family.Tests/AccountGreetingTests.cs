using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>What a family sees before another account replaces its own.</summary>
public sealed class AccountGreetingTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>The children would move into the account of another game. Without an adult they play on, and are not asked again.</summary>
    [Fact]
    public void Child_cannot_accept_account_of_other_game()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        var account = device.Login.CurrentUserId;
        device.Accounts = other.Accounts;
        device.Restart();
        Expect(device, "Another game here uses this account:", "family-account-found");
        device.Tap("AccountFound.Use");
        device.PassGate("2019");
        device.WaitForScene("Title");
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal(account, device.Login.CurrentUserId);
    }

    /// <summary>New crowns are only on this computer until then.</summary>
    [Fact]
    public void Dialogs_after_ended_login_ask_for_it()
    {
        const string Words = "New crowns are only on this computer. Log in to keep them safe.";
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");
        using var device = new FamilyTestDevice(fixture.Services);
        device.SignUp("Anna Home");
        device.Services.Get<LoginStore>().Data.Token.RefreshToken = "of an older password";
        device.ExpireLogin();
        device.Accounts = other.Accounts;
        device.Restart();
        Expect(device, Words, "family-account-found-wait");
        device.Tap("AccountFound.Next");
        device.WaitForScene("Title");
        device.OpenSettings();
        Expect(device, Words, "family-settings-ended");
        device.Game.Load("Title");
        device.Tap("parents");
        device.PassGate();
        device.Tap("AccountFound.Next");
        Expect(device, Words, "family-login-ended");
        device.Tap("Common.NotNow");
        device.WaitForScene("WhoPlays");
    }

    /// <summary>The password was changed on another computer. The page asks to log in, so it needs a button for that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Account_page_offers_login_when_login_ends_meanwhile(bool isLoggingOut)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.SignUp("Anna Home");
        device.OpenSettings();
        device.WaitFor("log out");
        if (isLoggingOut)
        {
            device.Tap("log out");
            device.WaitFor("logout");
        }
        device.Services.Get<LoginStore>().Data.Token.RefreshToken = "of an older password";
        device.ExpireLogin();
        device.Game.RunOnMainThread(device.Services.Get<AccountProfiles>().RefreshInBackground);
        device.WaitUntil(() => !device.Login.LoggedIn, "the end of the login");
        if (isLoggingOut) device.Game.Press(Key.Escape);
        device.Game.Wait(1);
        Assert.NotNull(device.Game.Game.Input.Find("login"));
        Assert.Null(device.Game.Game.Input.Find("log out"));
    }

    private static void Expect(FamilyTestDevice device, string words, string picture)
    {
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == words), picture);
        device.Game.Wait(1);
        device.Game.SavePicture(picture);
    }
}
