/*
 * Plays a first start from the splash to three crowns on a computer made without services, then
 * restarts it and compares the child's id, face and crowns with those from before.
 */
using Pawnhollow.Shell;

namespace Pawnhollow.Tests;

/// <summary>A family starts the game for the first time, and plays at once.</summary>
public sealed class FirstStartTests
{
    [Fact]
    public void WithoutAnyServerAFamilyPlaysAndFindsEverythingAgain()
    {
        using var computer = new FamilyComputer();
        computer.Game.Save("family-1-splash");
        computer.WaitFor("play");
        computer.Game.Wait(1.5);
        computer.Game.Save("family-2-first-start");
        computer.BeginToPlay();
        var child = Assert.Single(computer.Children);
        Assert.Equal(("Little Star", true), (child.Nickname, Framework.Faces.Names.Contains(child.Family.EmoteId)));
        computer.Earn(3);
        computer.Restart();
        computer.WaitForScene("Title");
        // The child was read before the restart, so an equal id means it was found again, not made
        // anew.
        Assert.Equal((child.Id, child.Family.EmoteId, 3), (computer.Children.Current!.Id, computer.Children.Current.Family.EmoteId, computer.Progress.Status.Crowns));
        computer.Game.ExpectNoFailures();
    }
}
