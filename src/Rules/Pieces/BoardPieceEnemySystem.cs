namespace Pawnhollow.Rules;

/// <summary>Finds the enemies that move around in the world of this scene.</summary>
public sealed class BoardPieceEnemySystem(Scene scene)
{
    public IEnumerable<BoardPieceEnemy> Enemies => scene.All<BoardPieceEnemy>(includeInactive: true);

    /// <summary>Sets the positions to be saved after a turn. An enemy that is still moving counts as arrived.</summary>
    public void RefreshEnemiesPositions()
    {
        foreach (var enemy in Enemies) enemy.ValidatedPosition = enemy.BoardPiece.Cell.Centre;
    }
}
