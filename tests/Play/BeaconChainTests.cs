using System.Numerics;

namespace Pawnhollow.Tests;

/// <summary>Beacons of a designer: groups below one object open one after the other.</summary>
public sealed class BeaconChainTests : IDisposable
{
    private static readonly BeaconType Fleeting = new(), Lasting = new(MandatoryHideOnAccomplishment: false);

    private readonly TestGame game = new(one => one.Services.Bind(new BeaconSystemSettings { SilentOnAwake = false }));
    private readonly BeaconSystem system = new();
    private readonly Thing chain = new("Chain");

    public BeaconChainTests()
    {
        game.Game.Services.Bind(system);
        game.Add(new Thing("Camera", new Camera()));
        game.Add(new Thing("System", system));
        game.Add(chain);
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>An open group is "o", an accomplished one "x"; those that are shown are capital letters in the end.</summary>
    [Theory]
    [InlineData("xxoo", "xxOo", 2)]
    [InlineData("oxo", "OxO", 2)]
    [InlineData("ooo", "Ooo", null)]
    [InlineData("xxx", "xxx", null)]
    [InlineData("x-o", "x-O", 2)]
    public void WhoeverStandsBehindAnAccomplishedOneIsOpen(string groups, string active, int? current)
    {
        game.Do(() =>
        {
            foreach (var sign in groups) chain.Add(sign == '-' ? new Thing("Gap") : new Thing("Step", new BeaconGroup { Accomplished = sign == 'x' }));
            system.UpdateBeaconGroupRoots();
        });
        Assert.Equal(active, string.Concat(chain.Children.Select((step, i) => step.Find<BeaconGroup>() is { Active: true } ? 'O' : groups[i])));
        Assert.Equal(current, current is null ? null : system.BeaconGroupCurrent?.Thing.Index);
    }

    [Fact]
    public void AReachedGoalOpensTheNextOneAndSilenceHidesAll()
    {
        var king = new Thing("King", new BeaconAgent());
        Beacon[] beacons = [new() { Type = Fleeting }, new() { Type = Lasting }, new() { Type = Fleeting }];
        game.Add(king);
        game.Do(() =>
        {
            chain.Add(new Thing("First", new BeaconGroup { ShowBeaconsDelay = 0.5 }, new BeaconGroupAreaGoal(Area.Circle(1, new(5, 0))))
            {
                new Thing("A", beacons[0]), new Thing("B", beacons[1]),
            });
            chain.Add(new Thing("Second", new BeaconGroup(), new BeaconGroupAreaGoal(Area.Circle(1, new(9, 0)))) { new Thing("C", beacons[2]) });
        });
        game.Wait(0.6);
        Assert.Equal([beacons[0], beacons[1]], system.Beacons);
        game.Do(() => king.WorldPosition = new(5, 0));
        game.Wait(0.2);
        Assert.Equal([beacons[1], beacons[2]], system.Beacons);
        Assert.Equal([beacons[1], beacons[2]], system.BeaconVisibles);
        game.Do(() => system.Silent = true);
        Assert.Empty(system.Beacons);
        game.Do(() => system.Silent = false);
        game.Wait(0.1);
        Assert.Equal(2, system.Beacons.Count);
    }
}
