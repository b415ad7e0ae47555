using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Sample accounts for testers, where there are no services.</summary>
public sealed class SampleAccountTests
{
    [Fact]
    public void Sample_accounts_are_available_only_to_testers()
    {
        using var device = new FamilyTestDevice { Arguments = ["--tester"] };
        device.Restart();
        // The samples include an account of another game on this computer.
        device.WaitFor("AccountFound.Use");
        device.Game.SavePicture("sample-greeting");
        device.Tap("AccountFound.Use");
        device.WaitUntil(() => device.Login.CurrentUserId == "sample-jon", "the account");
        device.WaitUntil(() => device.Children.Any(child => child.Nickname == "Liv"), "its child");
        // The simulated services can fail too.
        device.WaitUntilLoaded();
        device.Tap("testers");
        device.Tap("Start");
        device.Tap("trouble");
        device.Game.SavePicture("tester-start-samples");
        Assert.Throws<BackendException>(() => device.Game.RunToEnd(() => device.Services.Get<IFamilyService>().CreateStubUser()));

        device.Arguments = [];
        device.Restart();
        Assert.NotEqual("sample-jon", device.Login.CurrentUserId);
        Assert.DoesNotContain(device.Children, child => child.Nickname == "Liv");
    }
}
