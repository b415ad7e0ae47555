using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Brings a tester to any board, as a child would come there who has done all boards before it and found everything on them. What is behind
/// them is as new, and what the tester has given the child stays.
/// </summary>
public sealed class LevelSkip(Game game, CurrentProfile current, ProfileFiles files)
{
    /// <param name="world">The story.</param>
    /// <param name="chunk">The number of the chapter in it, from 0.</param>
    /// <param name="board">The number of the board in that, from 0.</param>
    public SceneAsyncOperation GoTo(World world, int chunk, int board)
    {
        Cell? firstStep = null;
        var operation = current.Reopen(world.Chunks[chunk].Scene.ToString(), async () => firstStep = await Prepare(world, chunk, board));
        operation.OutroComplete += arrived =>
        {
            if (firstStep is { } cell) arrived.Scene!.Find<Board>()!.Touch(cell.Centre, 1);
        };
        return operation;
    }

    /// <summary>Gives the square on which the child still has to step, where that begins a fight.</summary>
    private async Task<Cell?> Prepare(World world, int chunk, int board)
    {
        files.Use(current.Profile, file => file.Progress.Change(status =>
        {
            var save = new Save();
            DebugItemGrants.Copy(status.Save, save);
            (status.Save, status.IsFirstLaunch) = (save, false);
        }));
        // Each chapter knows best what it saves, so they are there for a moment, one after the other.
        for (var number = 0; number <= chunk; number++)
        {
            var scene = await game.Scenes.Load(world.Chunks[number].Scene.ToString());
            await Frame();
            await Frame();
            if (Play(scene, number == chunk ? board : int.MaxValue) is { } step) return step;
        }
        return null;
    }

    private static Cell? Play(Scene scene, int number)
    {
        Cell? firstStep = null;
        var system = scene.Services.Get<InventorySystem>();
        // What a tester leaps over is neither celebrated nor reported.
        system.BeginTransaction();
        var inventory = system.Inventory;
        var boards = scene.Services.Get<BoardSequence>().Boards;
        foreach (var board in boards.Take(number)) Finish(board, inventory);
        if (number > boards.Count) scene.Services.Find<WorldContext>()?.FinishWorld();
        else if (number > 0) firstStep = Enter(scene.Services.Get<PlayerPieceSystem>().Player!, boards[number - 1], boards[number]);
        if (number <= boards.Count)
        {
            var (status, items) = (scene.Services.Get<ProfileStatusManager>().Status, scene.Services.Get<ItemDataBase>());
            foreach (var (name, amount) in DebugItemGrants.Read(status.Save)) Give(inventory, items.GetItem(name), amount);
        }
        scene.Services.Get<SaveSystem>().Save();
        return firstStep;
    }

    /// <summary>First all that lies about is found, then it is there to be paid with.</summary>
    private static void Finish(Board board, Inventory inventory)
    {
        var things = board.GameObject.AllBelow<SaverBase>(includeInactive: true).Select(saver => saver.GameObject)
            .Where(gameObject => gameObject.Find<BoardPiecePlayer>() is null).ToArray();
        foreach (var found in things.Select(gameObject => gameObject.Find<BoardPieceItem>()).OfType<BoardPieceItem>())
        {
            if (found is { Picked: false, IsPrize: false, Item: { } item }) Give(inventory, item, 1);
            found.GameObject.Active = false;
        }
        foreach (var friend in things.Where(gameObject => gameObject.Find<IRecruit>() is not null))
        {
            Give(inventory, friend.Find<IRecruit>()!.Self, 1);
            friend.Active = false;
        }
        foreach (var gameObject in things)
        {
            if (gameObject.Find<BattleRuler>() is { IsWon: false } battle) Win(battle, inventory);
            if (gameObject.Find<BoardTrader>() is { HasTradesLeft: true, TradeMultiplicity: < int.MaxValue } trader) Trade(trader, inventory);
            // What is stored as a flag says that something has been done.
            foreach (var field in gameObject.Components.SelectMany(SaveableField.AllOf))
            {
                if (field.Save() is { Value: "False" } undone) field.Load(undone with { Value = "True" });
            }
        }
    }

    private static void Win(BattleRuler battle, Inventory inventory)
    {
        var prizes = battle.BattleBoard.GameObject.AllBelow<BoardPieceItem>(includeInactive: true).Where(item => item.IsPrize).Select(item => item.Item);
        var gift = battle.Settings.Gift is { } name ? battle.Game.Content.Find<Item>(name) : null;
        foreach (var won in prizes.Append(gift).OfType<Item>()) Give(inventory, won, 1);
    }

    private static void Trade(BoardTrader trader, Inventory inventory)
    {
        if (trader.CanTrade())
        {
            foreach (var payment in trader.Payments.Where(payment => payment.RemoveFromInventory))
                Give(inventory, payment.Item, -payment.Amount);
        }
        foreach (var (item, amount) in trader.Sells) Give(inventory, item, amount);
        trader.TradeCount = trader.TradeMultiplicity;
    }

    /// <summary>As many as the child can have, and no fewer than none.</summary>
    private static void Give(Inventory inventory, Item item, int amount)
    {
        if (!inventory.ContainsLayer(item.ItemType)) return;
        for (; amount != 0; amount -= Math.Sign(amount))
        {
            if (!inventory.CanExchange(amount < 0 ? [(item, 1)] : [], amount > 0 ? [(item, 1)] : [])) return;
            if (amount > 0) inventory.AddItem(item, 1);
            else inventory.RemoveItem(item, 1);
        }
    }

    /// <summary>It stands on the first square behind the board before. If that square has to be fought for, it stands just before it.</summary>
    private static Cell? Enter(BoardPiecePlayer player, Board before, Board board)
    {
        var taken = board.Root.GetPieces(includeSubBoards: true).Select(piece => piece.Cell).ToHashSet();
        var left = CellsOf(before).ToArray();
        var first = CellsOf(board).Where(cell => !taken.Contains(cell)).MinBy(cell => left.Min(other => Distance(cell, other)));
        var isFoughtFor = board.Root.GetContainer(first)?.Ruler is BattleRuler { IsWon: false };
        var start = isFoughtFor ? left.Where(cell => !taken.Contains(cell)).MinBy(cell => Distance(cell, first)) : first;
        player.GameObject.WorldPosition = start.Centre;
        player.BoardPiece.UpdateCellFromPosition();
        player.ValidatedPosition = start.Centre;
        return isFoughtFor ? first : null;
    }

    /// <summary>Straight beside each other is nearer than across a corner.</summary>
    private static int Distance(Cell one, Cell other)
    {
        var (x, y) = (Math.Abs(one.X - other.X), Math.Abs(one.Y - other.Y));
        return 2 * Math.Max(x, y) + Math.Min(x, y);
    }

    private static IEnumerable<Cell> CellsOf(Board board) => board.SubBoards.Where(inner => !inner.Interior).SelectMany(CellsOf).Concat(board.Navigation);
}
