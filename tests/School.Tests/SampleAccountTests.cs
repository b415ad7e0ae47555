using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Sample users for testers, which work without any services.</summary>
public sealed class SampleAccountTests
{
    [Fact]
    public void Sample_users_are_available_only_to_testers()
    {
        using var device = new SchoolTestDevice(null) { Arguments = ["--tester"] };
        device.Restart();
        device.LogIn(UserType.Student, "");
        device.WaitFor("code");
        device.Type("owls1");
        device.Tap("join");
        device.WaitFor("this is me");
        device.SavePictures("sample-pupil");
        device.Tap("crab");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        Assert.Equal(("Mia", "Owls"), (device.Children.Current!.Nickname, device.Children.Current!.Groups.Single().Name));

        device.Restart();
        device.LogIn(UserType.Teacher, "");
        device.WaitForScene(nameof(MainMenu));
        device.SavePictures("sample-teacher");
        device.Game.ExpectNoFailures();

        device.Arguments = [];
        device.Restart();
        device.WaitForScene(nameof(MainMenu));
        Assert.Empty(device.Children);
        Assert.False(device.Services.Get<Backend.ILoginAccessController>().LoggedIn);
    }
}
