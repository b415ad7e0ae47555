using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Sample users for testers, which work without any services.</summary>
public sealed class SampleTests
{
    [Fact]
    public void ATesterIsAPupilAndATeacherWithoutAnyServiceAndNobodyElseFindsThem()
    {
        using var device = new SchoolTestDevice(null) { Arguments = ["--tester"] };
        device.Restart();
        device.LogIn(UserType.Student, "");
        device.WaitFor("code");
        device.Type("owls1");
        device.Tap("join");
        device.WaitFor("this is me");
        device.Save("sample-pupil");
        device.Tap("crab");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        Assert.Equal(("Mia", "Owls"), (device.Children.Current!.Nickname, device.Children.Current!.Groups.Single().Name));

        device.Restart();
        device.LogIn(UserType.Teacher, "");
        device.WaitForScene(nameof(MainMenu));
        device.Save("sample-teacher");
        device.Game.ExpectNoFailures();

        device.Arguments = [];
        device.Restart();
        device.WaitForScene(nameof(MainMenu));
        Assert.Empty(device.Children);
        Assert.False(device.Services.Get<Backend.ILoginAccessController>().LoggedIn);
    }
}
