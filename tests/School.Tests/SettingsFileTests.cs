using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A school whose settings file with the service addresses has got a mistake.</summary>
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
}
