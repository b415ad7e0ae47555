using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>What testers see of a family where there are no services.</summary>
public sealed class SampleTests
{
    [Fact]
    public void ATesterHasAccountsAndChildrenWithoutAnyServiceAndNobodyElseFindsThem()
    {
        using var device = new FamilyTestDevice { Arguments = ["--tester"] };
        device.Restart();
        // Another game on this computer seems to have an account.
        device.WaitFor("account-found-use");
        device.Game.SavePicture("sample-greeting");
        device.Tap("account-found-use");
        device.Await(() => device.Login.CurrentUserId == "sample-jon", "the account");
        device.Await(() => device.Children.Any(child => child.Nickname == "Liv"), "its child");
        // Their services can be in trouble, too.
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
