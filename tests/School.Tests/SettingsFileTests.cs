using Pawnhollow.Backend;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A school whose settings file with the service addresses has a mistake or is lost.</summary>
public sealed class SettingsFileTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Main_menu_explains_missing_services_and_children_can_play()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.EditServiceAddresses(text => text.Replace("\"login\"", "\"logins\"", StringComparison.Ordinal));
        device.Restart();
        ExpectExplanation("school-services-missing-empty");
        device.Tap("children");
        device.PassGate();
        device.SavePictures("school-services-missing-children");
        device.EditServiceAddresses(text => text.Replace("\"logins\"", "\"login\"", StringComparison.Ordinal));
        device.Restart();
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.ImportPupils("pupil-mia", "pupil-noah");
        device.EditServiceAddresses(text => text.Replace("\"login\"", "\"logins\"", StringComparison.Ordinal));
        device.Restart();
        ExpectExplanation("school-services-missing");
        device.Tap("child pupil-mia");
        ExpectRoomForLargeClass();
        // Nobody could log in again.
        device.Tap("menu");
        device.WaitFor("Pebblecap.StatusMenu.Quit");
        Assert.Null(device.Game.Game.Input.Find("Pebblecap.Login.LogOut"));
        Assert.DoesNotContain(device.Game.Game.Scenes.All<Label>(), label => label.Text == "Ada Berg");
        device.Tap("close");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");

        // In an upright window, the profiles of a large class push the primary button up to the explanation.
        void ExpectRoomForLargeClass()
        {
            var game = device.Game;
            game.RunOnMainThread(() =>
            {
                while (device.Children.Count < 21) device.Children.Add(new Profile($"kim-{device.Children.Count}", "Kim"));
            });
            game.Game.Display.Resize(720, 1280);
            game.Wait(1);
            game.SavePicture("school-services-missing-class");
            // The petals reach 150 pixels above the centre of the button.
            Assert.InRange(game.Game.Input.Find("launch")!.Value.Y - game.Game.Input.Find("services missing")!.Value.Y, 195, 300);
            game.Game.Display.Resize(1280, 720);
        }

        void ExpectExplanation(string picture)
        {
            device.WaitForScene("MainMenu");
            device.WaitForText("MainMenu.ServicesMissing", "services.json");
            Assert.Null(device.Game.Game.Input.Find("invitation"));
            device.SavePictures(picture);
        }
    }

    /// <summary>An update has replaced the folder of the program. The login has expired meanwhile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lost_services_file_is_reported_and_keeps_login_and_class(bool isLoggedIn)
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        if (isLoggedIn) device.ExpireStoredLogin();
        else device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout());
        device.LacksServiceAddresses = true;
        device.Restart();
        device.WaitForScene("MainMenu");
        device.WaitForText("MainMenu.ServicesFileMissing", "services.json");
        device.SavePictures("school-services-file-lost" + (isLoggedIn ? "" : "-empty"));
        device.Tap("menu");
        device.WaitFor("Pebblecap.StatusMenu.Quit");
        Assert.Null(device.Game.Game.Input.Find("Pebblecap.Login.LogOut"));
        if (!isLoggedIn) return;
        var token = device.Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!;
        Assert.NotEqual(token.RefreshToken, token.AccessToken);
        device.LacksServiceAddresses = false;
        device.Restart();
        device.WaitForScene("MainMenu");
        Assert.Equal((true, 2), (device.Services.Get<ILoginAccessController>().LoggedIn, device.Children.Count));
        device.Tap("children");
        device.PassGate();
        device.WaitForText("Pebblecap.Profiles.Safe");
    }

    /// <summary>The greeting must offer "Somebody else" without the file, too. Otherwise, the next child would play the game of the last pupil.</summary>
    [Fact]
    public void Pupil_is_still_greeted_without_services_file()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ida");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.ExpireStoredLogin();
        device.LacksServiceAddresses = true;
        device.Restart();
        device.WaitForText("MainMenu.ServicesFileMissing", "services.json");
        device.WaitFor("play");
        device.SavePictures("school-services-file-lost-pupil");
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.Tap("somebody else");
        device.WaitForText("WelcomeBackMenu.OnlyOne", "Ida");
        device.LacksServiceAddresses = false;
        device.Restart();
        device.WaitFor("play");
        Assert.Equal("pupil-ida", device.Services.Get<ILoginAccessController>().CurrentUser?.Id);
    }

    /// <summary>
    /// The school has ended its contract. The class of a teacher who had logged out is back, new profiles can be added, no logout removes them,
    /// and a deleted one is gone for good.
    /// </summary>
    [Fact]
    public void School_goes_on_without_services_in_offline_mode()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout(forceLogout: true));
        device.LogIn(UserType.Student, "Mia");
        device.WaitForScene("OpeningFilm");
        device.EditServiceAddresses(_ => """{"school":{"loginMode":"Offline","teacherGuide":"https://school.test/guide"}}""");
        device.Restart();
        device.WaitForScene("MainMenu");
        device.OpenTeacherTools();
        device.WaitFor("Pebblecap.StatusMenu.Guide");
        Assert.All(["Pebblecap.Login.LogOut", "Pebblecap.StatusMenu.ClassCode"], name => Assert.Null(device.Game.Game.Input.Find(name)));
        device.Tap("close");
        device.OpenChildren();
        device.WaitFor("new child");
        Assert.Equal(2, device.Children.Count);
        device.Tap("delete pupil-mia");
        device.WaitForText("are-you-sure-you-want-to-delete-this-user-profile");
        device.Tap("Pebblecap.Yes");
        device.Restart();
        device.WaitForScene("MainMenu");
        Assert.Equal(["pupil-noah"], device.Children.Select(child => child.Id));
        device.Game.ExpectNoFailures();
    }
}
