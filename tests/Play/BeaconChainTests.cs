using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A chain of beacon groups, each a step of a hint: the next one opens when the goals of the previous one are reached.</summary>
public sealed class BeaconChainTests : IDisposable
{
    private static readonly BeaconType Fleeting = new(), Lasting = new() { MandatoryHideOnAccomplishment = false };
    private static readonly BeaconType Listed = new() { MandatoryHideOnAccomplishment = false };

    private readonly TestGame game = new(one =>
    {
        one.Services.Bind<AudioSystem>();
        one.Services.Bind(new BeaconSystemSettings { SilentOnAwake = false });
    });
    private readonly BeaconSystem system = new();
    private readonly GameObject chain = new("Chain");

    public BeaconChainTests()
    {
        game.Game.Services.Bind(system);
        game.Add(new GameObject("Camera", new Camera()));
        game.Add(new GameObject("System", system));
        game.Add(chain);
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>
    /// "o" is an open group, "x" an accomplished one, "-" an object without a group. "O" is a group that is active in the end.
    /// </summary>
    [Theory]
    [InlineData("xxoo", "xxOo", 2)]
    [InlineData("oxo", "OxO", 2)]
    [InlineData("ooo", "Ooo", null)]
    [InlineData("xxx", "xxx", null)]
    [InlineData("x-o", "x-O", 2)]
    public void BeaconGroup_is_active_if_first_or_after_accomplished_one(string groups, string active, int? current)
    {
        game.RunOnMainThread(() =>
        {
            foreach (var sign in groups)
                chain.Add(sign == '-' ? new GameObject("Gap") : new GameObject("Step", new BeaconGroup { Accomplished = sign == 'x' }));
            system.OpenNextGroups();
        });
        Assert.Equal(active, string.Concat(chain.Children.Select((step, i) => step.Find<BeaconGroup>() is { Active: true } ? 'O' : groups[i])));
        Assert.Equal(current, system.BeaconGroupCurrent?.GameObject.SiblingIndex);
    }

    [Fact]
    public void Reached_goal_opens_next_BeaconGroup_and_Silent_hides_all()
    {
        var king = new GameObject("King", new BeaconAgent());
        Beacon[] beacons = [new() { Type = Fleeting }, new() { Type = Lasting }, new() { Type = Fleeting }, new() { Type = Listed }];
        game.Add(king);
        game.RunOnMainThread(() =>
        {
            var first = new BeaconGroup { ShowBeaconsDelay = 0.5, HiddenBeaconsOnAccomplished = [Listed] };
            chain.Add(new GameObject("First", first, new BeaconGroupAreaGoal(Area.Circle(1, new(5, 0))))
            {
                new GameObject("A", beacons[0]), new GameObject("B", beacons[1]), new GameObject("D", beacons[3]),
            });
            chain.Add(new GameObject("Second", new BeaconGroup(), new BeaconGroupAreaGoal(Area.Circle(1, new(9, 0)))) { new GameObject("C", beacons[2]) });
        });
        game.Wait(0.6);
        Assert.Equal([beacons[0], beacons[1], beacons[3]], system.Beacons);
        game.RunOnMainThread(() => king.WorldPosition = new(5, 0));
        game.Wait(0.2);
        Assert.Equal([beacons[1], beacons[2]], system.Beacons);
        Assert.Equal([beacons[1], beacons[2]], system.BeaconVisibles);
        game.RunOnMainThread(() => system.Silent = true);
        Assert.Empty(system.Beacons);
        game.RunOnMainThread(() => system.Silent = false);
        game.Wait(0.1);
        Assert.Equal(2, system.Beacons.Count);
    }

    /// <summary>
    /// The goals, in order: enter a cell, enter another cell with three coins, have the four coins that a trader asks for.
    /// </summary>
    [Fact]
    public void Beacon_goal_can_be_cell_item_amount_or_affordable_price()
    {
        var coins = new ItemType("Coins") { Multiplicity = 99 };
        var coin = new Item("coin", coins);
        var inventory = new Inventory("Test", new InventoryLayer("Coins", coins, new Slot(1, 1)));
        game.Game.Services.Bind(new InventorySystem(new InventorySystemSettings(inventory)));
        var items = new BoardPieceItemSystem();
        game.Game.Services.Bind(items).As<IRewardService>();
        game.Add(new GameObject("Items", items));
        inventory = game.Game.Services.Get<InventorySystem>().Inventory;
        BoardPieceInteractor square = new(), other = new();
        game.RunOnMainThread(() =>
        {
            chain.Add(new GameObject("Square", new BeaconGroup(), square, new BoardBeaconGroupCellGoal()));
            chain.Add(new GameObject("Coins", new BeaconGroup(), other, new BoardBeaconGroupItemGoal((coin, 3))));
            chain.Add(new GameObject("Price", new BeaconGroup(), new BoardTrader { Payments = [new TradeRequirement(coin, 4)] },
                new BoardTraderBeaconGroupGoal()));
            chain.Add(new GameObject("End", new BeaconGroup()));
        });
        Expect("Square");
        Enter(other);
        Expect("Square");
        Enter(square);
        Expect("Coins");
        game.RunOnMainThread(() => inventory.AddItem(coin, 3));
        Expect("Coins");
        Enter(other);
        Expect("Price");
        game.RunOnMainThread(() => inventory.AddItem(coin, 1));
        Expect("End");

        void Enter(BoardPieceInteractor cell) => game.RunOnMainThread(() => _ = cell.Run(() => cell.OnEnter(null!, null!)));

        void Expect(string open)
        {
            game.Step(2);
            Assert.Equal([open], system.BeaconGroupsActive.Select(group => group.GameObject.Name));
        }
    }
}
