using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>What the game adds to the rules of the world: items, warnings and hints.</summary>
public sealed class WorldItemsAndHintsTests
{
    /// <summary>A pawn moves two cells onto a coin and is captured there. It does not get the coin, and it keeps its double step.</summary>
    [Fact]
    public void Captured_player_does_not_keep_item_of_that_move()
    {
        var coins = new ItemType("Coins") { Multiplicity = 99 };
        var inventory = new Inventory("Empty", new InventoryLayer("Coins", coins, new Slot(1, 1)));
        var system = new InventorySystem(new InventorySystemSettings(inventory));
        using var game = new BoardGame(BoardGame.Read("...../o...q/...../K....", "World"), game =>
        {
            game.Services.Bind(system);
            var items = new BoardPieceItemSystem();
            game.Services.Bind(items).As<IRewardService>();
            game.Scenes.PersistentScene.Add(new GameObject("Items", items));
        });
        var coin = game.PieceAt(0, 2);
        game.Game.RunOnMainThread(() =>
        {
            coin.GameObject.Add(new BoardPieceItem { Item = new Item("coin", coins) });
            game.Board.Controller!.Switcher.SwitchPiece("p");
        });
        game.AddBehaviors(game.PieceAt(4, 2), new BehaviorAggressive());
        // The game can be closed in any frame, so a coin that is back on its cell must not count as taken.
        game.Game.RunOnMainThread(() => coin.GameObject.Add(new EachFrame(() => Assert.False(coin.GameObject.Get<BoardPieceItem>().Picked))));
        game.Walk(new Cell(0, 2));
        Assert.Equal((new Cell(0, 0), false), (game.PlayerPiece.Cell, game.PlayerPiece.HasMoved));
        Assert.Equal((true, true, false), (coin.IsAwake, game.Board.ContainsPiece(coin), coin.GameObject.Get<BoardPieceItem>().Picked));
        Assert.Equal(0, system.Inventory.Count(coin.GameObject.Get<BoardPieceItem>().Item!));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The card has filled the screen and flown into the bag, so it must still be there after the capture.</summary>
    [Fact]
    public void Captured_player_keeps_card_of_that_move()
    {
        var cards = new ItemType("Cards") { Multiplicity = 1 };
        var system = new InventorySystem(new InventorySystemSettings(new Inventory("Empty", new InventoryLayer("Cards", cards, new Slot(1, 1)))));
        using var game = new BoardGame(BoardGame.Read("...../K.o.q/.....", "World"), game =>
        {
            game.Services.Bind(system);
            var items = new BoardPieceItemSystem();
            game.Services.Bind(items).As<IRewardService>();
            game.Scenes.PersistentScene.Add(new GameObject("Items", items));
        });
        var (find, card) = (game.PieceAt(2, 1), new Card("card", cards) { Category = new CardCategory("ways") });
        game.Game.RunOnMainThread(() =>
        {
            find.GameObject.Add(new BoardPieceItem { Item = card });
            game.Board.Controller!.Switcher.SwitchPiece("r");
        });
        game.AddBehaviors(game.PieceAt(4, 1), new BehaviorAggressive());
        game.Walk(new Cell(2, 1));
        Assert.Equal((new Cell(0, 1), 1, false), (game.PlayerPiece.Cell, system.Inventory.Count(card), game.Board.ContainsPiece(find)));
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The rook finds a coin, buys a knight with it and is captured, all on one cell. The purchase is not undone. The found coin returns
    /// to the board only if the player has another one to give back.
    /// </summary>
    [Theory]
    [InlineData(0, "0 coins, 1 knights, 0 on the board")]
    [InlineData(2, "1 coins, 1 knights, 1 on the board")]
    public void Captured_player_keeps_purchase_of_that_move(int coinsBefore, string expected)
    {
        var (coins, pieces) = (new ItemType("Coins") { Multiplicity = 99 }, new ItemType("Pieces") { Multiplicity = 9 });
        var (coin, knight) = (new Item("coin", coins), new Item("knight", pieces));
        var system = new InventorySystem(new InventorySystemSettings(new Inventory("Empty",
            new InventoryLayer("Coins", coins, new Slot(1, 1)), new InventoryLayer("Pieces", pieces, new Slot(1, 1)))));
        using var game = new BoardGame(BoardGame.Read("...../K.o.q/.....", "World"), game =>
        {
            game.Services.Bind(system);
            var items = new BoardPieceItemSystem();
            game.Services.Bind(items).As<IRewardService>();
            game.Scenes.PersistentScene.Add(new GameObject("Items", items));
        });
        var find = game.PieceAt(2, 1);
        game.Game.RunOnMainThread(() =>
        {
            if (coinsBefore > 0) system.Inventory.AddItem(coin, coinsBefore);
            find.GameObject.Add(new BoardPieceItem { Item = coin });
            var trader = new BoardTrader { Payments = [new TradeRequirement(coin, 1)], Sells = [new TradeOutput(knight)], TradeMultiplicity = 1 };
            var plate = new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = find.Cell };
            game.Scene.Add(new GameObject("Trader", trader));
            game.Board.GameObject.Add(new GameObject("Plate", plate, new BoardTradingSpot { Trader = trader }) { Position = find.Cell.Centre });
            game.Board.AddPiece(plate);
            game.Board.Controller!.Switcher.SwitchPiece("r");
        });
        game.AddBehaviors(game.PieceAt(4, 1), new BehaviorAggressive());
        game.Walk(new Cell(2, 1));
        Assert.Equal(new Cell(0, 1), game.PlayerPiece.Cell);
        Assert.Equal(expected,
            $"{system.Inventory.Count(coin)} coins, {system.Inventory.Count(knight)} knights, {(find.IsAwake ? 1 : 0)} on the board");
        game.Game.ExpectNoFailures();
    }

    /// <summary>The queen watches the cell that the king enters. The markers must warn the player before its next move.</summary>
    [Fact]
    public void NightQueen_shows_threat_markers_when_she_senses_player()
    {
        using var game = Play("K....q|......");
        var queen = game.PieceAt(5, 1);
        queen.Sensor = new AreaSensor([new Cell(1, 0)]);
        game.AddBehaviors(queen, new BehaviorLookout());
        game.Game.RunOnMainThread(() => queen.GameObject.Add(new NightQueen()));
        game.Walk(new Cell(1, 0));
        game.Game.Step();
        Assert.NotEmpty(game.Board.GameObject.Descendant("Markers")!.Get<BoardHighlight>()[queen]);
    }

    /// <summary>
    /// The rook threatens the king, which could capture the pawn. The king shrinks back, moves away, and then reacts to neither of them.
    /// </summary>
    [Fact]
    public void King_calms_down_after_moving_away_from_threat()
    {
        using var game = Play("......|K....r|p.....");
        game.AddBehaviors(game.PieceAt(5, 1), new BehaviorAggressive());
        game.Game.Until(() => game.PlayerPiece.Mood == Mood.Check);
        game.Game.Until(() => game.PlayerPiece.Mood == Mood.Calm);
        game.Walk(new Cell(1, 2));
        game.Game.Wait(5);
        Assert.Equal(Mood.Calm, game.PlayerPiece.Mood);
    }

    [Fact]
    public void Hints_and_move_markers_respect_any_IThreat()
    {
        var arena = BoardGame.Read("M.k", "Battle", "Arena", new Cell(3, 0));
        using var game = new BoardGame(BoardGame.Read(".../Ko.", "World").With(arena));
        var finder = new HintFinder();
        game.Game.RunOnMainThread(() =>
        {
            game.PieceAt(1, 0).GameObject.Add(new Bog());
            game.Scene.Add(new GameObject("Next", finder));
        });
        game.Game.Wait(0.5);
        Assert.Equal(new Cell(1, 1).Centre, finder.FindNextTouch());
        Assert.Contains(new Cell(1, 0), Flowers());
        game.Walk(new Cell(1, 0));
        Assert.Equal((new Cell(0, 0), false), (game.PlayerPiece.Cell, game.PlayerPiece.IsTrapped));
        Assert.DoesNotContain(new Cell(1, 0), Flowers());

        IEnumerable<Cell> Flowers() =>
            game.Board.Ruler!.GameObject.FindBelow<BoardHighlight>()![game.PlayerPiece].Select(marker => Cell.At(marker.Position));
    }

    /// <summary>In the castle, a sleepwalker can cut off all goals until the player has moved.</summary>
    [Fact]
    public void Hint_shows_some_step_if_no_goal_can_be_reached()
    {
        using var game = Play("K.");
        var finder = new HintFinder();
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Next", finder)));
        game.Game.Wait(0.5);
        Assert.Equal(new Cell(1, 0).Centre, finder.FindNextTouch());
    }

    private static BoardGame Play(string drawing) => new(BoardGame.Read(drawing.Replace('|', '/'), "World"));

    private sealed class EachFrame(Action what) : Component
    {
        protected override void LateUpdate() => what();
    }

    private sealed class Bog : BoardPieceInteractor, IThreat
    {
        public bool Threatens(PieceArrival pieceArrival, Board board) => pieceArrival.To == BoardPiece!.Cell;

        public override async Task OnEnter(BoardPiece piece, Board board)
        {
            piece.IsTrapped = true;
            await Frame();
        }
    }
}
