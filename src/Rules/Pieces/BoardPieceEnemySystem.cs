namespace Pawnhollow.Rules;

/// <summary>The enemies that move around in the world of this scene.</summary>
public sealed class BoardPieceEnemySystem
{
    private readonly List<BoardPieceEnemy> enemies = [];

    public IReadOnlyList<BoardPieceEnemy> Enemies => enemies;

    public void Register(BoardPieceEnemy enemy)
    {
        if (!enemies.Contains(enemy)) enemies.Add(enemy);
    }

    public void Unregister(BoardPieceEnemy enemy) => enemies.Remove(enemy);

    /// <summary>Sets the positions to be saved after a turn. An enemy that is still moving counts as arrived.</summary>
    public void RefreshEnemiesPositions()
    {
        foreach (var enemy in enemies) enemy.ValidatedPosition = enemy.BoardPiece.Cell.Centre;
    }
}
