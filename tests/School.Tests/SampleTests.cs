using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>What testers see of a school where there are no services.</summary>
public sealed class SampleTests
{
    [Fact]
    public void ATesterIsAPupilAndATeacherWithoutAnyServiceAndNobodyElseFindsThem()
    {
        using var computer = new SchoolComputer(null) { Arguments = ["--tester"] };
        computer.Restart();
        computer.LogIn(UserType.Student, "");
        computer.WaitFor("code");
        computer.Type("owls1");
        computer.Tap("join");
        computer.WaitFor("this is me");
        computer.Save("sample-pupil");
        computer.Tap("crab");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        Assert.Equal(("Mia", "Owls"), (computer.Children.Current!.Nickname, computer.Children.Current!.Groups.Single().Name));

        computer.Restart();
        computer.LogIn(UserType.Teacher, "");
        computer.WaitForScene(nameof(MainMenu));
        computer.Save("sample-teacher");
        computer.Game.ExpectNoFailures();

        computer.Arguments = [];
        computer.Restart();
        computer.WaitForScene(nameof(MainMenu));
        Assert.Empty(computer.Children);
        Assert.False(computer.Services.Get<Backend.ILoginAccessController>().LoggedIn);
    }
}
