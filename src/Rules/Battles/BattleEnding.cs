using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Brings the child back from a battle into the world.</summary>
internal sealed class BattleEnding(BattleRuler battle, BattleField field, IRewardService? rewardService)
{
    /// <summary>What enemies turn into, by the cells on which they stood. Null as long as it has yet to be laid there.</summary>
    private readonly Dictionary<Cell, ICollectible?> spoils = [];

    /// <summary>Where something lies that the child has yet to pick up, or will lie in a moment.</summary>
    public IEnumerable<Cell> Spoils => spoils.Where(one => one.Value is not { Picked: true }).Select(one => one.Key);

    /// <summary>The board from which the child came.</summary>
    private Board World => battle.World;

    /// <summary>The enemies who still stand turn into coins, and the child's own piece walks on where its last move ended.</summary>
    public async Task Win()
    {
        if (field.Board.Parent is null) return;
        await All(TurnEnemiesIntoItems(), BringLeaderBack());
        field.Reset();
        field.Close();
    }

    /// <summary>The pieces go back to their start, and at the same time the child's own piece to where it came from.</summary>
    public async Task Lose()
    {
        await Hide([.. field.GetSide(player: false), .. field.GetSide(player: true)], 0.3);
        field.Reset();
        if (battle.IsOpenToWorld) field.Close();
        var enemies = battle.IsOpenToWorld ? [] : field.GetSide(player: false).Select(piece => piece.PopUp(0.6));
        await All([.. enemies, SendLeaderBack()]);
    }

    /// <summary>
    /// Notes where the enemies stand who will turn into something, so that the child gets all of it even if the game ends before that.
    /// </summary>
    public void PromiseItems()
    {
        if (battle.IsFinalBattle) return;
        foreach (var enemy in field.GetSide(player: false)) spoils[enemy.Cell] = null;
    }

    /// <summary>Lays into the world what enemies turn into.</summary>
    public void DropItem(Cell cell)
    {
        if (battle.Settings.ItemEnemies is { } item && rewardService?.Lay(item, World, cell, battle.GameObject) is { } collectible) spoils[cell] = collectible;
    }

    private async Task SendLeaderBack()
    {
        if (field.Board.Parent is null
            || World.Controller?.Switcher is not { CurrentPiece: { } leader, PlayerMoves: [.., var last] } switcher) return;
        switcher.RemoveMove(last);
        await leader.PopUp(0.4);
        await leader.Walk(last.From);
    }

    private async Task TurnEnemiesIntoItems()
    {
        await Hide(field.GetSide(player: false), 0.25);
        foreach (var cell in Spoils.Where(cell => spoils[cell] is null).ToArray()) DropItem(cell);
    }

    /// <summary>
    /// Brings the child's own piece back into the world. It leaps there from where it fought, while the others go to rest. A piece that was
    /// lost pops up.
    /// </summary>
    private async Task BringLeaderBack()
    {
        var pieces = field.GetSide(player: true);
        var leader = World.Controller?.Switcher.CurrentPiece;
        var own = leader is null ? null : pieces.Find(piece => piece.IsAwake && piece.PieceName == leader.PieceName);
        var resting = Hide(pieces.Where(piece => piece != own), 0.3);
        if (leader is not null)
        {
            leader.GameObject.WorldPosition = battle.LastPlayerPosition;
            leader.UpdateCellFromPosition();
            if (own is null) await leader.PopUp(0.5);
            else await Leap(leader, own);
        }
        await resting;
    }

    private static async Task Leap(BoardPiece leader, BoardPiece own)
    {
        leader.GameObject.WorldPosition = own.GameObject.WorldPosition;
        (leader.GameObject.Scale, leader.GameObject.Active, own.GameObject.Active) = (Vector2.One, true, false);
        if (own.Cell == leader.Cell) leader.UpdatePositionFromCell();
        else await leader.Leap(leader.Cell, 0.9f, Mood.Happy);
    }

    private static Task Hide(IEnumerable<BoardPiece> pieces, double seconds) =>
        All(pieces.Where(piece => piece.IsAwake).Select(piece => piece.Scale(to: 0, seconds, Ease.BackIn)));
}
