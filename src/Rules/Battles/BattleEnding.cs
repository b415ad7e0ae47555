using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Returns the player from a battle to the world, after a win or a loss.</summary>
internal sealed class BattleEnding(BattleRuler battle, BattleField field, IRewardService? rewardService)
{
    /// <summary>The items into which enemies turn, by cell. Null until the item is placed.</summary>
    private readonly Dictionary<Cell, ICollectible?> items = [];

    /// <summary>Cells with an item that the player has not picked up yet, including items that are still to be placed.</summary>
    public IEnumerable<Cell> ItemCells => items.Where(one => one.Value is not { Picked: true }).Select(one => one.Key);

    /// <summary>The board from which the player came.</summary>
    private Board World => battle.World;

    /// <summary>Turns the remaining enemies into items, and moves the player's piece to the cell where the winning move ended.</summary>
    public async Task Win()
    {
        if (field.Board.Parent is null) return;
        await All(TurnEnemiesIntoItems(), ReturnPlayerPiece());
        field.Reset();
        field.MergeIntoWorld();
    }

    /// <summary>Resets all battle pieces and returns the player's piece to where it came from.</summary>
    public async Task Lose()
    {
        await Hide([.. field.GetSide(player: false), .. field.GetSide(player: true)], 0.3);
        field.Reset();
        if (battle.IsOpenToWorld) field.MergeIntoWorld();
        var enemies = battle.IsOpenToWorld ? [] : field.GetSide(player: false).Select(piece => piece.PopUp(0.6));
        await All([.. enemies, SendPlayerPieceBack()]);
    }

    /// <summary>
    /// Records the cells of the enemies that will turn into items. If the game ends before that, the items are placed at the next start.
    /// </summary>
    public void RecordItems()
    {
        if (battle.IsFinalBattle) return;
        foreach (var enemy in field.GetSide(player: false)) items[enemy.Cell] = null;
    }

    /// <summary>Places the item of a defeated enemy in the world.</summary>
    public void DropItem(Cell cell)
    {
        if (battle.Settings.ItemEnemies is { } item && rewardService?.Lay(item, World, cell, battle.GameObject) is { } collectible) items[cell] = collectible;
    }

    private async Task SendPlayerPieceBack()
    {
        if (field.Board.Parent is null
            || World.Controller?.Switcher is not { CurrentPiece: { } playerPiece, PlayerMoves: [.., var last] } switcher) return;
        switcher.RemoveMove(last);
        await playerPiece.PopUp(0.4);
        await playerPiece.Walk(last.From);
    }

    private async Task TurnEnemiesIntoItems()
    {
        await Hide(field.GetSide(player: false), 0.25);
        foreach (var cell in ItemCells.Where(cell => items[cell] is null).ToArray()) DropItem(cell);
    }

    /// <summary>
    /// Returns the player's piece to the world. It jumps there from where the battle piece of its kind stood, while the other pieces
    /// disappear. If no such piece is left, it pops up.
    /// </summary>
    private async Task ReturnPlayerPiece()
    {
        var pieces = field.GetSide(player: true);
        var playerPiece = World.Controller?.Switcher.CurrentPiece;
        var battlePiece = playerPiece is null ? null : pieces.Find(piece => piece.IsAwake && piece.PieceName == playerPiece.PieceName);
        var hiding = Hide(pieces.Where(piece => piece != battlePiece), 0.3);
        if (playerPiece is not null)
        {
            playerPiece.GameObject.WorldPosition = battle.LastPlayerPosition;
            playerPiece.UpdateCellFromPosition();
            if (battlePiece is null) await playerPiece.PopUp(0.5);
            else await Leap(playerPiece, battlePiece);
        }
        await hiding;
    }

    private static async Task Leap(BoardPiece playerPiece, BoardPiece battlePiece)
    {
        playerPiece.GameObject.WorldPosition = battlePiece.GameObject.WorldPosition;
        (playerPiece.GameObject.Scale, playerPiece.GameObject.Active, battlePiece.GameObject.Active) = (Vector2.One, true, false);
        if (battlePiece.Cell == playerPiece.Cell) playerPiece.UpdatePositionFromCell();
        else await playerPiece.Leap(playerPiece.Cell, 0.9f, Mood.Happy);
    }

    private static Task Hide(IEnumerable<BoardPiece> pieces, double seconds) =>
        All(pieces.Where(piece => piece.IsAwake).Select(piece => piece.Scale(to: 0, seconds, Ease.BackIn)));
}
