using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Opens sheets of a family on a computer where a parent is signed in.</summary>
public abstract class FamilySheetWalkTests(ServicesFixture fixture, ITestOutputHelper output) : SheetWalkTests(output), IClassFixture<ServicesFixture>
{
    /// <summary>How long a player waits for an answer, in seconds.</summary>
    private const double TimeOfPlayers = 10;

    /// <summary>Opens them in a scene, reads the other scenes, and gives the names of all sheets that came.</summary>
    protected IReadOnlyCollection<string> Walk(string scene, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        FamilyComputer? computer = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                computer?.Dispose();
                fixture.Services.Town.BeginAnew();
                computer = new FamilyComputer(fixture.Services);
                computer.LogIn("Eva Lind");
                computer.Game.Load(scene);
                computer.Game.Wait(1);
                computer.Visitor.Name = "";
                computer.Services.Get<FamilyRequests>().Timeout = TimeOfPlayers;
                Rename(computer.Game);
                // There can be more of them than have room.
                foreach (var text in new[] { "language", "device" }) computer.Services.Bind(new SettingsLine("heart", text, _ => Task.CompletedTask) { Order = 50 });
                return computer.Game;
            }, new SlowServices(fixture.Services.Switches, () => IsSame(computer!)));
            Walk(walk, sheets, scenes);
            return walk.Seen;
        }
        finally
        {
            computer?.Dispose();
        }
    }

    /// <summary>Whether the account has the children that are here, as long as it is signed in. One who plays is not taken out of its game.</summary>
    private bool IsSame(FamilyComputer computer)
    {
        var (account, sessions) = (computer.Login.CurrentUserId, computer.Services.Get<IProfileSessionManager>());
        if (account.Length == 0) return true;
        var different = fixture.Services.Town.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Id).ToHashSet());
        different.SymmetricExceptWith(computer.Children.Where(child => child.Account == account).Select(child => child.Id));
        return different.All(id => computer.Children.Get(id) is { } child && sessions.IsPlaying(child));
    }
}
