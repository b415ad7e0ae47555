namespace Pawnhollow;

/// <summary>Brings the child back from a battle into the world.</summary>
internal sealed class BattleEnding(BattleRuler battle, BattleField field, BoardPieceItemSystem? items)
{
    /// <summary>The board from which the child came.</summary>
    private Board World => battle.World;

    /// <summary>Everybody who still stands turns into a coin, and the child's own piece walks on where its last move ended.</summary>
    public async Task Win()
    {
        if (field.Board.Parent is null) return;
        await Hide(field.GetSide(false), 0.25);
        if (!battle.IsFinalBattle) DropItems();
        await Hide(field.GetSide(true), 0.75);
        if (World.Controller?.Switcher.CurrentPiece is { } leader)
        {
            leader.Thing.WorldPosition = battle.LastPlayerPosition;
            leader.UpdateCellFromPosition();
            await leader.PopUp(1);
        }
        field.Reset();
        field.Close();
    }

    /// <summary>The pieces go back to their start, and the child's own piece to where it came from.</summary>
    public async Task Lose()
    {
        await Hide([.. field.GetSide(false), .. field.GetSide(true)], 0.75);
        field.Reset();
        if (battle.IsOver) field.Close();
        else await All(field.GetSide(false).Select(piece => piece.PopUp(0.75)));
        if (field.Board.Parent is null || World.Controller?.Switcher is not { CurrentPiece: { } leader, PlayerMoves: [.., var last] } switcher) return;
        switcher.RemoveMove(last);
        await leader.PopUp(0.75);
        await leader.Walk(last.From);
    }

    private void DropItems()
    {
        if (battle.Settings.ItemEnemies is not { } item || items is null) return;
        foreach (var enemy in field.GetSide(false))
        {
            if (items.Spawn(item, World, enemy.Cell).BoardPiece is not { } piece) continue;
            piece.Cell = enemy.Cell;
            World.AddPiece(piece);
        }
    }

    private static Task Hide(IEnumerable<BoardPiece> pieces, double seconds) =>
        All(pieces.Where(piece => piece.IsAwake && !piece.HasVanished()).Select(piece => piece.Scale(to: 0, seconds, Ease.BackIn)));
}
