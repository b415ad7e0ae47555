using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Sample accounts for testers, where there are no services.</summary>
public sealed class SampleTests
{
    [Fact]
    public void ATesterHasAccountsAndChildrenWithoutAnyServiceAndNobodyElseFindsThem()
    {
        using var device = new FamilyTestDevice { Arguments = ["--tester"] };
        device.Restart();
        // The samples include an account of another game on this computer.
        device.WaitFor("account-found-use");
        device.Game.SavePicture("sample-greeting");
        device.Tap("account-found-use");
        device.Await(() => device.Login.CurrentUserId == "sample-jon", "the account");
        device.Await(() => device.Children.Any(child => child.Nickname == "Liv"), "its child");
        // The simulated services can fail too.
        device.WaitForBloom();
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
