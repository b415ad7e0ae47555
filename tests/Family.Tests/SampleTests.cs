using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>What testers see of a family where there are no services.</summary>
public sealed class SampleTests
{
    [Fact]
    public void ATesterHasAccountsAndChildrenWithoutAnyServiceAndNobodyElseFindsThem()
    {
        using var computer = new FamilyComputer { Arguments = ["--tester"] };
        computer.Restart();
        // Another game on this computer seems to have an account.
        computer.WaitFor("account-found-use");
        computer.Game.Save("sample-greeting");
        computer.Tap("account-found-use");
        computer.Await(() => computer.Login.CurrentUserId == "sample-jon", "the account");
        computer.Await(() => computer.Children.Any(child => child.Nickname == "Liv"), "its child");
        // Their services can be in trouble, too.
        computer.WaitForBloom();
        computer.Tap("testers");
        computer.Tap("Start");
        computer.Tap("trouble");
        computer.Game.Save("tester-start-samples");
        Assert.Throws<BackendException>(() => computer.Game.Play(() => computer.Services.Get<IFamilyService>().CreateStubUser()));

        computer.Arguments = [];
        computer.Restart();
        Assert.NotEqual("sample-jon", computer.Login.CurrentUserId);
        Assert.DoesNotContain(computer.Children, child => child.Nickname == "Liv");
    }
}
