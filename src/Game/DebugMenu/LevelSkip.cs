using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Takes a tester to any board, as if the player had completed all boards before it and found every item. Later boards are reset. Items
/// that the tester has added stay.
/// </summary>
public sealed class LevelSkip(Game game, CurrentProfile current, ProfileFiles files)
{
    /// <param name="world">The world of the story.</param>
    /// <param name="chunk">Index of the chapter in the world.</param>
    /// <param name="board">Index of the board in the chapter.</param>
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

    /// <summary>Creates the save. If the board begins with a battle, returns the cell that the player must enter to start it.</summary>
    private async Task<Cell?> Prepare(World world, int chunk, int board)
    {
        files.Use(current.Profile, file => file.Progress.Change(status =>
        {
            var save = new Save();
            DebugItemGrants.Copy(status.Save, save);
            (status.Save, status.IsFirstLaunch) = (save, false);
        }));
        // Load each chapter for a moment, so that its own components write the save.
        foreach (var number in world.Order.TakeWhile(number => number != chunk).Append(chunk))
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
        // Never end the transaction: skipped progress must cause no animations and no analytics events.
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

    /// <summary>Completes a board. Collects its items first, because they are needed for the payments.</summary>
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
            Give(inventory, friend.Find<IRecruit>()!.RecruitItem, 1);
            friend.Active = false;
        }
        foreach (var gameObject in things)
        {
            if (gameObject.Find<BattleRuler>() is { IsWon: false } battle) Win(battle, inventory);
            if (gameObject.Find<BoardTrader>() is { HasTradesLeft: true, TradeMultiplicity: < int.MaxValue } trader) Trade(trader, inventory);
            // Saved flags mean that something has been done, so set them all.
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

    /// <summary>Adds or, with a negative amount, removes items, as far as the inventory allows.</summary>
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

    /// <summary>
    /// Places the player's piece on the first cell of the board. If that cell starts a battle, places the piece just before it and returns
    /// the cell.
    /// </summary>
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

    /// <summary>Distance for sorting. A neighbour beside the cell is nearer than a diagonal one.</summary>
    private static int Distance(Cell one, Cell other)
    {
        var (x, y) = (Math.Abs(one.X - other.X), Math.Abs(one.Y - other.Y));
        return 2 * Math.Max(x, y) + Math.Min(x, y);
    }

    private static IEnumerable<Cell> CellsOf(Board board) => board.SubBoards.Where(inner => !inner.Interior).SelectMany(CellsOf).Concat(board.Navigation);
}
