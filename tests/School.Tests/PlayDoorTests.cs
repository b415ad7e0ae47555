using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>At school too a child gets first what it has reached elsewhere, whichever scene it comes to.</summary>
public sealed class PlayDoorTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Mend();

    [Fact]
    public void EverySceneInWhichAPupilPlaysLiesBehindTheDoor()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Mia");
        computer.WaitFor("this is me");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        computer.Game.Load("Login");
        computer.WaitFor("play");
        var synchronizer = computer.Services.Get<ProfileSynchronizerManager>().GetOrCreate(computer.Children.Current!);
        computer.Game.UntilOutside(() => !synchronizer.IsSynchronizing);
        Assert.Equal([nameof(Login), nameof(MainMenu), nameof(ProfileContext), "Title"],
            computer.Game.Game.Content.Names<SceneTemplate>().ToArray().Where(scene => !Asks(scene)).Order(StringComparer.Ordinal));

        bool Asks(string scene)
        {
            var passing = Task.CompletedTask;
            computer.Game.Do(() => passing = computer.Services.Get<Scenes.ISceneGate>().Pass(scene));
            var asks = synchronizer.IsSynchronizing;
            computer.Game.UntilOutside(() => passing.IsCompleted);
            return asks;
        }
    }
}
